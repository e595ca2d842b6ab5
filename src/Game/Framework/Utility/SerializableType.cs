using FastSerializer;

/// <summary>Names a type by the number it has in saves; it is looked up when somebody asks.</summary>
[Serializable]
public class SerializableType
{
    [Saved]
    private long _typeId;

    private Type? _serializedType;

    public Type? SerializedType
    {
        get => _serializedType ??= _typeId == 0 ? null : _typeId.GetTypeFromID();
        set
        {
            _serializedType = value;
            _typeId = value?.GetTypeID() ?? 0;
        }
    }

    public static implicit operator Type?(SerializableType type) => type.SerializedType;

    public static implicit operator SerializableType?(Type? type) => type is null ? null : new SerializableType { SerializedType = type };

    /// <summary>Narrows the types that tools offer.</summary>
    public virtual bool FilterType(Type type) => true;
}

/// <summary>Narrows the types that tools offer for a field, by a method of the declaring class.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SerializableTypeFilterAttribute(string filterMethod, bool hideNullButton = false) : Attribute
{
    public string FilterMethod { get; } = filterMethod;

    public bool HideNullButton { get; } = hideNullButton;
}
