/*
 * Serves as the fallback for types without a provider of their own. It writes no header, so
 * GetInstance decides by the identifier alone: a local asset is returned untouched, and anything
 * else is created and filled from its fields.
 */
namespace FastSerializer;

/// <summary>Whatever no other provider knows: the room's own asset, or a new object of the type.</summary>
public sealed class DefaultInstanceProvider : InstanceProvider
{
    public override int Order => 999;

    /// <summary>
    /// Since this accepts every type, it must be asked after all other providers, or it would take
    /// their types from them.
    /// </summary>
    public override bool CanProvide(Type type) => true;

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        Object? local = deserializationTree.GetAssetDatabase().GetLocalAsset(runtimeIdentifier);
        shouldDeserialize = local == null;
        // Creating the instance needs a public constructor without parameters, and a type that is
        // not an Object gives null through the cast.
        return local != null ? local : Activator.CreateInstance(type) as Object;
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree) => true;

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = true;
        return "";
    }
}
