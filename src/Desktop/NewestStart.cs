using System.Diagnostics;

namespace Desktop;

/// <summary>
/// Of all programs on one folder, the one that was started last plays. A start that finds another program there leaves its mark, and
/// reads nothing of the player's before that one has seen it, saved and ended.
/// </summary>
internal sealed class NewestStart : IDisposable
{
    /// <summary>A program that takes longer hangs, and the player hears that another game is still open.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan s_betweenLooks = TimeSpan.FromSeconds(0.2);

    private readonly string _folder;
    private readonly Ending _ending;
    private readonly string? _mark;
    private FileLock? _turn;
    private FileLock? _game;
    private string? _gameName;
    private long _lastLook;

    /// <param name="root">Of the player's <see cref="Storage"/>.</param>
    /// <param name="ending">Hears of a newer start.</param>
    public NewestStart(string root, Ending ending)
    {
        (_folder, _ending) = (Storage.CachesIn(root), ending);
        try
        {
            // In this order: whoever leaves a mark has found the lock taken.
            _mark = ReadMark();
            Look();
            if (_turn is not null) return;

            SafeFile.Write(MarkFile, _mark = $"{Guid.NewGuid():N}");
            for (var start = Stopwatch.GetTimestamp(); _turn is null && !ending.IsWanted && Stopwatch.GetElapsedTime(start) < s_patience; Look()) Thread.Sleep(20);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // In a folder that cannot be written programs do not find each other, and each can still be played.
        }
    }

    /// <summary>Another program has the same game.</summary>
    public bool IsOpenTwice => _gameName is not null && _game is null;

    private string MarkFile => Path.Combine(_folder, "newest-start");

    /// <summary>Another game of the family begins in this program.</summary>
    public void Follow(string game)
    {
        _game?.Dispose();
        (_game, _gameName, _lastLook) = (null, game, 0);
    }

    /// <summary>Between two frames, and also while the game is paused.</summary>
    public void Step()
    {
        if (Stopwatch.GetElapsedTime(_lastLook) < s_betweenLooks) return;

        _lastLook = Stopwatch.GetTimestamp();
        try
        {
            Look();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Somebody has the mark in hand just now.
        }
    }

    public void Dispose()
    {
        _game?.Dispose();
        _turn?.Dispose();
    }

    private void Look()
    {
        _turn ??= FileLock.TryTake(Path.Combine(_folder, "program.open"));
        if (_gameName is not null) _game ??= FileLock.TryTake(Path.Combine(_folder, _gameName + ".open"));
        if (ReadMark() is { } mark && mark != _mark) _ending.Want();
    }

    private string? ReadMark() => SafeFile.ReadText(MarkFile);
}
