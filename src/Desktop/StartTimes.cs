using System.Diagnostics;
using System.Globalization;
using Framework.Core.Managers;

namespace Desktop;

/// <summary>Says how long each part of the start took, counted from the start of the process.</summary>
internal sealed class StartTimes
{
    private readonly List<string> _parts = [];
    private double _last;
    private bool _isTold;

    public void Mark(string part)
    {
        var now = SinceStart;
        _parts.Add(string.Create(CultureInfo.InvariantCulture, $"{part} {now - _last:0.00}"));
        _last = now;
    }

    /// <summary>Called after each frame: the first one with a room to play in counts.</summary>
    public void TellWhenPlayable()
    {
        if (_isTold || ManagerRunner.FindManagerRunner()?.GetManager<RoomManager>() is not { CurrentRoom: not null, IsChangingRoom: false }) return;

        _isTold = true;
        Mark("room");
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Playable after {_last:0.00} s ({string.Join(", ", _parts)})"));
    }

    private static double SinceStart
    {
        get
        {
            using var process = Process.GetCurrentProcess();
            return (DateTime.Now - process.StartTime).TotalSeconds;
        }
    }
}
