namespace FastSerializer;

/// <summary>Why an object of a stream is asked for.</summary>
[Flags]
public enum DeserializeLoadFlags
{
    None = 0,

    /// <summary>Only if it is there already.</summary>
    DoNotLoad = 1,

    /// <summary>As a root of the load; scene objects are made inactive until everything is read.</summary>
    RootObjectLoad = 2,

    /// <summary>Because a field refers to it.</summary>
    DependencyLoad = 4,

    /// <summary>A component also brings the scene object it belongs to.</summary>
    ForceLoad = 8,
}
