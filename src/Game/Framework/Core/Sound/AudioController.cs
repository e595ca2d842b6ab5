using System.Collections;

namespace Framework.Core;

/// <summary>
/// The game's one way to play a sound: a source on an object of its own that can be lent out, faded and listened to.
/// The end is foretold, one clip length after the start, whatever delay, loop and pitch say.
/// </summary>
public class AudioController : Behaviour
{
    private const float LongestDistance = 500;

    private static int cID = int.MinValue + 1;

    public bool DestroyWhenFinished;
    public AudioSource? source;
    public bool canBeUsed = true;

    private float _volume = 1;
    private Routine? _delayed;
    private Routine? _fade;

    public delegate void Delegate(object sender);

    public event Delegate? OnSoundStart;

    public event Delegate? OnSoundEnd;

    public AudioSource? Source
    {
        get
        {
            if (source == null && TryGet<AudioSource>(out var found))
            {
                source = found;
                source.PlaysOnWake = false;
            }

            return source.OrNull();
        }
    }

    public bool Loop
    {
        get => Source?.Loops ?? false;
        set
        {
            if (Source is { } source) source.Loops = value;
        }
    }

    public float Volume
    {
        get => Math.Clamp(_volume, 0, 1);
        set
        {
            _volume = Math.Clamp(value, 0, 1);
            if (Source is { } source) source.Volume = _volume;
        }
    }

    public float Pitch
    {
        get => Source?.Pitch ?? 0;
        set
        {
            if (Source is { } source) source.Pitch = value;
        }
    }

    /// <summary>Whether it sounds from its place in the room.</summary>
    public bool is3D
    {
        get => Source?.SpatialBlend > 0;
        set
        {
            if (Source is { } source) source.SpatialBlend = value ? 1 : 0;
        }
    }

    public float MinDistance
    {
        get => Source?.MinDistance ?? 0;
        set
        {
            if (Source is { } source) source.MinDistance = value is > 0 and < LongestDistance ? value : 1;
        }
    }

    public float MaxDistance
    {
        get => Source?.MaxDistance ?? 0;
        set
        {
            if (Source is { } source) source.MaxDistance = value is > 0 and < LongestDistance ? value : LongestDistance;
        }
    }

    /// <summary>Read in degrees, set as a part of the full circle.</summary>
    public float Spread
    {
        get => Source?.Spread ?? 0;
        set
        {
            if (Source is { } source) source.Spread = value is > 0 and <= 1 ? value * 360 : 0;
        }
    }

    /// <summary>1 logarithmic, 2 linear, 0 and anything else by a curve.</summary>
    public int Rolloff
    {
        get => Source?.Rolloff switch
        {
            AudioRolloff.Logarithmic => 1,
            AudioRolloff.Linear => 2,
            _ => 0,
        };
        set
        {
            if (Source is not { } source) return;

            source.Rolloff = value switch
            {
                1 => AudioRolloff.Logarithmic,
                2 => AudioRolloff.Linear,
                _ => AudioRolloff.Custom,
            };
        }
    }

    /// <summary>What the sound comes from and moves with.</summary>
    public Transform? Parent
    {
        get => Transform.Parent;
        set
        {
            if (value == null) return;

            Transform.SetParent(value);
            Transform.LocalPosition = Vector3.Zero;
        }
    }

    public bool IsPlaying => Source is { IsPlaying: true };

    /// <summary>Playing, waiting for its start, or still owing somebody the end of its last sound.</summary>
    public bool IsBusy => IsPlaying || _delayed is { IsRunning: true } || IsAnyCallPending;

    public bool CanBeUsed
    {
        get
        {
            if (Loop || IsPlaying) canBeUsed = false;
            return canBeUsed;
        }
        set => canBeUsed = value;
    }

    /// <summary>Tells one play from the next.</summary>
    public int PlayID { get; set; } = int.MinValue;

    /// <summary>How often it has gone to a new borrower.</summary>
    internal int Loans { get; private set; }

    private float ClipLength => Source?.Clip?.Length ?? 0;

    public void Play() => Play(0);

    public void Play(AudioClip clip, float delay)
    {
        if (Source is { } source) source.Clip = clip;
        Play(delay);
    }

    public void Play(float delay)
    {
        if (Source?.Clip == null) return;

        GameObject.SetActive(true);
        PlayID = ++cID;
        if (delay != 0) _delayed = StartRoutine(PlayLater(delay));
        else StartNow();

        TellStart();
    }

    public void Stop()
    {
        StopRoutines();
        if (!IsPlaying) return;

        Source!.Stop();
        CancelCall(nameof(DispatchSoundEnd));
    }

    /// <summary>Rises from the present volume to the full one.</summary>
    public void FadeIn(float duration) => Fade(duration, Rise(duration), tellsStart: true);

    /// <summary>Falls to silence, stops and has its old volume again.</summary>
    public void FadeOut(float duration) => Fade(duration, Fall(duration), tellsStart: false);

    /// <summary>For the caller to start: plays when silent and fades out after a while.</summary>
    public IEnumerator FadeOutWithDelay(float delay, float duration)
    {
        if (Source?.Clip == null) yield break;

        if (!IsPlaying) Play(0);
        yield return Wait.Seconds(delay);
        FadeOut(duration);
    }

    /// <summary>How much of the sound comes from its place, from 0 to 1.</summary>
    public void Set3D(float d)
    {
        if (Source is { } source) source.SpatialBlend = d;
    }

    public void DispatchSoundEnd() => OnSoundEnd?.Invoke(this);

    public void DestroyController()
    {
        if (DestroyWhenFinished) Destroy(GameObject);
    }

    /// <summary>For the next borrower: nothing of the last one is left.</summary>
    internal void Reset()
    {
        Loans++;

        // A fade may outlast a short clip, and would end the next sound.
        StopRoutines();
        OnSoundStart = null;
        OnSoundEnd = null;
        DestroyWhenFinished = false;
        canBeUsed = true;
        (Pitch, Volume, Loop, is3D) = (1, 1, false, false);
    }

    protected override void WhenCreated() => GameObject.HideFlags = DoNotSave;

    private void Fade(float duration, IEnumerator steps, bool tellsStart)
    {
        if (Source?.Clip == null) return;

        _fade?.Stop();
        if (!IsPlaying) Play(0);
        _fade = StartRoutine(steps);
        if (tellsStart) TellStart();
    }

    private void TellStart()
    {
        OnSoundStart?.Invoke(this);
        CallLater(nameof(DispatchSoundEnd), ClipLength);
    }

    private IEnumerator Rise(float duration)
    {
        while (Volume < 1)
        {
            Volume += Time.Delta / duration;
            yield return null;
        }
    }

    private IEnumerator Fall(float duration)
    {
        var before = Volume;
        while (Volume > 0)
        {
            Volume -= Time.Delta / duration;
            yield return null;
        }

        Stop();
        Volume = before;
    }

    private IEnumerator PlayLater(float delay)
    {
        yield return Wait.Seconds(delay);
        StartNow();
    }

    private void StartNow()
    {
        if (GameObject.IsActiveInHierarchy) Source?.Play();
        if (DestroyWhenFinished) CallLater(nameof(DestroyController), ClipLength);
    }
}
