namespace Platform;

/// <summary>
/// All sounds of a stage. With a device, its thread asks for samples and so moves the sounds on; without one they move with
/// game time and nobody hears them, so that nothing else depends on there being a device.
/// </summary>
public sealed class SoundMixer
{
    private const float PauseFade = 0.01f;

    private readonly List<AudioSource> _sources = [];
    private readonly List<AudioListener> _listeners = [];

    // Only the game's thread puts voices in and takes them out; the mixing thread looks through the places.
    private Voice?[] _voices = new Voice?[32];
    private float _volume = 1;

    // Of all together, at the end of what is heard and of what is mixed.
    private float _heardLoudness = 1;
    private float _mixedLoudness = 1;
    private float _wantedLoudness = 1;
    private bool _isPaused;

    internal SoundMixer()
    {
    }

    /// <summary>Of everything, 0 to 1.</summary>
    public float Volume
    {
        get => _volume;
        set => _volume = AudioSource.Within(value, 0, 1);
    }

    /// <summary>A device asks for samples.</summary>
    public bool HasDevice { get; internal set; }

    /// <summary>So many frames were mixed last that may still be replaced.</summary>
    internal int OpenFrames { get; private set; }

    /// <summary>Sounds that are being played, those fading out included.</summary>
    public int VoiceCount => _voices.Count(static voice => voice is { IsOver: false });

    internal AudioListener? Listener => _listeners.Count > 0 ? _listeners[0] : null;

    /// <summary>Fills stereo samples. While paused, everything stands still.</summary>
    public void Mix(Span<float> output, int frequency, bool isPaused = false)
    {
        MixAhead(output, frequency, isPaused, open: 0);
        Settle(0, output, frequency);
    }

    /// <summary>
    /// Fills stereo samples with what follows on those before. The last open frames of these can still be replaced: when the game
    /// wants something else since, they come first and anew, otherwise the end of the output stays as it is.
    /// </summary>
    /// <returns>How many frames it has replaced.</returns>
    internal int MixAhead(Span<float> output, int frequency, bool isPaused, int open)
    {
        Settle(open, output, frequency);
        var replaced = 0;
        if (TakeWishes(isPaused))
        {
            foreach (var voice in Volatile.Read(ref _voices)) voice?.StartAgain();
            (_mixedLoudness, OpenFrames, replaced) = (_heardLoudness, 0, open);
        }
        else
        {
            output = output[..^(open * 2)];
        }

        _mixedLoudness = Mix(output, frequency, _mixedLoudness, isHeard: false);
        OpenFrames += output.Length / 2;
        return replaced;
    }

    internal void Add(AudioSource source) => _sources.Add(source);

    internal void Remove(AudioSource source) => _sources.Remove(source);

    internal void Add(AudioListener listener) => _listeners.Add(listener);

    internal void Remove(AudioListener listener) => _listeners.Remove(listener);

    internal void Start(Voice voice)
    {
        var place = Array.FindIndex(_voices, static voice => voice is null);
        if (place < 0)
        {
            place = _voices.Length;
            var more = new Voice?[place * 2];
            _voices.CopyTo(more, 0);
            Volatile.Write(ref _voices, more);
        }

        Volatile.Write(ref _voices[place], voice);
    }

    /// <summary>The sounds' turn in a frame: they follow their sources, and those that are over make room.</summary>
    internal void Run(float seconds)
    {
        for (var i = 0; i < _sources.Count; i++) _sources[i].Follow();

        for (var i = 0; i < _voices.Length; i++)
        {
            if (_voices[i] is not { } voice) continue;

            if (!HasDevice) voice.Skip(seconds);
            if (voice.IsOver) _voices[i] = null;
        }
    }

    /// <summary>What can no longer be replaced is played through once more, so that all after it can start from there.</summary>
    private void Settle(int open, Span<float> scratch, int frequency)
    {
        if (open == 0)
        {
            foreach (var voice in Volatile.Read(ref _voices)) voice?.Settle();
            (_heardLoudness, OpenFrames) = (_mixedLoudness, 0);
        }

        for (; OpenFrames > open; OpenFrames -= Voice.Portion) _heardLoudness = Mix(scratch[..(Voice.Portion * 2)], frequency, _heardLoudness, isHeard: true);
    }

    private bool TakeWishes(bool isPaused)
    {
        var wanted = isPaused ? 0 : Volume;
        var isNew = (wanted, isPaused) != (_wantedLoudness, _isPaused);
        (_wantedLoudness, _isPaused) = (wanted, isPaused);
        var voices = Volatile.Read(ref _voices);
        foreach (var voice in voices) isNew |= voice?.TakeWish(voices) == true;
        return isNew;
    }

    private float Mix(Span<float> output, int frequency, float loudness, bool isHeard)
    {
        output.Clear();
        var step = 1 / (PauseFade * frequency);
        while (output.Length > 0 && !(_isPaused && loudness == 0))
        {
            var portion = output[..Math.Min(output.Length, Voice.Portion * 2)];
            foreach (var voice in Volatile.Read(ref _voices)) voice?.Mix(portion, frequency, isHeard);
            for (var i = 0; i < portion.Length; i += 2)
            {
                loudness += Math.Clamp(_wantedLoudness - loudness, -step, step);
                portion[i] = Soften(portion[i] * loudness);
                portion[i + 1] = Soften(portion[i + 1] * loudness);
            }

            output = output[portion.Length..];
        }

        return loudness;
    }

    /// <summary>Many loud sounds at once get denser instead of rattling.</summary>
    private static float Soften(float sample)
    {
        const float even = 0.75f;
        var over = MathF.Abs(sample) - even;
        return over <= 0 ? sample : MathF.CopySign(even + (1 - even) * over / (over + 1 - even), sample);
    }
}
