using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>Plain objects held by a field, written inside the field's own record by the pair of their declared type.</summary>
public abstract class ClassSerialization<T> : NestedSerialization<T> where T : class;

/// <summary>As <see cref="ClassSerialization{T}"/>, for structs, which are never null.</summary>
public abstract class StructSerialization<T> : NestedSerialization<T> where T : struct;

/// <summary>
/// What class and struct values have in common. A value is a record of field records; an array or list is a record of
/// its count and, per element, a length and field records. Length -1 stands for a null object.
/// </summary>
public abstract class NestedSerialization<T>
{
    private protected NestedSerialization()
    {
    }

    /// <summary>Writes the field records of one value.</summary>
    public delegate void Serializer(T instance, SerializationTree serializationTree);

    /// <summary>Makes a value and reads its field records, which reach to <paramref name="end"/>.</summary>
    public delegate T Deserializer(DeserializationTree deserializationTree, int end);

    public static void Serialize(int fieldHash, T? instance, SerializationTree tree, Serializer serializer)
    {
        if (instance is null)
        {
            tree.writer.WriteNullField(fieldHash);
            return;
        }

        int start = tree.writer.BeginObject();
        serializer(instance, tree);
        tree.writer.EndObject(fieldHash, start);
    }

    public static T? Deserialize(DeserializationTree tree, Deserializer deserializer) =>
        ReadValue(tree, deserializer);

    public static void SerializeArray(int fieldHash, T[]? objects, SerializationTree tree, Serializer serializer) =>
        WriteElements(fieldHash, objects is null, objects, tree, serializer);

    public static void SerializeList(int fieldHash, List<T>? objects, SerializationTree tree, Serializer serializer) =>
        WriteElements(fieldHash, objects is null, CollectionsMarshal.AsSpan(objects), tree, serializer);

    public static T[]? DeserializeArray(DeserializationTree tree, Deserializer deserializer)
    {
        int count = ReadElementCount(tree.reader);
        if (count < 0) return null;

        var objects = new T[count];
        for (int i = 0; i < count; i++)
        {
            objects[i] = ReadValue(tree, deserializer)!;
        }

        return objects;
    }

    public static List<T>? DeserializeList(DeserializationTree tree, Deserializer deserializer)
    {
        int count = ReadElementCount(tree.reader);
        if (count < 0) return null;

        var objects = new List<T>(count);
        for (int i = 0; i < count; i++)
        {
            objects.Add(ReadValue(tree, deserializer)!);
        }

        return objects;
    }

    private static void WriteElements(int fieldHash, bool isNull, ReadOnlySpan<T> objects, SerializationTree tree, Serializer serializer)
    {
        SerializationWriter writer = tree.writer;
        if (isNull)
        {
            writer.WriteNullField(fieldHash);
            return;
        }

        int start = writer.BeginObject();
        writer.WriteInt(objects.Length);
        foreach (T instance in objects)
        {
            if (instance is null)
            {
                writer.WriteInt(-1);
                continue;
            }

            writer.WriteInt(0);
            int elementStart = writer.GetPosition();
            serializer(instance, tree);
            writer.WriteIntAt(elementStart - sizeof(int), writer.GetPosition() - elementStart);
        }

        writer.EndObject(fieldHash, start);
    }

    private static T? ReadValue(DeserializationTree tree, Deserializer deserializer)
    {
        // A damaged file could nest records without end; this fails while the stack can still take it.
        RuntimeHelpers.EnsureSufficientExecutionStack();

        int end = tree.reader.GetEndOfObject();
        if (end < 0 && default(T) is null) return default;

        T value = deserializer(tree, end);
        if (end >= 0) tree.reader.SetPosition(end);
        return value;
    }

    /// <summary>-1 for null. A record without content counts as empty.</summary>
    private static int ReadElementCount(SerializationReader reader)
    {
        int end = reader.GetEndOfObject();
        if (end < 0) return -1;

        return reader.InObject(end) ? reader.ReadCount(sizeof(int), end) : 0;
    }
}
