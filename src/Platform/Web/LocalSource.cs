namespace Platform;

/// <summary>The trees of a game without a server: a file on this computer.</summary>
internal sealed class LocalSource(TreeFile file, DiskWork disk) : ITreeSource
{
    public Task<TreeSnapshot> Send(TreeRequest request) => disk.Add(() => TreeSnapshot.Parse(request.Verb switch
    {
        TreeVerb.Set => file.Set(request.Path, request.Json!),
        TreeVerb.Update => file.Update(request.Path, request.Json!),
        _ => file.Get(request.Path),
    }));
}
