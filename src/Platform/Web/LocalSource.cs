namespace Platform;

/// <summary>The trees of a game without a server: a file on this computer, and the shipped catalogue where that says nothing.</summary>
internal sealed class LocalSource(TreeFile file, ShippedCatalogue shipped, DiskWork disk) : ITreeSource
{
    public Task<TreeSnapshot> Send(TreeRequest request) => disk.Add(() => TreeSnapshot.Parse(request.Verb switch
    {
        TreeVerb.Set => file.Set(request.Path, request.Json!),
        TreeVerb.Update => file.Update(request.Path, request.Json!),
        _ => file.Get(request.Path) is not "null" and var kept ? kept : shipped.Get(request.Path),
    }));
}
