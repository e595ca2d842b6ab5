namespace Platform;

/// <summary>The scenes of a stage, in the order of loading.</summary>
public sealed partial class SceneList
{
    private readonly List<Scene> _scenes = [];
    private Scene _active;

    internal SceneList()
    {
        Kept = Create("Kept");
        _active = Create("Main");
    }

    /// <summary>New objects without a parent are born here.</summary>
    public Scene Active
    {
        get => _active;
        set
        {
            if (!value.IsValid) throw new ArgumentException($"{value} has been unloaded.", nameof(value));

            _active = value;
        }
    }

    /// <summary>Home of what outlives every change of scenes.</summary>
    public Scene Kept { get; }

    public IReadOnlyList<Scene> All => _scenes;

    /// <summary>Adds an empty scene, ready at once.</summary>
    public Scene Create(string name, string path = "")
    {
        var scene = new Scene(name, path) { IsLoaded = true };
        _scenes.Add(scene);
        return scene;
    }

    /// <summary>The latest valid scene of that name that is not on its way out.</summary>
    public Scene? Find(string name) => _scenes.FindLast(scene => scene.Name == name && !scene.IsUnloading);

    public Scene? FindByPath(string path) => _scenes.FindLast(scene => scene.Path == path && !scene.IsUnloading);

    /// <summary>The first fitting active thing in any scene, in the order of scenes and roots.</summary>
    public T? Get<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in _scenes)
        {
            if (scene.Get<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    /// <summary>The first active object of that name, wherever it hangs.</summary>
    public GameObject? FindObject(string name)
    {
        foreach (var scene in _scenes)
        {
            foreach (var root in scene.RootList)
            {
                if (root.GameObject.GetBelow<Transform>(found => found.GameObject.Name == name) is { } found) return found.GameObject;
            }
        }

        return null;
    }

    public List<T> GetAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in _scenes) scene.GetAll(found, includeInactive);
        return found;
    }

    /// <summary>Destroys the scene with all its objects before the call returns.</summary>
    public void Unload(Scene scene)
    {
        if (!scene.IsValid) return;
        if (scene == Kept) throw new ArgumentException("The home of kept objects stays.", nameof(scene));

        scene.IsUnloading = true;
        Empty(scene);
        scene.IsLoaded = false;
        scene.IsValid = false;
        _scenes.Remove(scene);
        if (_active == scene) _active = _scenes.FindLast(other => other != Kept && !other.IsUnloading) ?? Create("Main");
    }

    internal int IndexOf(Scene scene) => _scenes.IndexOf(scene);

    internal void DestroyAll()
    {
        foreach (var scene in _scenes) scene.IsUnloading = true;
        foreach (var scene in _scenes.ToArray()) Empty(scene);
    }

    private static void Empty(Scene scene)
    {
        scene.IsEmptying = true;
        // What is being destroyed already goes by itself: one of its hooks may have asked for this.
        while (scene.RootList.FindLast(static root => !root.GameObject.IsDismantling) is { } root) Object.DestroyNow(root.GameObject);
    }
}
