/*
 * Wraps the component searches of GameObject in three forms. Single look-ups write their result
 * into the caller's reference and return whether there was one, array look-ups fill a new array
 * and return true, and conditional ones let a delegate choose among the candidates. The versions
 * for a component hand over to those for its GameObject, except GetFirstComponentInParent, which
 * filters a list of its own.
 */
using System.Diagnostics.CodeAnalysis;

namespace Framework.Utility;

/// <summary>
/// Look-ups that fill a reference and tell whether they found something, and look-ups with a condition. Asked of a
/// component, they search its object.
/// </summary>
public static partial class GameObjectExtensions
{
    /// <summary>
    /// The assignment comes before the test, so a miss overwrites the reference with null, whatever
    /// it held. The two look-ups below do the same; the conditional one with a reference does not.
    /// </summary>
    public static bool GetComponent<T>(this GameObject gameObject, [NotNullWhen(true)] ref T? reference) where T : class =>
        (reference = gameObject.Get<T>()) is not null;

    public static bool GetComponentInParent<T>(this GameObject gameObject, [NotNullWhen(true)] ref T? reference) where T : class =>
        (reference = gameObject.GetAbove<T>()) is not null;

    public static bool GetComponentInChildren<T>(
        this GameObject gameObject, [NotNullWhen(true)] ref T? reference, bool includeInactive = false) where T : class =>
        (reference = gameObject.GetBelow<T>(includeInactive)) is not null;

    /// <summary>True also when the array that comes back is empty.</summary>
    public static bool GetComponents<T>(this GameObject gameObject, ref T[]? reference) where T : class
    {
        // The array is a new copy, so the caller may change it, and the reference is never null
        // afterwards. Check its length, not the result, to learn whether anything was found.
        reference = [.. gameObject.GetAll<T>()];
        return true;
    }

    /// <inheritdoc cref="GetComponents{T}"/>
    public static bool GetComponentsInParent<T>(this GameObject gameObject, ref T[]? reference) where T : class
    {
        // GetAllAbove fills a list it is given, hence the detour. Hidden things are left to its
        // default here, while GetFirstComponentInParent asks for them explicitly.
        var found = new List<T>();
        gameObject.GetAllAbove(found);
        reference = [.. found];
        return true;
    }

    /// <inheritdoc cref="GetComponents{T}"/>
    public static bool GetComponentsInChildren<T>(
        this GameObject gameObject, ref T[]? reference, bool includeInactive = false) where T : class
    {
        reference = [.. gameObject.GetAllBelow<T>(includeInactive)];
        return true;
    }

    /// <summary>
    /// Goes through the components in the object's own order and stops at the first accepted one,
    /// so the condition is not asked about later ones. T must be a component type; an interface
    /// does not fit the constraint.
    /// </summary>
    public static T? GetComponentWhere<T>(this GameObject gameObject, Func<T, bool> shouldAccept) where T : Component
    {
        foreach (var component in gameObject.Components)
        {
            // Derived types match too. The type is tested first, so the condition sees only
            // components of type T.
            if (component is T found && shouldAccept(found)) return found;
        }

        return null;
    }

    /// <summary>Leaves the reference alone when nothing is accepted.</summary>
    public static bool GetComponentWhere<T>(this GameObject gameObject, ref T? reference, Func<T, bool> shouldAccept) where T : Component
    {
        // This calls the overload without a reference; returning before the assignment is what
        // preserves the caller's old value.
        if (gameObject.GetComponentWhere(shouldAccept) is not { } found) return false;

        reference = found;
        return true;
    }

    /// <summary>Everything fitting on and below the object, hidden things too.</summary>
    public static T[] FindAllComponentsOfTypeRecursive<T>(this GameObject gameObject, Func<T, bool>? isOk = null) where T : Component
    {
        var found = gameObject.GetAllBelow<T>(includeInactive: true);
        // Without a condition everything found is returned; with one, the order of the remaining
        // elements is unchanged.
        if (isOk is not null) found.RemoveAll(component => !isOk(component));
        return [.. found];
    }

    /// <summary>Switches the first component of that kind, if there is one.</summary>
    public static void ComponentSetActive<T>(this GameObject gameObject, bool enabled) where T : Behaviour
    {
        // T appears in no parameter, so callers have to name it. Further components of the same
        // kind keep their state.
        if (gameObject.Get<T>() is { } component) component.Enabled = enabled;
    }

    public static void ComponentsSetActive<T>(this GameObject gameObject, bool enabled, Func<T, bool> shouldSet) where T : Behaviour
    {
        foreach (var component in gameObject.GetAll<T>())
        {
            // Refused components keep their state instead of getting the opposite one: with
            // enabled false, the accepted ones go off and the others stay as they are.
            if (shouldSet(component)) component.Enabled = enabled;
        }
    }
}

public static partial class ComponentExtensions
{
    /// <summary>
    /// The call goes to the overload for GameObject, so a miss clears the reference here as well.
    /// </summary>
    public static bool GetComponent<T>(this Component component, [NotNullWhen(true)] ref T? reference) where T : class =>
        component.GameObject.GetComponent(ref reference);

    public static bool GetComponentInParent<T>(this Component component, [NotNullWhen(true)] ref T? reference) where T : class =>
        component.GameObject.GetComponentInParent(ref reference);

    public static bool GetComponentInChildren<T>(
        this Component component, [NotNullWhen(true)] ref T? reference, bool includeInactive = false) where T : class =>
        component.GameObject.GetComponentInChildren(ref reference, includeInactive);

    public static bool GetComponents<T>(this Component component, ref T[]? reference) where T : class =>
        component.GameObject.GetComponents(ref reference);

    public static bool GetComponentsInParent<T>(this Component component, ref T[]? reference) where T : class =>
        component.GameObject.GetComponentsInParent(ref reference);

    public static bool GetComponentsInChildren<T>(
        this Component component, ref T[]? reference, bool includeInactive = false) where T : class =>
        component.GameObject.GetComponentsInChildren(ref reference, includeInactive);

    /// <summary>
    /// The search covers the whole object, so the component it is called on can itself be the
    /// result. A condition has to exclude it where only a sibling is wanted.
    /// </summary>
    public static T? GetComponentWhere<T>(this Component component, Func<T, bool> shouldAccept) where T : Component =>
        component.GameObject.GetComponentWhere(shouldAccept);

    public static bool GetComponentWhere<T>(this Component component, ref T? reference, Func<T, bool> shouldAccept) where T : Component =>
        component.GameObject.GetComponentWhere(ref reference, shouldAccept);

    /// <summary>The nearest accepted one on the object or above it, hidden things too.</summary>
    public static T? GetFirstComponentInParent<T>(this Component component, Func<T, bool> isOk) where T : class
    {
        var found = new List<T>();
        component.GameObject.GetAllAbove(found, includeInactive: true);
        // Find returns the first match, so "nearest" rests on GetAllAbove listing from the object
        // upwards. The result is null when none is accepted.
        return found.Find(candidate => isOk(candidate));
    }

    public static T[] FindAllComponentsOfTypeRecursive<T>(this Component component, Func<T, bool>? isOk = null) where T : Component =>
        component.GameObject.FindAllComponentsOfTypeRecursive(isOk);

    /// <summary>
    /// Switches the first T on the object, which need not be the component this is called on, even
    /// if that is a T too.
    /// </summary>
    public static void ComponentSetActive<T>(this Component component, bool enabled) where T : Behaviour =>
        component.GameObject.ComponentSetActive<T>(enabled);

    /// <summary>
    /// The calling component is among the candidates when it is a T, and can switch itself off this
    /// way.
    /// </summary>
    public static void ComponentsSetActive<T>(this Component component, bool enabled, Func<T, bool> shouldSet) where T : Behaviour =>
        component.GameObject.ComponentsSetActive(enabled, shouldSet);
}
