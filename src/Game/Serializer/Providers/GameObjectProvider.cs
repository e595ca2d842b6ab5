/*
 * Restores scene objects from a header that starts with a flag. When it is true, the object is one
 * that the database knows by its number, and the reference is resolved there without fields. When
 * it is false, a child count and a name follow, from which GetInstance makes a new object whose
 * fields are read afterwards.
 */
namespace FastSerializer;

/// <summary>Scene objects: made anew under their old name, or taken from the assets when they are a template.</summary>
public sealed class GameObjectProvider : InstanceProvider
{
    public override int Order => 1;

    public override bool KeepsAbsentAssets => true;

    public override bool CanProvide(Type type) => type == typeof(GameObject);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        SerializationReader reader = deserializationTree.reader;
        shouldDeserialize = !reader.ReadBool();
        if (!shouldDeserialize) return deserializationTree.GetAssetDatabase().GetLocalAsset(runtimeIdentifier);

        // The child count is read only to get past it to the name; the children are attached
        // through the transform's record.
        reader.ReadInt();
        var instance = new GameObject(reader.ReadStringField() ?? "");
        // The root of a load starts inactive, and nothing in this provider switches it on again.
        if (flags.HasFlag(DeserializeLoadFlags.RootObjectLoad)) instance.SetActive(false);
        return instance;
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        // The test goes by the identifier and not by the object, and its result is the flag that
        // GetInstance reads first.
        bool isLocal = serializationTree.GetAssetDatabase().IsKnownByNumber(runtimeIdentifier);
        serializationTree.writer.WriteBool(isLocal);
        if (isLocal) return false;

        // Room to reserve for what hangs below; nobody has to.
        serializationTree.writer.WriteInt(((GameObject)obj).Transform.ChildCount);
        serializationTree.writer.WriteString(obj.Name);
        return true;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        // The flag says that the object is local, so fields follow exactly when it is false.
        hasFields = !reader.ReadBool();
        if (!hasFields) return "of the room's assets";

        reader.ReadInt();
        return $"\"{reader.ReadStringField()}\"";
    }
}
