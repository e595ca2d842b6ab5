using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.FlatLight;

/// <summary>
/// What sources, ambients and receivers share: they find the manager by themselves, and take part in the lighting as long
/// as they are shown and switched on.
/// </summary>
public abstract class FlatLightPrimitive : Behaviour
{
    /// <summary>It has begun to take part. The switch of the component is <see cref="IsOn"/>.</summary>
    public new FrameworkEventTransform Enabled = new();

    public FrameworkEventTransform Disabled = new();

    [Saved]
    protected bool inited;

    protected FlatLightManager? manager;

    public event Action<FlatLightPrimitive>? OnDisabled;

    public event Action<FlatLightPrimitive>? OnEnabled;

    public event Action? onDestroyed;

    public virtual bool IsOn
    {
        get => base.Enabled;
        set => base.Enabled = value;
    }

    /// <summary>The manager counts it in.</summary>
    protected bool TakesPart { get; private set; }

    /// <summary>Gets ready. It may be called any number of times.</summary>
    /// <param name="flatLightManager">Null for that of the running game.</param>
    public virtual void Init(FlatLightManager? flatLightManager)
    {
        SetManager(flatLightManager ?? GetManager());
        Prepare();
        inited = true;
        TakePart(IsActiveAndEnabled);
    }

    public virtual void SetManager(FlatLightManager? flatLightManager)
    {
        if (manager != flatLightManager) TakePart(false);
        manager = flatLightManager;
    }

    public FlatLightManager? GetManager()
    {
        if (ManagerRunner.FindManager<EnvironmentManager>() is not { } environment) return null;
        if (environment.flatLightManager is { } found) return found;

        Log.Warning($"FlatLightManager not found for {Name.Bold()}", this);
        StandDown();
        return null;
    }

    /// <summary>The own share of <see cref="Init"/>; <see cref="inited"/> tells whether it has ever run, on any visit.</summary>
    protected abstract void Prepare();

    protected abstract void Join(FlatLightManager lighting);

    protected abstract void Leave(FlatLightManager lighting);

    protected override void WhenCreated() => Init(manager);

    protected override void WhenEnabled() => TakePart(true);

    protected override void WhenDisabled() => TakePart(false);

    protected override void WhenDestroyed() => onDestroyed?.Invoke();

    private void TakePart(bool takesPart)
    {
        if (TakesPart == takesPart || manager is null) return;

        TakesPart = takesPart;
        if (takesPart) Join(manager);
        else Leave(manager);
        (takesPart ? OnEnabled : OnDisabled)?.Invoke(this);
        (takesPart ? Enabled : Disabled).Invoke(Transform);
    }
}
