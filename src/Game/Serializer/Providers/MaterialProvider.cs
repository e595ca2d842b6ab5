/*
 * Rebuilds a material from two names and the fields behind them. SetupInstance writes the name of
 * the shader and then that of the material; GetInstance and DescribeHeader must read them in this
 * order.
 */
namespace FastSerializer;

/// <summary>Materials: always new ones, of the shader that they were saved with.</summary>
public sealed class MaterialProvider : InstanceProvider
{
    public override int Order => 10;

    public override bool CanProvide(Type type) => type == typeof(Material);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = true;
        SerializationReader reader = deserializationTree.reader;
        // Each reference that gets here makes another material, even if one with the same name
        // exists. Missing names are read as empty ones.
        return new Material(Shader.Find(reader.ReadStringField() ?? "")) { Name = reader.ReadStringField() ?? "" };
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        serializationTree.writer.WriteString(((Material)obj).Shader.Name);
        serializationTree.writer.WriteString(obj.Name);
        // The names only create the material; its values come from the fields, which this
        // announces.
        return true;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = true;
        string? shader = reader.ReadStringField();
        return $"\"{reader.ReadStringField()}\" with \"{shader}\"";
    }
}
