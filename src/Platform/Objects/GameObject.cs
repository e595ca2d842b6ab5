using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A thing on the stage: a name, a place and the components that make it what it is.</summary>
public sealed partial class GameObject : Object
{
    // Never shortened but replaced: a hook may take components away while others go through the list, and nobody may miss
    // their turn for that.
    private List<Component> _components = new(4);

    private Transform _transform;
    private Scene _scene;
    private bool _isActive = true;

    /// <summary>Makes an active object at the origin, without parent, in the active scene.</summary>
    public GameObject(string name = "") : this(name, Stage.Current.Scenes.Active)
    {
    }

    public GameObject(string name, Scene scene)
    {
        base.Name = name;
        _scene = scene;
        IsActiveInHierarchy = scene.CanBeActive;
        _transform = new Transform();
        _components.Add(_transform);
        _transform.AttachTo(this);
        scene.AddRoot(_transform);
        Stage.Current.Loads.Note(this);
    }

    /// <summary>Makes the object as a child, at its parent's place.</summary>
    public GameObject(string name, Transform parent) : this(name, parent.GameObject.Scene)
    {
        _transform.SetParent(parent, keepWorld: false);
    }

    public Transform Transform
    {
        get
        {
            ThrowIfDestroyed();
            return _transform;
        }
    }

    /// <summary>Its own switch; the object shows only when all above it are on as well.</summary>
    public bool IsActive
    {
        get
        {
            ThrowIfDestroyed();
            return _isActive;
        }
        set => SetActive(value);
    }

    public bool IsActiveInHierarchy { get; private set; }

    /// <summary>From 0 to 31: what queries and collisions select by.</summary>
    public int Layer { get; set; }

    public string Label { get; set; } = "Untagged";

    public bool IsStatic { get; set; }

    public Scene Scene
    {
        get
        {
            ThrowIfDestroyed();
            return _scene;
        }
    }

    /// <summary>All components in the order of adding, the transform first.</summary>
    public IReadOnlyList<Component> Components
    {
        get
        {
            ThrowIfDestroyed();
            return _components;
        }
    }

    /// <summary>The same list for loops that run all the time.</summary>
    internal ReadOnlySpan<Component> ComponentList => CollectionsMarshal.AsSpan(_components);

    public override bool IsLeaving
    {
        get
        {
            for (var at = this; at is not null; at = at._transform.Parent?.OwnerOrNull)
            {
                if (at.HasLeft) return true;
            }

            return false;
        }
    }

    internal int LoadMark { get; set; }

    private bool HasLeft => base.IsLeaving;

    public void SetActive(bool active)
    {
        ThrowIfDestroyed();
        if (_isActive == active) return;

        _isActive = active;
        RefreshActive();
    }

    /// <summary>Adds a component and, on an active object, runs its creation and enabling hooks before returning.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        ThrowIfDestroyed();
        foreach (var companion in ComponentTraits.Of(type).Companions)
        {
            if (Get(companion) is null) Add(companion);
        }

        return AddAlone(type);
    }

    public T GetOrAdd<T>() where T : Component => Get<T>() ?? Add<T>();

    /// <summary>
    /// Puts a component behind the others: look-ups go by their order. The transform stays the first. Not to be called from
    /// hooks: a neighbour might miss one.
    /// </summary>
    public void MoveToEnd(Component component)
    {
        if (component is not Platform.Transform && _components.Remove(component)) _components.Add(component);
    }

    /// <summary>Stays when scenes are unloaded and is moved to the stage's own scene.</summary>
    public void KeepAcrossScenes()
    {
        Transform.SetParent(null);
        MoveToScene(Stage.Current.Scenes.Kept);
    }

    /// <summary>Moves a root with all below it into another scene.</summary>
    public void MoveToScene(Scene scene)
    {
        ThrowIfDestroyed();
        if (_scene == scene) return;
        if (_transform.Parent is not null) throw new InvalidOperationException($"{Name} hangs under another object and moves only with it.");

        _scene.RemoveRoot(_transform);
        SetScene(scene);
        scene.AddRoot(_transform);
        RefreshActive();
    }

    /// <summary>For copies and loads, which bring the companions themselves, in their order.</summary>
    internal Component AddAlone(Type type)
    {
        var component = (Component)(Activator.CreateInstance(type)
            ?? throw new ArgumentException($"{type} cannot be created.", nameof(type)));
        if (component is Transform transform) return ReplaceTransform(transform);

        _components.Add(component);
        component.AttachTo(this);
        if (!Stage.Current.Loads.Postpone(component)) component.Raise();
        return component;
    }

    /// <summary>Called after the object got another parent, or none.</summary>
    internal void JoinScene(Scene scene)
    {
        if (_scene != scene) SetScene(scene);
    }

    /// <summary>Tells everything on and below this object when its activity has changed.</summary>
    internal void RefreshActive()
    {
        var parent = _transform.Parent;
        var active = _isActive && !IsDismantling && (parent is null ? _scene.CanBeActive : parent.GameObject.IsActiveInHierarchy);
        if (active == IsActiveInHierarchy) return;

        using var changed = PooledList<GameObject>.Rent();
        CollectActivity(active, changed.Items);
        foreach (var thing in changed.Items)
        {
            thing.RaiseOrLower(active);
        }
    }

    internal void NoticeChildrenChanged()
    {
        var components = _components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if ((component.Hooks & HookFlags.ChildrenChanged) == 0 || !component.WasCreated || component.IsDestroyed) continue;

            Guarded.Call(component, static c => c.WhenChildrenChanged());
        }
    }

    internal void Remove(Component component)
    {
        if (IsDismantling) return; // It goes with the object.

        component.Lower();
        component.RaiseDestroyed();
        component.Detach();
        _components = _components.FindAll(other => !ReferenceEquals(other, component));
    }

    private protected override void Dismantle()
    {
        RefreshActive();
        for (var next = this; next is not null; next = FindLatecomer())
        {
            next.RaiseDestroyed();
            // A hook has destroyed something above it, and it went along.
            if (IsDestroyed) return;
        }

        _transform.LeaveParent();
        using var things = PooledList<GameObject>.Rent();
        Collect(things.Items);
        for (var i = things.Items.Count - 1; i >= 0; i--)
        {
            var thing = things.Items[i];
            thing.ForEachComponent(static c => c.Detach());
            thing.MarkDestroyed();
        }
    }

    /// <summary>
    /// Parents first. Until its own turn a child may still leave and live on. One whose own end has begun goes along: one of its
    /// hooks has asked for this one.
    /// </summary>
    private void RaiseDestroyed()
    {
        MarkDismantling();
        ForEachComponent(static c =>
        {
            c.Lower();
            c.RaiseDestroyed();
        });

        using var children = PooledList<Transform>.Rent();
        children.Items.AddRange(_transform.ChildList);
        foreach (var child in children.Items)
        {
            if (ReferenceEquals(child.Parent, _transform)) child.OwnerOrNull!.RaiseDestroyed();
        }
    }

    /// <summary>Something that a hook has hung anywhere below after its new parent had had its turn.</summary>
    private GameObject? FindLatecomer()
    {
        foreach (var child in _transform.ChildList)
        {
            var thing = child.GameObject;
            if (!thing.IsDismantling) return thing;
            if (thing.FindLatecomer() is { } below) return below;
        }

        return null;
    }

    private void CollectActivity(bool active, List<GameObject> changed)
    {
        IsActiveInHierarchy = active;
        changed.Add(this);
        foreach (var child in _transform.ChildList)
        {
            if (child.GameObject is { _isActive: true } below && below.IsActiveInHierarchy != active) below.CollectActivity(active, changed);
        }
    }

    private void RaiseOrLower(bool active)
    {
        var components = _components;
        for (var i = 0; i < components.Count; i++)
        {
            // An earlier hook of the same change may have turned this object back or destroyed it.
            if (IsDestroyed || IsActiveInHierarchy != active) return;

            if (!active) components[i].Lower();
            else if (!Stage.Current.Loads.Postpone(components[i])) components[i].Raise();
        }

        if (!active) Stage.Current.Routines.StopAllOf(this);
    }

    private void ForEachComponent(Action<Component> action)
    {
        var components = _components;
        for (var i = 0; i < components.Count; i++) action(components[i]);
    }

    private void Collect(List<GameObject> things)
    {
        things.Add(this);
        foreach (var child in _transform.ChildList) child.GameObject.Collect(things);
    }

    private void SetScene(Scene scene)
    {
        _scene = scene;
        foreach (var child in _transform.ChildList) child.GameObject.SetScene(scene);
    }

    private Transform ReplaceTransform(Transform replacement)
    {
        if (replacement.GetType() == _transform.GetType()) return _transform;

        var old = _transform;
        _components[0] = replacement;
        _transform = replacement;
        replacement.AttachTo(this);
        replacement.TakePlaceOf(old);
        old.Detach();
        return replacement;
    }
}
