/*
 * Gathers the components of one type in a scene, or finds the first, or runs an action on each.
 * The versions that take a flag or a test give an empty array or null while the scene is not
 * loaded; the one without arguments and LoopTrough do not ask.
 */
using FastSerializer;

namespace Framework.Utility;

/// <summary>Walks the components of a scene, root by root.</summary>
public static class SceneExtensions
{
    public static T[] FindComponents<T>(this Scene scene, bool includeInactive) where T : Component =>
        scene.IsLoaded ? [.. scene.GetAll<T>(includeInactive).Where(component => component.IsAlive())] : [];

    public static T[] FindComponents<T>(this Scene scene, Func<T, bool>? isOk) where T : Component
    {
        if (!scene.IsLoaded) return [];

        var found = scene.GetAll<T>(includeInactive: true);
        // Unlike the version with the flag, this adds no IsAlive check, so a test that cares must
        // ask for itself.
        if (isOk is not null) found.RemoveAll(component => !isOk(component));
        return [.. found];
    }

    /// <summary>For gathering a whole room in one go, also while it is still being loaded.</summary>
    public static SimpleList<T> FindComponents<T>(this Scene scene) where T : Component
    {
        var found = new SimpleList<T>();
        foreach (var root in scene.Roots) found.AddArray(root.FindAllComponentsOfTypeRecursive<T>());
        return found;
    }

    public static T? FindComponent<T>(this Scene scene, Func<T, bool>? isOk = null) where T : Component
    {
        if (!scene.IsLoaded) return null;

        foreach (var root in scene.Roots)
        {
            // A given test replaces the IsAlive check instead of adding to it. The first hit in
            // root order ends the search.
            if (root.GameObject.GetBelow<T>(component => isOk is null ? component.IsAlive() : isOk(component), includeInactive: true) is { } found) return found;
        }

        return null;
    }

    public static void LoopTrough<T>(this Scene scene, Action<T> loopTrough) where T : Component
    {
        foreach (var component in scene.GetAll<T>(includeInactive: true)) loopTrough(component);
    }
}
