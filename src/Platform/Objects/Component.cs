namespace Platform;

/// <summary>
/// A part of a scene object. Derived classes override the <c>When…</c> hooks they need; hooks they leave alone cost
/// nothing. Disabled components still get contacts, triggers and timed calls.
/// </summary>
public abstract partial class Component : Object
{
    private GameObject? _gameObject;
    private bool _hasParted;

    internal HookSlots Slots = HookSlots.None;

    /// <summary>The newest of the tweens that change it; the others follow by their links.</summary>
    internal TweenState? Tweens;

    /// <summary>The object this is a part of.</summary>
    public GameObject GameObject
    {
        get
        {
            ThrowIfDestroyed();
            return _gameObject!;
        }
    }

    public Transform Transform => GameObject.Transform;

    /// <summary>A component goes by the name of its object.</summary>
    public override string Name
    {
        get => _gameObject is { } owner ? owner.Name : base.Name;
        set => GameObject.Name = value;
    }

    /// <summary>Its object and all above it are active, and it is itself switched on.</summary>
    public bool IsActiveAndEnabled => !IsDestroyed && _gameObject is { IsActiveInHierarchy: true } && IsSwitchedOn;

    /// <summary>It has been created and, if it has a hook for that, started.</summary>
    public bool HasBegun => WasCreated && (WasStarted || (Hooks & HookFlags.Started) == 0);

    public override bool IsLeaving => base.IsLeaving || _gameObject is { IsLeaving: true };

    /// <summary>Only behaviours can be switched off.</summary>
    private protected virtual bool IsSwitchedOn => true;

    internal HookFlags Hooks { get; private set; }

    internal int RunOrder { get; private set; }

    internal static Comparison<Component> ByRunOrder { get; } = static (a, b) => a.RunOrder.CompareTo(b.RunOrder);

    internal bool WasCreated { get; private set; }

    internal bool IsRaised { get; private set; }

    internal bool WasStarted { get; set; }

    internal bool AwaitsStart { get; set; }

    internal bool IsPending { get; set; }

    internal GameObject? OwnerOrNull => _gameObject;

    /// <summary>
    /// A world file has added the component: the time for first values that differ from those in code, and for finding
    /// partners among the object's other parts. What the designer wrote comes after and counts more.
    /// </summary>
    protected internal virtual void WhenDesigned()
    {
    }

    /// <summary>Once, when the object first becomes active: the place for what a constructor would do.</summary>
    protected internal virtual void WhenCreated()
    {
    }

    /// <summary>Each time the component and its object become active.</summary>
    protected internal virtual void WhenEnabled()
    {
    }

    /// <summary>Once, right before the first <see cref="WhenFrame"/>; everything of the same scene has been created by then.</summary>
    protected internal virtual void WhenStarted()
    {
    }

    protected internal virtual void WhenFrame()
    {
    }

    /// <summary>After all <see cref="WhenFrame"/> hooks, tweens and routines of the frame.</summary>
    protected internal virtual void WhenLateFrame()
    {
    }

    protected internal virtual void WhenPhysicsStep()
    {
    }

    protected internal virtual void WhenDisabled()
    {
    }

    /// <summary>The object's own parts can still be read; partners may be gone.</summary>
    protected internal virtual void WhenDestroyed()
    {
    }

    /// <summary>A direct child was added, removed or moved among its siblings.</summary>
    protected internal virtual void WhenChildrenChanged()
    {
    }

    /// <summary>The player left the game or came back to it.</summary>
    protected internal virtual void WhenPaused(bool paused)
    {
    }

    protected internal virtual void WhenFocused(bool focused)
    {
    }

    /// <summary>
    /// A solid collider of this object, or of a body on it, has come to touch another one. Disabled components hear of
    /// it too.
    /// </summary>
    protected internal virtual void WhenContactBegan(Contact contact)
    {
    }

    /// <summary>The two have really moved apart, or one of them is gone; being held or ignored ends no contact.</summary>
    protected internal virtual void WhenContactEnded(Contact contact)
    {
    }

    /// <summary>A collider and a trigger have begun to overlap, and one of the two belongs to this object.</summary>
    protected internal virtual void WhenTriggerEntered(Collider2D other)
    {
    }

    /// <summary>The other collider may be destroyed by now.</summary>
    protected internal virtual void WhenTriggerLeft(Collider2D other)
    {
    }

    internal void AttachTo(GameObject owner)
    {
        _gameObject = owner;
        var traits = ComponentTraits.Of(GetType());
        Hooks = traits.Hooks;
        RunOrder = traits.RunOrder;
        if (owner.Scene.IsLive) WhenAttached();
    }

    /// <summary>
    /// For the layer's own kinds: the owner is known, no hook has run yet. Not on a template, which nobody destroys: a list
    /// of the stage would keep it for good.
    /// </summary>
    private protected virtual void WhenAttached()
    {
    }

    /// <summary>For the layer's own kinds: the last word before the component is gone, also when it was never active.</summary>
    private protected virtual void WhenDetached()
    {
    }

    /// <summary>For the layer's own kinds: takes over what no property shows.</summary>
    internal virtual void WhenCopied(Component original)
    {
    }

    /// <summary>Brings the hooks up to date after the object or the component was switched on.</summary>
    internal void Raise()
    {
        if (IsDismantling || !_gameObject!.IsActiveInHierarchy) return;

        if (!WasCreated)
        {
            WasCreated = true;
            if ((Hooks & HookFlags.Created) != 0) Guarded.Call(this, static c => c.WhenCreated());
            // The hook may have switched things off or destroyed them.
            if (IsDismantling || !_gameObject.IsActiveInHierarchy) return;
        }

        if (IsRaised || !IsSwitchedOn) return;

        IsRaised = true;
        Stage.Current.Hooks.Add(this);
        if ((Hooks & HookFlags.Enabled) != 0) Guarded.Call(this, static c => c.WhenEnabled());
    }

    /// <summary>Brings the hooks up to date after the object or the component was switched off.</summary>
    internal void Lower()
    {
        if (!IsRaised) return;

        IsRaised = false;
        Stage.Current.Hooks.Remove(this);
        if ((Hooks & HookFlags.Disabled) != 0) Guarded.Call(this, static c => c.WhenDisabled());
    }

    internal void RaiseDestroyed()
    {
        if (!WasCreated || _hasParted) return;

        // Its hook may destroy what it belongs to, and is not called again for that.
        _hasParted = true;
        if ((Hooks & HookFlags.Destroyed) != 0) Guarded.Call(this, static c => c.WhenDestroyed());
    }

    internal void Detach()
    {
        if (IsDestroyed) return;

        Stage.Current.Forget(this);
        // A routine that is ended may destroy more on its way out.
        if (IsDestroyed) return;

        WhenDetached();
        MarkDestroyed();
    }

    private protected override void Dismantle() => GameObject.Remove(this);
}
