using System.Numerics;

namespace Platform;

/// <summary>
/// A part of the stage that is loaded and unloaded as a whole. Code holds on to the scene itself, never to its name:
/// the old scene of a name may still be unloading while the new one fills.
/// </summary>
public sealed class Scene
{
    internal Scene(string name, string path)
    {
        Name = name;
        Path = path;
    }

    public string Name { get; }

    /// <summary>Where its content came from; empty for scenes made while playing.</summary>
    public string Path { get; }

    public bool IsLoaded { get; internal set; }

    /// <summary>True from the request to unload on: destroyed hooks stay silent then.</summary>
    public bool IsUnloading { get; internal set; }

    /// <summary>Still part of the stage.</summary>
    public bool IsValid { get; internal set; } = true;

    public IReadOnlyList<Transform> Roots => RootList;

    /// <inheritdoc cref="Transform.DrawnShift"/>
    public Matrix3x2? DrawnShift { get; set; }

    /// <summary>False for the shelf of templates: nothing there ever becomes active.</summary>
    public bool IsLive { get; internal init; } = true;

    /// <summary>Whether things can be active there. Not once it is being emptied, or what its hooks make would need an end too.</summary>
    internal bool CanBeActive => IsLive && !IsEmptying;

    internal bool IsEmptying { get; set; }

    internal List<Transform> RootList { get; } = [];

    /// <summary>Everything fitting under the roots, in their order.</summary>
    public void GetAll<T>(List<T> found, bool includeInactive = false) where T : class
    {
        foreach (var root in RootList) root.GameObject.GetAllBelow(found, includeInactive);
    }

    public List<T> GetAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetAll(found, includeInactive);
        return found;
    }

    public T? Get<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in RootList)
        {
            if (root.GameObject.GetBelow<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    public override string ToString() => Name;

    internal void AddRoot(Transform root) => RootList.Add(root);

    internal void RemoveRoot(Transform root) => RootList.Remove(root);
}
