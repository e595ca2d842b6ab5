namespace FastSerializer;

/// <summary>
/// Knows for one family of objects how a record's object is found or made again, and writes the header of the record
/// that it needs for it.
/// </summary>
public abstract class InstanceProvider
{
    /// <summary>The first provider that accepts a type serves it; they are asked from the lowest order up.</summary>
    public abstract int Order { get; }

    /// <summary>Whether the record of an asset can be written again without the asset itself.</summary>
    public virtual bool KeepsAbsentAssets => false;

    public abstract bool CanProvide(Type type);

    /// <summary>Reads the header and returns the object, or null when there is none.</summary>
    /// <param name="shouldDeserialize">Whether the object's field records are to be read from the rest of the record.</param>
    public abstract Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize);

    /// <summary>Writes the header; true when the object's field records are to follow.</summary>
    public abstract bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree);

    /// <summary>Reads the header for somebody who only looks at the file, and says in words what matters of it.</summary>
    public virtual string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = false;
        return "";
    }
}
