using System.Diagnostics;
using System.Globalization;

namespace Desktop;

/// <summary>Says how long each part of the start took, counted from the start of the process.</summary>
internal sealed class StartTimes(bool isWanted)
{
    private readonly List<string> _parts = [];
    private double _last;

    public void Mark(string part)
    {
        if (!isWanted) return;

        var now = SinceStart;
        _parts.Add(string.Create(CultureInfo.InvariantCulture, $"{part} {now - _last:0.00}"));
        _last = now;
    }

    public void Tell()
    {
        if (isWanted) Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Playable after {SinceStart:0.00} s ({string.Join(", ", _parts)})"));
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
