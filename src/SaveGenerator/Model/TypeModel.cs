namespace SaveGenerator.Model;

/// <summary>
/// All that the code written for one type depends on. Plain values only: equal models mean that the file on disk
/// still holds, so an edit writes the code of one type again and not that of every type.
/// </summary>
internal sealed record TypeModel(
    TypeEntry Entry,
    EquatableArray<FieldModel> Fields,
    EquatableArray<MethodModel> Methods,
    EquatableArray<Mistake> Mistakes)
{
    /// <summary>The type declares the store hooks, which run before its first field is written and after its last is read.</summary>
    public bool HasStoreHooks { get; init; }
}

/// <summary>A type as the tables of types know it.</summary>
internal sealed record TypeEntry(string FullName, string CodeName, string SafeName, string Module)
{
    /// <summary>How the type is saved, if it is.</summary>
    public PairShape Pair { get; init; }

    public bool IsPublic { get; init; }

    public bool CanBeCreated { get; init; }

    public bool HasFields { get; init; }

    public bool HasMethods { get; init; }

    /// <summary>Empty for a type of a referenced project.</summary>
    public string SourceFile { get; init; } = "";

    public string FileName => SafeName + ".g.cs";

    public long Id => NameHash.Int64(Module + FullName);

    public long NameKey => NameHash.Int64(FullName.ToLowerInvariant());
}

/// <summary>The three forms of a writer and its reader.</summary>
internal enum PairShape
{
    None,

    /// <summary>A component or data asset: a record of its own in the file, read into an existing object.</summary>
    Object,

    /// <summary>A plain class: written inside the record of its owner, read into a new instance.</summary>
    Class,

    /// <summary>A value: written inside the record of its owner, never null.</summary>
    Struct,
}
