namespace Framework.Utility;

public static class TransformExtensions
{
    /// <summary>The parent for anything below 2, then the one above it, and so on; null when the tree ends earlier.</summary>
    public static Transform? GetNthParent(this Transform transform, int nth) => transform.Ancestor(Math.Max(nth, 1));
}

/// <summary>Hanging things up and asking where they hang.</summary>
public static partial class ComponentExtensions
{
    /// <summary>The place among all components of its object, or -1.</summary>
    public static int IndexOnGameObject(this Component component)
    {
        var components = component.GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] == component) return i;
        }

        return -1;
    }

    public static bool IsOnPrefab(this Component component) => component.GameObject.IsPrefab();

    public static bool IsChildOf(this Component component, Component target) => component.Transform.IsChildOf(target.Transform);

    public static bool IsChildOf(this Component component, GameObject target) => component.Transform.IsChildOf(target.Transform);

    public static void SetNullParent(this Component component) => component.Transform.SetParent(null);

    /// <summary>Hangs the thing under another one, where it is; a missing parent detaches it.</summary>
    public static void SetParent(this Component component, Component? parent) =>
        component.Transform.SetParent(parent.OrNull()?.Transform);

    public static void SetParent(this Component component, GameObject? parent) =>
        component.Transform.SetParent(parent.OrNull()?.Transform);

    public static bool HasParent(this Component? component) => component != null && component.Transform.Parent is not null;
}

public static partial class GameObjectExtensions
{
    /// <summary>Whether the object is a stored template and stands in no scene.</summary>
    public static bool IsPrefab(this GameObject gameObject) => gameObject.InstanceId >= 1 && !gameObject.Scene.IsValid;

    public static bool IsChildOf(this GameObject gameObject, Component target) => gameObject.Transform.IsChildOf(target.Transform);

    public static bool IsChildOf(this GameObject gameObject, GameObject target) => gameObject.Transform.IsChildOf(target.Transform);

    public static void SetNullParent(this GameObject gameObject) => gameObject.Transform.SetParent(null);

    public static void SetParent(this GameObject gameObject, Component? parent) => ComponentExtensions.SetParent(gameObject.Transform, parent);

    public static void SetParent(this GameObject gameObject, GameObject? parent) => gameObject.Transform.SetParent(parent);

    public static bool HasParent(this GameObject? gameObject) => gameObject != null && gameObject.Transform.HasParent();
}
