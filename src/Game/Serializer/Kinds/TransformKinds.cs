namespace FastSerializer;

/// <summary>Place, size and turn of objects, and the children that hang under them.</summary>
internal static class TransformKinds
{
    private const DeserializeLoadFlags WithObject = DeserializeLoadFlags.DependencyLoad | DeserializeLoadFlags.ForceLoad;

    public static void Register()
    {
        SavedKind.Register<Transform>(static kind => kind
            .From(2)
            .AddOwn("Children", WriteChildrenWithObjects, static (transform, tree) => Attach(transform, tree.DeserializeArrayObject<Transform>(WithObject)))
            .Add(transform => transform.LocalPosition, transform => transform.LocalScale, transform => transform.LocalRotation)
            .AddOwn("Object", BringObject, static (_, _) => { }));

        SavedKind.Register<RectTransform>(static kind => kind
            // The children's objects come first: with them come their transforms.
            .From(-1).AddOwn("ChildObjects", WriteChildObjects, static (_, tree) => tree.DeserializeArrayObject<GameObject>())
            .From(-2).AddOwn("Children", WriteChildren, static (transform, tree) => Attach(transform, tree.DeserializeArrayObject<Transform>()))
            .From(1).Add(
                transform => transform.LocalPosition, transform => transform.LocalScale, transform => transform.LocalRotation,
                transform => transform.AnchorMax, transform => transform.AnchorMin, transform => transform.AnchoredPosition3D,
                transform => transform.AnchoredPosition, transform => transform.SizeDelta, transform => transform.Pivot,
                transform => transform.OffsetMin, transform => transform.OffsetMax)
            .AddOwn("Object", BringObject, static (_, _) => { }));
    }

    /// <summary>Has the transform's own object follow in the stream: its parent refers to the transform alone.</summary>
    private static void BringObject(Transform transform, int tag, SerializationTree tree) => tree.AddObjectDependency(transform.GameObject);

    private static void WriteChildren(Transform transform, int tag, SerializationTree tree) =>
        tree.SerializeArrayObject(tag, Children(transform));

    /// <summary>A canvas that hangs on a thing does not bring its own object along, as other children do.</summary>
    private static void WriteChildrenWithObjects(Transform transform, int tag, SerializationTree tree)
    {
        WriteChildren(transform, tag, tree);
        foreach (Transform child in Children(transform))
        {
            if (child is RectTransform) tree.AddObjectDependency(child.GameObject);
        }
    }

    private static void WriteChildObjects(Transform transform, int tag, SerializationTree tree) =>
        tree.SerializeArrayObject(tag, Array.ConvertAll(Children(transform), static child => child.GameObject));

    private static Transform[] Children(Transform transform)
    {
        if (transform.ChildCount == 0) return [];

        var children = new Transform[transform.ChildCount];
        for (int i = 0; i < children.Length; i++)
        {
            children[i] = transform.GetChild(i);
        }

        return children;
    }

    /// <summary>The children keep their local values: those are what their own records hold, read already or not.</summary>
    private static void Attach(Transform transform, Transform[]? children)
    {
        foreach (Transform? child in children ?? [])
        {
            if (child == null || transform.IsChildOf(child)) continue;

            // Among anchors the parent's rectangle would count, and that has not been read yet.
            Vector2? anchored = (child as RectTransform)?.AnchoredPosition;
            child.SetParent(transform, keepWorld: false);
            if (anchored is { } position) ((RectTransform)child).AnchoredPosition = position;
        }
    }
}
