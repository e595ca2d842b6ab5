namespace Platform;

/// <summary>Which time an animator goes by.</summary>
public enum AnimatorUpdate
{
    Normal = 0,

    /// <summary>In the steps of the bodies, for what pushes them.</summary>
    Physics = 1,

    /// <summary>Goes on while game time is stopped.</summary>
    Unscaled = 2,
}

/// <summary>When an animator may rest because nobody sees it.</summary>
public enum AnimatorCulling
{
    Never = 0,
    Transforms = 1,
    Completely = 2,
}

/// <summary>Plays the clips of a controller on its object and the objects below it.</summary>
public sealed partial class Animator : Behaviour
{
    /// <summary>Clips without length may follow each other in a circle: the rest waits for the next frame.</summary>
    private const int MostChangesPerFrame = 8;

    private readonly Dictionary<string, float> _parameters = [];
    private readonly AnimatedTargets _targets = new();
    private AnimatorController? _controller;
    private AnimatorState? _state;
    private float _time;
    private bool _hasPlayed;
    private int _changes;

    /// <summary>Changing it starts the new one from its beginning.</summary>
    public AnimatorController? Controller
    {
        get => _controller;
        set
        {
            if (ReferenceEquals(_controller, value)) return;

            _controller = value;
            _parameters.Clear();
            _state = null;
            if (IsActiveAndEnabled) Begin();
        }
    }

    public float Speed { get; set; } = 1;

    public AnimatorUpdate UpdateMode { get; set; }

    /// <summary>Only kept: animations cost too little to stop them.</summary>
    public AnimatorCulling Culling { get; set; }

    /// <summary>Whether clips may call operations.</summary>
    public bool FiresCalls { get; set; } = true;

    /// <summary>The name of the present state; empty without one.</summary>
    public string State => _state?.Name ?? "";

    /// <summary>Starts a state from its beginning.</summary>
    public void Play(string state) => TryPlay(state);

    /// <summary>Stays set until a transition uses it up.</summary>
    public void SetTrigger(string name) => _parameters[name] = 1;

    public void ClearTrigger(string name) => _parameters[name] = 0;

    public void SetFlag(string name, bool value) => _parameters[name] = value ? 1 : 0;

    public bool GetFlag(string name) => GetNumber(name) != 0;

    public void SetNumber(string name, float value) => _parameters[name] = value;

    public float GetNumber(string name)
    {
        if (_parameters.TryGetValue(name, out var value)) return value;

        foreach (var parameter in _controller.OrNull()?.Parameters ?? [])
        {
            if (parameter.Name == name) return parameter.Value;
        }

        return 0;
    }

    protected internal override void WhenEnabled()
    {
        if (_state is null) Begin();
    }

    // What is shown again starts anew.
    protected internal override void WhenDisabled() => _state = null;

    protected internal override void WhenFrame()
    {
        if (UpdateMode != AnimatorUpdate.Physics) Advance(UpdateMode == AnimatorUpdate.Unscaled ? Stage.Current.Clock.UnscaledDelta : Time.Delta);
    }

    protected internal override void WhenPhysicsStep()
    {
        if (UpdateMode == AnimatorUpdate.Physics) Advance(PhysicsWorld.StepLength);
    }

    private void Begin()
    {
        if (_controller.OrNull() is { States.Length: > 0 } controller) Enter(controller.States[0]);
    }

    private bool TryPlay(string name)
    {
        if (_controller.OrNull()?.Find(name) is { } state)
        {
            Enter(state);
            return true;
        }

        Warn($"{Name} has no animation \"{name}\".");
        return false;
    }

    private void Enter(AnimatorState state)
    {
        _changes++;
        _state = state;
        _time = 0;
        _hasPlayed = false;
        if (state.Clip.OrNull() is not { } clip) return;

        // Shown at once, so that nothing flashes up in its old pose.
        _targets.Find(clip, Transform);
        _targets.Show(clip, 0);
    }

    private void Advance(float seconds)
    {
        _changes = 0;
        while (_changes < MostChangesPerFrame && TryLeave())
        {
        }

        var left = seconds * Positive(Speed);
        while (_changes < MostChangesPerFrame && _state is { } state && state.Clip.OrNull() is { } clip)
        {
            if (_hasPlayed)
            {
                if (state.Next is "" || !TryPlay(state.Next)) return;
                continue;
            }

            var pace = Positive(state.Speed);
            var length = clip.Length;
            var from = _time;
            _time = MathF.Min(from + left * pace, length);
            if (pace > 0) left -= (_time - from) / pace;
            _targets.Show(clip, _time);
            var isAtEnd = _time >= length;
            // What is called may start another state or end everything.
            if (!Call(clip, from, isAtEnd) || !isAtEnd) return;

            if (clip.Loops && length > 0)
            {
                _time = 0;
                _changes++;
            }
            else
            {
                _hasPlayed = true;
            }
        }
    }

    private static float Positive(float value) => value > 0 ? MathF.Min(value, 100) : 0;

    private bool TryLeave()
    {
        if (_state is null || _controller.OrNull() is not { } controller) return false;

        foreach (var transition in controller.Transitions)
        {
            if (transition.From is not "" && transition.From != _state.Name) continue;
            if (!Fits(transition)) continue;
            // A condition that goes on holding must not start its state again and again.
            if (transition.Test != AnimatorTest.Triggered && transition.To == _state.Name) continue;

            if (transition.Test == AnimatorTest.Triggered) ClearTrigger(transition.Parameter);
            return TryPlay(transition.To);
        }

        return false;
    }

    private bool Fits(AnimatorTransition transition)
    {
        var value = GetNumber(transition.Parameter);
        return transition.Test switch
        {
            AnimatorTest.Above => value > transition.Value,
            AnimatorTest.Below => value < transition.Value,
            AnimatorTest.Equal => value == transition.Value,
            _ => value != 0,
        };
    }

    /// <summary>Makes the calls since a time. False when they have changed what is being played.</summary>
    private bool Call(AnimationClip clip, float from, bool includesEnd)
    {
        if (!FiresCalls) return true;

        var (state, changes, to) = (_state, _changes, _time);
        foreach (var call in clip.Calls)
        {
            if (call.Time < from || (call.Time >= to && !(includesEnd && call.Time == to))) continue;

            Call(call);
            if (!IsActiveAndEnabled || _state != state || _changes != changes) return false;
        }

        return true;
    }

    private void Call(AnimationCall call)
    {
        var found = false;
        using var components = PooledList<Component>.Rent();
        GameObject.GetAll(components.Items);
        foreach (var component in components.Items)
        {
            if (component.IsDestroyed) continue;

            try
            {
                if (NamedOperations.FindNumbered(component.GetType(), call.Operation) is { } numbered) numbered(component, call.Number);
                else if (NamedOperations.Find(component.GetType(), call.Operation) is { } plain) plain(component);
                else continue;
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }

            found = true;
        }

        if (!found) Warn($"Nothing on {Name} has the operation \"{call.Operation}\" that its animation calls.");
    }

    private void Warn(string text)
    {
        if (LogsWarnings) Log.WarningOnce(text, this);
    }
}
