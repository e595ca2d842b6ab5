/*
 * Answers component look-ups by testing components in stored order with a runtime type check, so a
 * class, base class or interface all match. Upward searches repeat the single-object look-up along
 * the parent chain, while downward ones recurse depth first through the children. Unless inactive
 * objects are included, these walks test whether each object is active in the hierarchy, never
 * whether a component is switched off. The methods on components forward to their game object, so
 * a component can find itself.
 */
namespace Platform;

/// <summary>
/// Finding components by class, base class or interface. Found lists follow the order of components and children.
/// </summary>
public sealed partial class GameObject
{
    /// <summary>The first fitting component of this object, switched off or not.</summary>
    public T? Get<T>() where T : class
    {
        ThrowIfDestroyed();
        foreach (var component in _components)
        {
            if (component is T found) return found;
        }

        return null;
    }

    public Component? Get(Type type)
    {
        ThrowIfDestroyed();
        return _components.Find(type.IsInstanceOfType);
    }

    /// <summary>
    /// A destroyed object still throws here; false only means that no component fits.
    /// </summary>
    public bool TryGet<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? found) where T : class => (found = Get<T>()) is not null;

    /// <summary>Adds all fitting components of this object to a list.</summary>
    public void GetAll<T>(List<T> found) where T : class
    {
        // Found components are appended and the list is not cleared, which lets the walks up and
        // down gather into one list.
        ThrowIfDestroyed();
        foreach (var component in _components)
        {
            if (component is T fitting) found.Add(fitting);
        }
    }

    public List<T> GetAll<T>() where T : class => Listed<T>(GetAll);

    /// <summary>Looks on this object, then upwards, nearest first.</summary>
    public T? GetAbove<T>(bool includeInactive = false) where T : class
    {
        for (var at = this; at is not null; at = at.Transform.Parent?.GameObject)
        {
            // An inactive object is only passed over: the climb goes on, and an active parent can
            // still answer.
            if ((includeInactive || at.IsActiveInHierarchy) && at.Get<T>() is { } found) return found;
        }

        return null;
    }

    public Component? GetAbove(Type type, bool includeInactive = false)
    {
        for (var at = this; at is not null; at = at.Transform.Parent?.GameObject)
        {
            if ((includeInactive || at.IsActiveInHierarchy) && at.Get(type) is { } found) return found;
        }

        return null;
    }

    public void GetAllAbove<T>(List<T> found, bool includeInactive = false) where T : class
    {
        for (var at = this; at is not null; at = at.Transform.Parent?.GameObject)
        {
            if (includeInactive || at.IsActiveInHierarchy) at.GetAll(found);
        }
    }

    /// <summary>Looks on this object, then through everything below it, each child with all below it before the next.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class => FindBelow<T>(includeInactive, null);

    /// <summary>
    /// The test runs in the middle of a walk over the live child list, so it must not add, remove
    /// or move objects.
    /// </summary>
    public T? GetBelow<T>(Func<T, bool> fits, bool includeInactive = false) where T : class => FindBelow(includeInactive, fits);

    public Component? GetBelow(Type type, bool includeInactive = false) => FindBelow<Component>(includeInactive, type.IsInstanceOfType);

    public void GetAllBelow<T>(List<T> found, bool includeInactive = false) where T : class
    {
        // An inactive object ends its whole branch here, unlike the climb, which goes on past it.
        if (!includeInactive && !IsActiveInHierarchy) return;

        GetAll(found);
        // With children B and C under A, and D under B, the list is filled in the order A, B, D,
        // C.
        foreach (var child in _transform.ChildList) child.GameObject.GetAllBelow(found, includeInactive);
    }

    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class => Listed<T>(found => GetAllBelow(found, includeInactive));

    private static List<T> Listed<T>(Action<List<T>> fill)
    {
        var found = new List<T>();
        fill(found);
        return found;
    }

    private T? FindBelow<T>(bool includeInactive, Func<T, bool>? fits) where T : class
    {
        // Comes before the test for activity, so that a destroyed object throws instead of passing
        // for one without a match.
        ThrowIfDestroyed();
        if (!includeInactive && !IsActiveInHierarchy) return null;

        foreach (var component in _components)
        {
            if (component is T found && (fits is null || fits(found))) return found;
        }

        foreach (var child in _transform.ChildList)
        {
            // A match deep under the first child wins over one directly on the second.
            if (child.GameObject.FindBelow(includeInactive, fits) is { } found) return found;
        }

        return null;
    }
}

/// <summary>The same look-ups, from a component.</summary>
public abstract partial class Component
{
    public T? Get<T>() where T : class => GameObject.Get<T>();

    public bool TryGet<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? found) where T : class => GameObject.TryGet(out found);

    public List<T> GetAll<T>() where T : class => GameObject.GetAll<T>();

    /// <summary>For what runs in every frame: the list is to be disposed.</summary>
    public PooledList<T> RentAll<T>() where T : class
    {
        // The caller must dispose the result exactly once and not keep its list: disposal empties
        // it and returns it for reuse, and a second disposal would let two renters share one list.
        var found = PooledList<T>.Rent();
        GameObject.GetAll(found.Items);
        return found;
    }

    public T? GetAbove<T>(bool includeInactive = false) where T : class => GameObject.GetAbove<T>(includeInactive);

    public T? GetBelow<T>(bool includeInactive = false) where T : class => GameObject.GetBelow<T>(includeInactive);

    public void GetAllBelow<T>(List<T> found, bool includeInactive = false) where T : class => GameObject.GetAllBelow(found, includeInactive);

    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class => GameObject.GetAllBelow<T>(includeInactive);
}
