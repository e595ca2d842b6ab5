using System.Diagnostics;

namespace Desktop;

/// <summary>
/// Of all programs on one folder, the one that was started last plays. Each start first leaves its mark, whether anybody plays or not, and
/// reads nothing of the player's before whoever has the turn has seen that mark, saved and ended.
/// </summary>
internal sealed class NewestStart : IDisposable
{
    /// <summary>A program that takes longer hangs, and the player hears that another game is still open.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan s_betweenLooks = TimeSpan.FromSeconds(0.2);

    private readonly string _folder;
    private readonly Ending _ending;

    /// <summary>Any other mark is a newer start's. It is this one's own or, where the disk refused that, the one that lay there; null until that could be read.</summary>
    private string? _mark;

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
            // In this order: all others come to see the mark that was left last, and whoever left it sees no other. So one is left.
            LeaveMark();
            for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(20))
            {
                Look();
                if (_turn is not null || ending.IsWanted || Stopwatch.GetElapsedTime(start) >= s_patience) return;
            }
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
            // In a folder that cannot be written, as at the start.
        }
    }

    public void Dispose()
    {
        _game?.Dispose();
        _turn?.Dispose();
    }

    private void LeaveMark()
    {
        _mark = ReadMark();
        try
        {
            var own = $"{Guid.NewGuid():N}";
            SafeFile.Write(MarkFile, own);
            _mark = own;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The others do not hear of this start. While one of them plays, the player is told that it is still open.
        }
    }

    private void Look()
    {
        _turn ??= FileLock.TryTake(Path.Combine(_folder, "program.open"));
        if (_gameName is not null) _game ??= FileLock.TryTake(Path.Combine(_folder, _gameName + ".open"));
        if (ReadMark() is not { } mark) return;

        _mark ??= mark;
        if (mark != _mark && mark.Length > 0) _ending.Want();
    }

    /// <summary>Empty where nobody has left any; null while somebody, such as a scanner, has it in hand.</summary>
    private string? ReadMark()
    {
        try
        {
            return SafeFile.ReadText(MarkFile) ?? "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
