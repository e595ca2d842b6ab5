namespace Platform;

/// <summary>Copies of templates and of live things in their present state.</summary>
public abstract partial class Object
{
    /// <summary>What a copy's name ends with.</summary>
    public const string CopyMark = "(Clone)";

    /// <summary>
    /// Copies a scene object with all below it, or a data asset. Asked for by a component, it copies the component's
    /// object and returns that component of the copy. References within the copied things point to their copies; assets
    /// are shared. The copy stands in the active scene, at the original's local place.
    /// </summary>
    public static T Copy<T>(T original) where T : Object => Copier.Copy(original, parent: null, Stage.Current.Scenes.Active);

    /// <summary>The copy becomes the last child of a parent and keeps its own local place.</summary>
    public static T Copy<T>(T original, Transform? parent) where T : Object =>
        Copier.Copy(original, parent, parent?.GameObject.Scene ?? Stage.Current.Scenes.Active);

    /// <summary>The copy belongs to the given scene: what is made for a room must be saved and unloaded with it.</summary>
    public static T Copy<T>(T original, Scene scene) where T : Object => Copier.Copy(original, parent: null, scene);

    /// <summary>Gives an object a copy of one component. Its lists and records are its own; the objects that they name are the same.</summary>
    public static T CopyOnto<T>(T original, GameObject destination) where T : Component => Copier.CopyOnto(original, destination);

    /// <summary>The copy stands at a point of the world, with or without a parent.</summary>
    public static T Copy<T>(T original, Vector3 position, Quaternion rotation, Transform? parent = null) where T : Object =>
        Copier.Copy(original, parent, parent?.GameObject.Scene ?? Stage.Current.Scenes.Active, new Pose(position, rotation));

    public static T Copy<T>(T original, Vector3 position, Quaternion rotation, Scene scene) where T : Object =>
        Copier.Copy(original, parent: null, scene, new Pose(position, rotation));
}
