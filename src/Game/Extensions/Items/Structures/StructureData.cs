namespace Framework.Extensions;

/// <summary>The description of a tree of objects.</summary>
public class StructureData : DataAsset
{
    public bool includeRoot;
    public Module[] modules = [];

    /// <summary>One object.</summary>
    [Serializable]
    public class Module
    {
        public string? name;

        /// <summary>The name of what it hangs on.</summary>
        public string? parent;

        public int sibling;
        public Vector3 position;
        public Quaternion rotation;
        public Vector3 scale;
        public bool active;
        public int layer;
        public string? tag;
        public ComponentModule[] comps = [];
    }

    /// <summary>One component: the name of its type, and its state.</summary>
    [Serializable]
    public class ComponentModule
    {
        public string? type;
        public string? json;
    }
}
