/*
 * Resolves data assets by their identifier first and creates them only when the database has no
 * local one. A new asset gets its name from the header and its values from the fields that follow.
 */
namespace FastSerializer;

/// <summary>Data assets: the room's own when it has them, otherwise a new one with the name and fields of the record.</summary>
public sealed class ScriptableObjectProvider : InstanceProvider
{
    public override int Order => 20;

    /// <summary>
    /// Takes in DataAsset itself and all types derived from it.
    /// </summary>
    public override bool CanProvide(Type type) => typeof(DataAsset).IsAssignableFrom(type);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        Object? local = deserializationTree.GetAssetDatabase().GetLocalAsset(runtimeIdentifier);
        shouldDeserialize = local == null;
        // A local asset is returned as it stands: shouldDeserialize is false, so the saved fields
        // do not overwrite it.
        if (local != null) return local;

        // The type from the record is used, so the new asset is of the derived type that was
        // saved.
        DataAsset asset = DataAsset.Create(type);
        asset.Name = deserializationTree.reader.ReadStringField() ?? "";
        return asset;
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        serializationTree.writer.WriteString(obj.Name);
        return true;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = true;
        return $"\"{reader.ReadStringField()}\"";
    }
}
