using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Lets a stage be heard. A thread of its own opens a way to the loudspeakers, and another one when that fails; until there is
/// one the stage stays silent. Nobody ever waits for it.
/// </summary>
public sealed class SoundDevice : IDisposable
{
    public const int Frequency = 48000;
    public const int Channels = 2;

    private const int FewestFrames = 128;
    private const int RestNanoseconds = 4_000_000;

    // Seconds. A device that has taken nothing for longer hangs.
    private const double LongestRest = 1;

    private static readonly TimeSpan s_betweenTries = TimeSpan.FromSeconds(1);

    // Some ways need a moment to close; a few never do.
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    private readonly Stage _stage;
    private readonly float[] _buffer = new float[2048 * Channels];
    private readonly ManualResetEventSlim _isClosing = new();
    private readonly Thread _thread;
    private IReadOnlyList<Func<ISoundOutput>> _ways;

    /// <param name="stage">Whose sounds are played.</param>
    /// <param name="ways">To the loudspeakers, the best first. The first that leads there is kept to.</param>
    public SoundDevice(Stage stage, params IReadOnlyList<Func<ISoundOutput>> ways)
    {
        (_stage, _ways) = (stage, ways);
        _thread = new Thread(Run) { IsBackground = true, Name = "Sound" };
        _thread.Start();
    }

    /// <param name="stage">Whose sounds are played.</param>
    /// <param name="name">What the desktop's volume control calls it.</param>
    public static SoundDevice Open(Stage stage, string name)
    {
        var asksServer = OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("SDL_AUDIO_DRIVER") is null;
        return asksServer ? new SoundDevice(stage, () => new SoundServer(name), static () => new SystemSound()) : new SoundDevice(stage, static () => new SystemSound());
    }

    public void Dispose()
    {
        _isClosing.Set();
        _thread.Join(s_patience);
        _stage.Sound.HasDevice = false;
    }

    private void Run()
    {
        SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
        while (!_isClosing.IsSet)
        {
            if (OpenOutput() is { } output)
            {
                using (output) Play(output);
                _stage.Sound.HasDevice = false;
            }

            _isClosing.Wait(s_betweenTries);
        }
    }

    private ISoundOutput? OpenOutput()
    {
        string? reason = null;
        foreach (var way in _ways)
        {
            try
            {
                var output = way();
                _ways = [way];
                return output;
            }
            catch (Exception error) when (error is SoundException or DllNotFoundException)
            {
                reason = reason is null ? error.Message : $"{reason}; {error.Message}";
            }
        }

        Log.WarningOnce($"There is no sound until there is something to play it on: {reason}");
        return null;
    }

    /// <summary>Until it fails.</summary>
    private void Play(ISoundOutput output)
    {
        var mixer = _stage.Sound;
        var clock = Stopwatch.StartNew();
        var end = 0.0;
        while (!_isClosing.IsSet)
        {
            var frames = Math.Min(output.FramesWanted(mixer.Ahead), _buffer.Length / Channels);
            if (frames < 0) return;

            if (frames < FewestFrames)
            {
                // Else all taps of that time are heard at once when it goes on.
                if (clock.Elapsed.TotalSeconds > end + LongestRest) mixer.HasDevice = false;
                SDL_DelayNS(RestNanoseconds);
                continue;
            }

            mixer.HasDevice = true;
            var samples = _buffer.AsSpan(0, frames * Channels);
            mixer.Mix(samples, Frequency, _stage.Device.IsPaused);
            if (!output.Write(samples)) return;

            var now = clock.Elapsed.TotalSeconds;
            end = Math.Max(end, now) + (double)frames / Frequency;
            mixer.Stored = end - now;
        }
    }
}
