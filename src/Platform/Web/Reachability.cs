namespace Platform;

/// <summary>Knocks at the server from another thread: now and then while it answers, less and less often while it is silent.</summary>
internal sealed class Reachability
{
    private const double FirstPause = 0.25;
    private const double LongestPause = 60;

    private volatile bool _hasAnswered;

    public Reachability(ServerConnection server, CancellationToken end) => Task.Run(() => KeepKnocking(server, end), end);

    /// <summary>At the latest knock.</summary>
    public bool HasAnswered => _hasAnswered;

    private async Task KeepKnocking(ServerConnection server, CancellationToken end)
    {
        for (var pause = FirstPause; ; pause = _hasAnswered ? FirstPause : Math.Min(2 * pause, LongestPause))
        {
            _hasAnswered = await server.Answers();
            await Task.Delay(TimeSpan.FromSeconds(_hasAnswered ? LongestPause : pause), end);
        }
    }
}
