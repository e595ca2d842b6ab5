namespace Platform;

/// <summary>How a sound gets quieter with distance.</summary>
public enum AudioRolloff
{
    /// <summary>Half as loud at twice the distance.</summary>
    Logarithmic = 0,

    /// <summary>Evenly down to silence at the maximum distance.</summary>
    Linear = 1,

    /// <summary>As <see cref="AudioSource.RolloffCurve"/> says.</summary>
    Custom = 2,
}

/// <summary>Plays a clip from where its object is. On an inactive object it is silent and counts as stopped.</summary>
public sealed class AudioSource : Behaviour
{
    /// <summary>How far before the stage the player sits: what passes close by does not leap from ear to ear.</summary>
    private const float ListenerDepth = 5;

    private Voice? _voice;
    private float _volume = 1;
    private float _pan;
    private float _blend;
    private int _startFrame;

    public AudioClip? Clip { get; set; }

    /// <summary>Only kept: all groups sound the same.</summary>
    public AudioMixerGroup? MixerGroup { get; set; }

    public bool IsMuted { get; set; }

    /// <summary>Starts whenever the object or the source is switched on.</summary>
    public bool PlaysOnWake { get; set; } = true;

    public bool Loops { get; set; }

    /// <summary>0 to 256, the most important first. Only kept: there is room for every sound.</summary>
    public int Priority { get; set; } = 128;

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => _volume;
        set => _volume = Within(value, 0, 1);
    }

    /// <summary>How fast the clip runs, and so how high it sounds; 0 holds it.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>-1 for left to 1 for right, for sound without a place.</summary>
    public float StereoPan
    {
        get => _pan;
        set => _pan = Within(value, -1, 1);
    }

    /// <summary>0 is heard everywhere alike, 1 comes from its place in the room.</summary>
    public float SpatialBlend
    {
        get => _blend;
        set => _blend = Within(value, 0, 1);
    }

    public AudioRolloff Rolloff { get; set; }

    /// <summary>Within it the sound has its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>Beyond it the sound gets no quieter, or is not heard at all where it fades out evenly.</summary>
    public float MaxDistance { get; set; } = 500;

    /// <summary>Volume by distance, from 0 to 1 of the maximum distance.</summary>
    public AnimationCurve? RolloffCurve { get; set; }

    // Settings of effects that only other players of the same rooms have. They are kept for them.
    public bool BypassesEffects { get; set; }

    public bool BypassesListenerEffects { get; set; }

    public bool BypassesReverbZones { get; set; }

    public float ReverbZoneMix { get; set; } = 1;

    public float DopplerLevel { get; set; } = 1;

    /// <summary>In degrees.</summary>
    public float Spread { get; set; }

    public bool IsPlaying => _voice is { IsOver: false };

    /// <summary>Where in the clip it is, in samples of one channel. Set on a silent source, it is where the next play starts.</summary>
    [Derived]
    public int Position
    {
        get => _voice is { IsOver: false } voice ? voice.Frame : _startFrame;
        set
        {
            if (_voice is { IsOver: false } voice) voice.JumpTo(value);
            else _startFrame = Math.Max(value, 0);
        }
    }

    /// <summary>Plays the clip from its start, after a delay in seconds if there is one.</summary>
    public void Play(float delay = 0)
    {
        Stop();
        if (Clip == null || !IsActiveAndEnabled) return;

        var start = _startFrame;
        _startFrame = 0;
        if (Clip.Frames == 0)
        {
            Log.WarningOnce($"The sound {Clip.Name} has no length.", this);
            return;
        }

        _voice = new Voice(Clip, Math.Min(start, Clip.Frames), Within(delay, 0, float.MaxValue));
        Follow();
        Stage.Current.Sound.Start(_voice);
    }

    public void Stop()
    {
        _voice?.Stop();
        _voice = null;
    }

    /// <summary>Hands its present settings and place on to the sound.</summary>
    internal void Follow()
    {
        if (_voice is not { } voice) return;

        // A sound ends with its clip; one that has played through is forgotten.
        if (voice.IsOver || voice.Clip == null)
        {
            Stop();
            return;
        }

        var (volume, pan) = Heard();
        // A place that is no number is nowhere to be heard; in the mix it would drown all other sounds.
        voice.Left = Within(volume * MathF.Min(1, 1 - pan), 0, 1);
        voice.Right = Within(volume * MathF.Min(1, 1 + pan), 0, 1);
        voice.Pitch = Pitch;
        voice.Loops = Loops;
    }

    protected internal override void WhenEnabled()
    {
        Stage.Current.Sound.Add(this);
        if (PlaysOnWake) Play();
    }

    protected internal override void WhenDisabled()
    {
        Stop();
        Stage.Current.Sound.Remove(this);
    }

    internal static float Within(float value, float low, float high) => float.IsNaN(value) ? low : Math.Clamp(value, low, high);

    private (float Volume, float Pan) Heard()
    {
        if (IsMuted) return default;
        if (_blend == 0 || AudioListener.Current is not { } listener) return (_volume, _pan);

        // Depth only orders pictures; a thing further back is not further away.
        Vector2 way = Transform.Position - listener.Transform.Position;
        var distance = way.Length;
        var pan = way.x / MathF.Sqrt(distance * distance + ListenerDepth * ListenerDepth);
        var volume = _volume * (1 + (Fade(distance) - 1) * _blend);
        return (volume, _pan + (pan - _pan) * _blend);
    }

    private float Fade(float distance)
    {
        var near = MathF.Max(MinDistance, 0.01f);
        var far = MathF.Max(MaxDistance, near);
        return Rolloff switch
        {
            AudioRolloff.Custom when RolloffCurve is { Count: > 0 } curve => Within(curve.Evaluate(distance / far), 0, 1),
            AudioRolloff.Logarithmic => near / Math.Clamp(distance, near, far),
            _ => far == near ? (distance <= near ? 1 : 0) : 1 - Within((distance - near) / (far - near), 0, 1),
        };
    }
}
