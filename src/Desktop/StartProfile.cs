using System.Runtime;

namespace Desktop;

/// <summary>
/// Has the runtime note which code a start needs, and at the next start make that code ready on another core. Otherwise the
/// game's own thread spends a third of the start on it.
/// </summary>
internal sealed class StartProfile : IDisposable
{
    private readonly string _kept;
    private readonly string _inUse;
    private bool _isOver;

    /// <param name="root">Of the player's <see cref="Storage"/>.</param>
    public StartProfile(string root)
    {
        Storage.MakeRoot(root);
        var folder = Storage.CachesIn(root);
        Strays.SetAside(folder);
        _kept = Path.Combine(folder, "start.profile");

        // The runtime writes in place. Under a name of this run's own no other game writes into it, and a spoilt one does harm only once.
        _inUse = SafeFile.Beside(_kept);
        Move(_kept, _inUse);
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile(Path.GetFileName(_inUse));
    }

    /// <summary>The start is over.</summary>
    public void Dispose()
    {
        if (_isOver) return;

        _isOver = true;
        ProfileOptimization.StartProfile(null);
        Move(_inUse, _kept);
    }

    private static void Move(string from, string to)
    {
        try
        {
            if (File.Exists(from)) File.Move(from, to, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Without it a start only takes longer.
        }
    }
}
