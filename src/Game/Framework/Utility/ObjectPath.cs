namespace Framework.Utility;

/// <summary>Names an asset by its path without loading it.</summary>
[Serializable]
public sealed class ObjectPath
{
    private bool _wasAddedToDatabse;

    [Saved]
    private string? _objectPath = "";

    public string? Path => _objectPath;

    public bool IsAssigned => !string.IsNullOrEmpty(_objectPath);

    public bool WasAddedToDatabase
    {
        get => _wasAddedToDatabse;
        set => _wasAddedToDatabse = value;
    }
}

/// <summary>The kind of asset that a path must lead to.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ObjectPathTypeAttribute(Type type, string? filterMethod = null) : Attribute
{
    public Type Type { get; } = type;

    public string? FilterMethod { get; } = filterMethod;
}
