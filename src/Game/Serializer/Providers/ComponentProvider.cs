namespace FastSerializer;

/// <summary>
/// Components. The records of a type take the components of that type that their object already has, one by one, and
/// add the others.
/// </summary>
public sealed class ComponentProvider : InstanceProvider
{
    public override int Order => 50;

    public override bool CanProvide(Type type) => typeof(Component).IsAssignableFrom(type);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        RuntimeAssetDatabase database = deserializationTree.GetAssetDatabase();
        shouldDeserialize = !deserializationTree.reader.ReadBool();
        if (!shouldDeserialize) return database.GetLocalAsset(runtimeIdentifier);

        var ownerFlags = flags.HasFlag(DeserializeLoadFlags.ForceLoad) ? DeserializeLoadFlags.ForceLoad : DeserializeLoadFlags.DoNotLoad;
        var owner = deserializationTree.GetObjectDependency(deserializationTree.reader.ReadInt(), ownerFlags) as GameObject;
        if (owner == null) return null;

        foreach (Component component in owner.Components)
        {
            if (type.IsInstanceOfType(component) && !database.ContainsObject(component.InstanceId)) return component;
        }

        return owner.Add(type);
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        RuntimeAssetDatabase database = serializationTree.GetAssetDatabase();
        bool isLocal = database.IsLocalAsset(runtimeIdentifier);
        serializationTree.writer.WriteBool(isLocal);
        if (isLocal) return false;

        serializationTree.writer.WriteInt(database.GetIdentifier(((Component)obj).GameObject.InstanceId));
        return true;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = !reader.ReadBool();
        return hasFields ? $"of #{reader.ReadInt()}" : "of the room's assets";
    }
}
