using System.Diagnostics;

namespace Bench;

/// <summary>How long something took each time it was done, in milliseconds, and how many cores worked meanwhile.</summary>
internal sealed class Timing
{
    private readonly List<double> _times = [];
    private TimeSpan _work;
    private TimeSpan _workAtStart;
    private long _start;

    public double Median => _times.Order().ElementAt(_times.Count / 2);

    public double Slowest => _times.Max();

    public double Total => _times.Sum();

    public double Cores => _work.TotalMilliseconds / Total;

    /// <summary>Does it a tenth as often beforehand, so that the code has been compiled.</summary>
    public static Timing Of(int times, Action action)
    {
        for (var i = 0; i <= times / 10; i++) action();

        var timing = new Timing();
        for (var i = 0; i < times; i++)
        {
            timing.Start();
            action();
            timing.Stop();
        }

        return timing;
    }

    public void Start()
    {
        _workAtStart = Environment.CpuUsage.TotalTime;
        _start = Stopwatch.GetTimestamp();
    }

    public void Stop()
    {
        _times.Add(Stopwatch.GetElapsedTime(_start).TotalMilliseconds);
        _work += Environment.CpuUsage.TotalTime - _workAtStart;
    }
}
