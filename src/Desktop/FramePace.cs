using System.Diagnostics;

namespace Desktop;

/// <summary>Keeps the frames evenly apart.</summary>
internal sealed class FramePace
{
    private long _due;
    private long _last;

    /// <summary>How long the last frame took, in seconds.</summary>
    public float LastFrame(int rate)
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = _last == 0 ? 1f / rate : (float)Stopwatch.GetElapsedTime(_last, now).TotalSeconds;
        _last = now;
        return seconds;
    }

    /// <summary>Rests until the next frame is due.</summary>
    public void Wait(int rate)
    {
        var now = Stopwatch.GetTimestamp();
        _due += Stopwatch.Frequency / rate;
        // Late by more than a frame: start counting anew instead of hurrying after.
        if (_due < now - Stopwatch.Frequency / rate) _due = now;
        if (_due > now) SDL.SDL3.SDL_DelayNS((ulong)((_due - now) * (1e9 / Stopwatch.Frequency)));
    }

    /// <summary>After a rest, so that it does not count as one long frame.</summary>
    public void Forget() => _last = 0;
}
