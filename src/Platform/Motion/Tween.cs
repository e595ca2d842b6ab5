namespace Platform;

public delegate void TweenCallback();

/// <summary>
/// A handle on a change that goes on over time. Options can be set in one go after the start and also later; once the
/// tween has ended, all calls are harmless. The default value is a handle on nothing.
/// </summary>
public readonly record struct Tween
{
    private readonly TweenState? _state;
    private readonly int _use;

    internal Tween(TweenState state)
    {
        _state = state;
        _use = state.Use;
    }

    /// <summary>True from the start, through its delay, until it completes, is killed or loses its target.</summary>
    public bool IsRunning => Running is not null;

    /// <summary>The delay it was given, however much of it has passed.</summary>
    public float InitialDelay => Known?.Delay ?? 0;

    /// <summary>Seconds since the delay ended, all loops included.</summary>
    public float Elapsed => Running?.Elapsed ?? 0;

    // Callbacks may still be taken off while the last ones are being called.
    private TweenState? Known => _state is { } state && state.Use == _use ? state : null;

    private TweenState? Running => Known is { IsRunning: true } state ? state : null;

    /// <summary>Out-quad when nothing is said.</summary>
    /// <inheritdoc cref="Eases.At"/>
    public Tween Ease(Ease ease, float strength = 0)
    {
        Running?.SetEase(ease, strength);
        return this;
    }

    /// <summary>Takes the curve's values as they are: one that ends at 0 brings the target back to its start.</summary>
    public Tween Ease(AnimationCurve? curve)
    {
        if (curve is not null) Running?.SetEase(curve);
        return this;
    }

    /// <summary>Counted from the start of the tween. The start value is read when the delay ends.</summary>
    public Tween Delay(float seconds)
    {
        Running?.SetDelay(seconds);
        return this;
    }

    /// <summary>Lasts as long as its way takes at this speed, in units or degrees per second.</summary>
    public Tween AtSpeed(float speed)
    {
        if (Running is { } state) state.Speed = speed;
        return this;
    }

    /// <summary>Begins again and again; without a number, for ever.</summary>
    public Tween Loop(int times = -1)
    {
        if (Running is { } state) state.Loops = times;
        return this;
    }

    /// <summary>Writes its values after all frame hooks of a frame, late ones included.</summary>
    public Tween Late()
    {
        if (Running is { } state) state.IsLate = true;
        return this;
    }

    /// <summary>Starts from this value and shows it at once. A punch still comes back to where the target was.</summary>
    public Tween From(Vector3 value)
    {
        Running?.SetFrom(TweenProperty.Pack(value));
        return this;
    }

    /// <inheritdoc cref="From(Vector3)"/>
    public Tween From(float value)
    {
        Running?.SetFrom(new System.Numerics.Vector4(value));
        return this;
    }

    /// <summary>Jumps to a time after the delay, which is over with this, and goes on from there.</summary>
    public Tween PlayFrom(float seconds)
    {
        Running?.PlayFrom(seconds);
        return this;
    }

    /// <summary>Called after every value it writes, not during the delay.</summary>
    public Tween OnStep(TweenCallback callback)
    {
        if (Running is { } state) state.Stepped += callback;
        return this;
    }

    /// <summary>Called when it reaches its end, not when it is killed on the way.</summary>
    public Tween OnCompleted(TweenCallback callback)
    {
        if (Running is { } state) state.Completed += callback;
        return this;
    }

    /// <summary>Called when it ends in any way, after the callbacks for completing.</summary>
    public Tween OnEnded(TweenCallback callback)
    {
        if (Running is { } state) state.Ended += callback;
        return this;
    }

    /// <summary>Takes off one callback; those of a raise that is under way still run.</summary>
    public Tween RemoveStep(TweenCallback callback)
    {
        if (Known is { } state) state.Stepped -= callback;
        return this;
    }

    /// <inheritdoc cref="RemoveStep"/>
    public Tween RemoveCompleted(TweenCallback callback)
    {
        if (Known is { } state) state.Completed -= callback;
        return this;
    }

    /// <inheritdoc cref="RemoveStep"/>
    public Tween RemoveEnded(TweenCallback callback)
    {
        if (Known is { } state) state.Ended -= callback;
        return this;
    }

    /// <summary>Ends it where it stands, or at its end when it is to complete. An endless one never completes.</summary>
    public void Kill(bool complete = false) => Running?.Kill(complete);
}
