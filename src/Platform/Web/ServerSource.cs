using System.Text;

namespace Platform;

/// <summary>The trees of a server: GET, PUT and PATCH on the address of a node.</summary>
internal sealed class ServerSource(ServerConnection server) : ITreeSource
{
    public Task<TreeSnapshot> Send(TreeRequest request) => Task.Run(async () =>
    {
        var method = request.Verb switch { TreeVerb.Set => HttpMethod.Put, TreeVerb.Update => HttpMethod.Patch, _ => HttpMethod.Get };
        return TreeSnapshot.Parse(Encoding.UTF8.GetString(await server.Send(method, request.Path, request.Json, TreeFile.LargestValue)));
    });
}
