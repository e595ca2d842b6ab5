using System.Diagnostics;
using System.Globalization;
using Framework.Core.Managers;

namespace Desktop;

/// <summary>
/// The time until there is a room to play in. Nobody can do anything before, so the game waits for its loads instead of
/// showing frames meanwhile.
/// </summary>
internal sealed class GameStart
{
    // In seconds of play. A start that takes longer waits for somebody: the player, or another program.
    private const float LongestPress = 1;

    /// <summary>Of play: so long a hand taps on that has tapped until the game came.</summary>
    private const float SecondsOfOldTaps = 2;

    private readonly List<string> _parts = [];
    private readonly Stage _stage;
    private double _last;

    public GameStart(Stage stage)
    {
        _stage = stage;
        stage.WaitsForLoads = true;
    }

    /// <summary>Goes on waiting for loads, so that every run shows the same.</summary>
    public bool AlwaysWaits { get; init; }

    /// <summary>Says how long each part took.</summary>
    public bool TellsTimes { get; init; }

    /// <summary>When the player wanted to come here from another game; otherwise the start of the process counts.</summary>
    public DateTime? Wish { get; init; }

    /// <summary>Ends with the start.</summary>
    public StartProfile? Profile { get; init; }

    public bool IsOver { get; private set; }

    /// <summary>The way through the title picture takes many short frames, which need not be evenly apart.</summary>
    public bool Presses => !IsOver && _stage.Clock.Seconds < LongestPress;

    /// <summary>One part of the start is done.</summary>
    public void Mark(string part)
    {
        if (!TellsTimes) return;

        using var process = Process.GetCurrentProcess();
        var now = (DateTime.Now - (Wish ?? process.StartTime)).TotalSeconds;
        _parts.Add(string.Create(CultureInfo.InvariantCulture, $"{part} {now - _last:0.00}"));
        _last = now;
    }

    /// <summary>Called after each frame that was shown.</summary>
    public void NoticeFrame()
    {
        if (IsOver || ManagerRunner.FindManager<RoomManager>() is not { CurrentRoom: not null, IsChangingRoom: false }) return;

        IsOver = true;
        if (Wish is not null) _stage.Device.Launcher.OpensFrom = _stage.Clock.Seconds + SecondsOfOldTaps;
        _stage.WaitsForLoads = AlwaysWaits;
        Profile?.Dispose();
        Mark("room");
        if (TellsTimes) Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Playable after {_last:0.00} s ({string.Join(", ", _parts)})"));
    }
}
