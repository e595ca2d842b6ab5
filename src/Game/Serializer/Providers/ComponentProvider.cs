/*
 * Resolves references to components, whose header takes one of three forms. A flag set to true
 * means a component that the database knows by its number, and nothing more follows. Otherwise the
 * owner's identifier follows: with a local owner, the component's place in its list comes next and
 * no fields; with any other owner, the component's fields are read into a component found on that
 * owner or added to it. SetupInstance chooses the form and GetInstance takes it apart again.
 */
namespace FastSerializer;

/// <summary>
/// Components. The records of a type take the components of that type that their object already has, one by one, and
/// add the others.
/// </summary>
public sealed class ComponentProvider : InstanceProvider
{
    public override int Order => 50;

    public override bool KeepsAbsentAssets => true;

    public override bool CanProvide(Type type) => typeof(Component).IsAssignableFrom(type);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        RuntimeAssetDatabase database = deserializationTree.GetAssetDatabase();
        shouldDeserialize = !deserializationTree.reader.ReadBool();
        if (!shouldDeserialize) return database.GetLocalAsset(runtimeIdentifier, type);

        int ownerIdentifier = deserializationTree.reader.ReadInt();
        // A negative owner is a template among the local assets. Its component is used as it is,
        // so no fields are read.
        if (ownerIdentifier < 0)
        {
            shouldDeserialize = false;
            // The place counts from zero over all components of the owner, not just those of this
            // type: 2 means the third one. A place outside the list gives null, which leads to the
            // warning.
            Component? part = (database.GetLocalAsset(ownerIdentifier) as GameObject)?.Components.ElementAtOrDefault(deserializationTree.reader.ReadInt());
            if (part is null) Log.Warning($"A reference to a {type.Name} of the template {ownerIdentifier} is dropped: there is no such part.");
            return part;
        }

        // Only ForceLoad is passed on to the owner; with any other flags the owner is asked for
        // with DoNotLoad.
        var ownerFlags = flags.HasFlag(DeserializeLoadFlags.ForceLoad) ? DeserializeLoadFlags.ForceLoad : DeserializeLoadFlags.DoNotLoad;
        var owner = deserializationTree.GetObjectDependency(ownerIdentifier, ownerFlags) as GameObject;
        if (owner == null) return null;

        foreach (Component component in owner.Components)
        {
            // A component that the database already contains belongs to another record and is
            // passed over. So with two components of one type, the second record gets the second
            // one once the first is known. Derived types match too: a record for Transform can
            // take a RectTransform.
            if (type.IsInstanceOfType(component) && !database.ContainsObject(component.InstanceId)) return component;
        }

        return owner.Add(type);
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        RuntimeAssetDatabase database = serializationTree.GetAssetDatabase();
        bool isLocal = database.IsKnownByNumber(runtimeIdentifier);
        serializationTree.writer.WriteBool(isLocal);
        if (isLocal) return false;

        GameObject owner = ((Component)obj).GameObject;
        int ownerIdentifier = database.IdentifierOf(owner);
        serializationTree.writer.WriteInt(ownerIdentifier);
        // An owner that is not local is saved with its components, so true lets the component's
        // fields follow.
        if (!database.IsLocalAsset(ownerIdentifier)) return true;

        // A part of a template stays as it is there; its place tells which part.
        serializationTree.writer.WriteInt(owner.Components.ToList().IndexOf((Component)obj));
        return false;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = false;
        if (reader.ReadBool()) return "of the room's assets";

        int ownerIdentifier = reader.ReadInt();
        // Only a positive owner means that fields follow; for a template the header ends with the
        // place of the component, which is not shown here.
        hasFields = ownerIdentifier > 0;
        return $"of #{ownerIdentifier}";
    }
}
