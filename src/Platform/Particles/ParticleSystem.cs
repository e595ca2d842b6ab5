namespace Platform;

/// <summary>Where particles live: with the object, or in the room, so that a moving object leaves a trail.</summary>
public enum ParticleSpace
{
    Local = 0,
    World = 1,
    Custom = 2,
}

/// <summary>Which scale makes an effect larger.</summary>
public enum ParticleScaling
{
    /// <summary>That of the object and all above it.</summary>
    Hierarchy = 0,

    /// <summary>That of the object alone.</summary>
    Local = 1,

    /// <summary>Only the area of birth grows.</summary>
    Shape = 2,
}

/// <summary>What happens once the last particle has gone.</summary>
public enum ParticleStopAction
{
    None = 0,
    Disable = 1,
    Destroy = 2,

    /// <summary>Raises <see cref="ParticleSystem.OnStopped"/>.</summary>
    Callback = 3,
}

/// <summary>
/// Steam, sparkles, rain: many small pictures that are born, fly and fade. All settings may be changed while it plays; what
/// they say counts for the particles born from then on.
/// </summary>
[Needs(typeof(ParticleRenderer))]
public sealed partial class ParticleSystem : Component
{
    /// <summary>It has been at work, so that its end is worth telling.</summary>
    private bool _owesStop;

    /// <summary>With the stop action <see cref="ParticleStopAction.Callback"/>.</summary>
    public event Action? OnStopped;

    /// <summary>How long one that does not loop sends out particles.</summary>
    public float Duration { get; set; } = 5;

    public bool Loops { get; set; } = true;

    public bool PlaysWhenEnabled { get; set; } = true;

    /// <summary>In seconds.</summary>
    public ParticleRange StartLifetime { get; set; } = 5;

    public ParticleRange StartSpeed { get; set; } = 5;

    /// <summary>Width in units.</summary>
    public ParticleRange StartSize { get; set; } = 1;

    /// <summary>In degrees.</summary>
    public ParticleRange StartRotation { get; set; }

    public ParticleColor StartColor { get; set; } = Color.White;

    /// <summary>How heavy the particles are: 1 falls like all other things, less than 0 rises.</summary>
    public ParticleRange GravityModifier { get; set; }

    public ParticleSpace Space { get; set; }

    public float SimulationSpeed { get; set; } = 1;

    public ParticleScaling Scaling { get; set; }

    public ParticleStopAction StopAction { get; set; }

    /// <summary>No more than so many at a time.</summary>
    public int MaxCount { get; set; } = 1000;

    /// <summary>Births per second.</summary>
    public ParticleRange EmissionRate { get; set; } = 10;

    /// <summary>Without a shape all particles start at the object and fly up.</summary>
    public bool ShapeEnabled { get; set; } = true;

    public ParticleShape Shape { get; set; } = ParticleShape.Cone;

    public float ShapeRadius { get; set; } = 1;

    /// <summary>How much of the radius, from outside, gives birth: 1 is all of it, 0 only the rim.</summary>
    public float ShapeThickness { get; set; } = 1;

    /// <summary>How thick the ring of a donut is.</summary>
    public float ShapeDonutRadius { get; set; } = 0.2f;

    /// <summary>How much of a round shape there is, in degrees.</summary>
    public float ShapeArc { get; set; } = 360;

    /// <summary>How far a cone opens to each side, in degrees.</summary>
    public float ShapeAngle { get; set; } = 25;

    /// <summary>Width and height of boxes; the height is also the length of a cone that is filled.</summary>
    public Vector3 ShapeSize { get; set; } = Vector3.One;

    public Mesh? ShapeMesh { get; set; }

    public MeshBirth MeshBirth { get; set; }

    /// <summary>Share of their speed that the particles lose per second; 0 for none.</summary>
    public float Drag { get; set; }

    /// <summary>How fast they drift to and fro sideways, in units per second.</summary>
    public float Sway { get; set; }

    /// <summary>In degrees per second.</summary>
    public ParticleRange Spin { get; set; }

    /// <summary>Turns about their upright axis, as paper does, in degrees per second.</summary>
    public ParticleRange Tumble { get; set; }

    /// <summary>Share of its life in which a particle appears.</summary>
    public float FadeIn { get; set; } = 0.1f;

    /// <summary>Share of its life in which a particle vanishes.</summary>
    public float FadeOut { get; set; } = 0.3f;

    /// <summary>What the size is multiplied by, over a life from 0 to 1.</summary>
    public AnimationCurve? SizeOverLife { get; set; }

    /// <summary>What the colour is multiplied by, over a life from 0 to 1.</summary>
    public Gradient? ColorOverLife { get; set; }

    /// <summary>From play to stop; without looping, until the last particle has gone.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Particles are being born.</summary>
    public bool IsEmitting { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>Particles there are now.</summary>
    public int Count => _count;

    internal bool IsQueued { get; set; }

    /// <summary>It sends out particles or still has some.</summary>
    public bool IsBusy(bool withChildren = true)
    {
        if (IsEmitting || _count > 0) return true;
        if (!withChildren) return false;

        using var all = PooledList<ParticleSystem>.Rent();
        GameObject.GetAllBelow(all.Items, includeInactive: true);
        return all.Items.Exists(static system => system.IsEmitting || system._count > 0);
    }

    /// <summary>Starts it, or lets it go on after a pause. Nothing happens while its object is inactive.</summary>
    public void Play(bool withChildren = true) => ForAll(withChildren, static system => system.PlayAlone());

    /// <summary>Ends the births. The particles live on, unless they are cleared as well.</summary>
    public void Stop(bool withChildren = true, bool clear = false)
    {
        ForAll(withChildren, static system => system.StopAlone());
        if (clear) Clear(withChildren);
    }

    /// <summary>Holds all particles where they are.</summary>
    public void Pause(bool withChildren = true) => ForAll(withChildren, static system => system.IsPaused = system.IsPlaying);

    /// <summary>Takes all particles away; births go on.</summary>
    public void Clear(bool withChildren = true) => ForAll(withChildren, static system => system._count = 0);

    protected internal override void WhenEnabled()
    {
        if (PlaysWhenEnabled) PlayAlone();
    }

    protected internal override void WhenDisabled()
    {
        IsPlaying = IsEmitting = IsPaused = _owesStop = false;
        _count = 0;
    }

    /// <summary>Moves everything on by so much game time. False when there is nothing left to do.</summary>
    internal bool Advance(float seconds)
    {
        if (IsDestroyed || (!IsPlaying && _count == 0 && !_owesStop)) return false;
        if (IsPaused) return true;

        var time = SimulationSpeed > 0 ? MathF.Min(seconds * SimulationSpeed, 10) : 0;
        ReadSettings();
        MoveParticles(time);
        if (IsEmitting) GiveBirth(time);
        UpdateBounds();
        if (IsEmitting || _count > 0) return true;

        IsPlaying = false;
        if (!_owesStop) return false;
        // The others of the group may still be seen, and would go with it.
        if (StopAction != ParticleStopAction.None && IsBusy()) return true;

        _owesStop = false;
        Finish();
        // Whoever heard of it may have started it again.
        return IsPlaying;
    }

    private void ForAll(bool withChildren, Action<ParticleSystem> action)
    {
        if (!withChildren)
        {
            action(this);
            return;
        }

        using var all = PooledList<ParticleSystem>.Rent();
        GameObject.GetAllBelow(all.Items, includeInactive: true);
        foreach (var system in all.Items) action(system);
    }

    private void PlayAlone()
    {
        if (!GameObject.IsActiveInHierarchy) return;

        IsPaused = false;
        if (IsEmitting) return;

        CheckSettings();
        IsPlaying = IsEmitting = true;
        _time = 0;
        _due = 0;
        _hasLastPlace = false;
        Stage.Current.Particles.Add(this);
    }

    private void StopAlone() => IsPlaying = IsEmitting = IsPaused = false;

    private void CheckSettings()
    {
        if (StartLifetime.IsSet && StartSpeed.IsSet && StartSize.IsSet && GravityModifier.IsSet && EmissionRate.IsSet) return;

        Log.WarningOnce($"The particles of {Name} have settings without a value, which count as 0.", this);
    }

    private void Finish()
    {
        switch (StopAction)
        {
            case ParticleStopAction.Disable:
                GameObject.SetActive(false);
                break;
            case ParticleStopAction.Destroy:
                Destroy(GameObject);
                break;
            case ParticleStopAction.Callback:
                OnStopped?.Invoke();
                break;
        }
    }
}
