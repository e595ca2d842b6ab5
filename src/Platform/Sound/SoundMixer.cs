namespace Platform;

/// <summary>
/// All sounds of a stage. With a device, its thread asks for samples and so moves the sounds on; without one they move with
/// game time and nobody hears them, so that nothing else depends on there being a device.
/// </summary>
public sealed class SoundMixer
{
    private const float PauseFade = 0.01f;

    // Seconds between mixing and hearing. Less leaves holes on a busy computer, more answers a tap too late.
    private const double UsualAhead = 0.056;
    private const double LongestAhead = 0.25;

    private readonly List<AudioSource> _sources = [];
    private readonly List<AudioListener> _listeners = [];

    // Only the game's thread puts voices in and takes them out; the mixing thread looks through the places.
    private Voice?[] _voices = new Voice?[32];
    private float _volume = 1;
    private float _loudness = 1;
    private volatile bool _isBridging;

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

    /// <summary>For times in which nobody taps and all threads have much to do: more is mixed before it is heard.</summary>
    public bool MixesEarly { get; set; }

    /// <summary>How many seconds the device is to have in store.</summary>
    internal double Ahead => MixesEarly || _isBridging ? LongestAhead : UsualAhead;

    /// <summary>How many it has.</summary>
    internal double Stored { get; set; }

    /// <summary>Sounds that are being played, those fading out included.</summary>
    public int VoiceCount => _voices.Count(static voice => voice is { IsOver: false });

    internal AudioListener? Listener => _listeners.Count > 0 ? _listeners[0] : null;

    /// <summary>Fills stereo samples. While paused, everything stands still.</summary>
    public void Mix(Span<float> output, int frequency, bool isPaused = false)
    {
        output.Clear();
        var wanted = isPaused ? 0 : Volume;
        if (isPaused && _loudness == 0) return;

        foreach (var voice in Volatile.Read(ref _voices)) voice?.Mix(output, frequency);

        var step = 1 / (PauseFade * frequency);
        for (var i = 0; i < output.Length; i += 2)
        {
            _loudness += Math.Clamp(wanted - _loudness, -step, step);
            output[i] = Soften(output[i] * _loudness);
            output[i + 1] = Soften(output[i + 1] * _loudness);
        }
    }

    /// <summary>Does what holds up all threads for long, the mixing one too. Enough is mixed before that nobody hears it.</summary>
    public void BridgeOver(Action holdUp)
    {
        _isBridging = true;
        SpinWait.SpinUntil(() => !HasDevice || Stored > LongestAhead * 0.7, TimeSpan.FromSeconds(LongestAhead));
        holdUp();
        _isBridging = false;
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

    /// <summary>Many loud sounds at once get denser instead of rattling.</summary>
    private static float Soften(float sample)
    {
        const float even = 0.75f;
        var over = MathF.Abs(sample) - even;
        return over <= 0 ? sample : MathF.CopySign(even + (1 - even) * over / (over + 1 - even), sample);
    }
}
