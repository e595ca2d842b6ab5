using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Tells when its object appears, hides and goes. What is there from the start appears in its first frame; when its whole room goes, it tells nothing.</summary>
public sealed class ObjectCallbackEvents : Behaviour
{
    public FrameworkEvent onEnable = new();
    public FrameworkEvent onDisable = new();
    public FrameworkEvent onDestroy = new();

    private bool inited;

    public delegate void ObjectCallbackDelegate(ObjectCallbackEvents sender);

    public event ObjectCallbackDelegate? OnDisabled;

    public event ObjectCallbackDelegate? OnDestroyed;

    public event ObjectCallbackDelegate? OnEnabled;

    protected override void WhenStarted()
    {
        inited = true;
        WhenEnabled();
    }

    protected override void WhenEnabled()
    {
        if (!inited) return;

        onEnable?.Invoke();
        OnEnabled?.Invoke(this);
    }

    protected override void WhenDisabled()
    {
        if (GameObject.Scene.IsUnloading) return;

        onDisable?.Invoke();
        OnDisabled?.Invoke(this);
    }

    protected override void WhenDestroyed()
    {
        if (GameObject.Scene.IsUnloading) return;

        onDestroy?.Invoke();
        OnDestroyed?.Invoke(this);
    }
}
