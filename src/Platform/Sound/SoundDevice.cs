using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Lets a stage be heard, and then the next one. A thread of its own opens a way to the loudspeakers, and another one when that
/// fails; until there is one the stage stays silent. Nobody ever waits for it.
/// </summary>
public sealed class SoundDevice : IDisposable
{
    public const int Frequency = 48000;
    public const int Channels = 2;

    /// <summary>So much waits to be heard, for whatever holds up all threads: collected garbage, a busy computer.</summary>
    public const int Store = Frequency * 3 / 10;

    // Where nothing in store can be replaced: less leaves holes on a busy computer, more answers a tap too late.
    private const int SmallStore = 35 * Voice.Portion;

    // These are on their way to the loudspeakers, or will be before others can take their place.
    private const int FramesOnTheirWay = 11 * Voice.Portion;

    private const int FewestFrames = 2 * Voice.Portion;

    // A store that can be replaced need not be full to the brim, and filling it up is most of the work in a quiet room.
    private const int FewestFramesAhead = Store / 6;

    private const int RestNanoseconds = 4_000_000;

    // Seconds. So long after this thread has noticed a pause, all in store is silence. It may have been held up since the last play.
    private const double LongestFade = 0.5;

    // Seconds. A device that has taken nothing for longer hangs.
    private const double LongestRest = 1;

    private static readonly TimeSpan s_betweenTries = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_betweenLooks = TimeSpan.FromSeconds(0.05);

    // Some ways need a moment to close; a few never do.
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    private readonly float[] _buffer = new float[(Store + Voice.Portion) * Channels];
    private readonly ManualResetEventSlim _isClosing = new();
    private readonly Thread _thread;
    private IReadOnlyList<Func<ISoundOutput>> _ways;
    private volatile Stage _stage;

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

    /// <summary>From now on another stage is heard, in the same way and as loud. The one before has to be paused, and so has faded out.</summary>
    public void Follow(Stage stage) => _stage = stage;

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
        var clock = Stopwatch.StartNew();
        var end = 0.0;
        double? pause = null;
        while (!_isClosing.IsSet)
        {
            if (!_stage.Device.IsPaused)
            {
                pause = null;
            }
            else if (clock.Elapsed.TotalSeconds > (pause ??= clock.Elapsed.TotalSeconds) + LongestFade)
            {
                clock.Stop();
                Rest(output);
                clock.Start();
                pause = null;
            }

            var stage = _stage;
            var mixer = stage.Sound;
            var stored = output.CountStored();
            if (stored < 0) return;

            var fresh = WholePortions((output.CanReplace ? Store : SmallStore) - stored);
            if (fresh >= (output.CanReplace ? FewestFramesAhead : FewestFrames)) mixer.HasDevice = true;
            else fresh = 0;

            // Else all taps of that time are heard at once when it goes on.
            if (clock.Elapsed.TotalSeconds > end + LongestRest && fresh == 0) mixer.HasDevice = false;

            var open = output.CanReplace ? Math.Min(WholePortions(stored - FramesOnTheirWay), mixer.OpenFrames) : 0;
            var samples = _buffer.AsSpan(0, (open + fresh) * Channels);
            var replaced = mixer.HasDevice ? mixer.MixAhead(samples, Frequency, stage.Device.IsPaused, open) : 0;
            if (replaced + fresh == 0)
            {
                SDL_DelayNS(RestNanoseconds);
                continue;
            }

            if (!output.Write(samples[..((replaced + fresh) * Channels)], replaced)) return;

            end = Math.Max(end, clock.Elapsed.TotalSeconds) + (double)fresh / Frequency;
        }
    }

    /// <summary>Until somebody plays again, or nothing would be heard any more: then there is time to find another way.</summary>
    private void Rest(ISoundOutput output)
    {
        output.Rest(true);
        while (_stage.Device.IsPaused && !_isClosing.IsSet && output.CountStored() >= 0) _isClosing.Wait(s_betweenLooks);
        output.Rest(false);
    }

    private static int WholePortions(int frames) => Math.Max(frames, 0) / Voice.Portion * Voice.Portion;
}
