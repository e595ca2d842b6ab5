namespace FastSerializer;

/// <summary>Assets that come as a whole: their records have no fields.</summary>
public abstract class WholeAssetProvider(int order, params Type[] types) : InstanceProvider
{
    public sealed override int Order => order;

    public sealed override bool CanProvide(Type type) => types.Contains(type);

    public sealed override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = false;
        return Find(deserializationTree, deserializationTree.GetAssetDatabase(), runtimeIdentifier);
    }

    public sealed override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        WriteHeader(serializationTree, obj, runtimeIdentifier);
        return false;
    }

    /// <summary>Registers the types that this provider serves.</summary>
    public void Register() => Array.ForEach(types, SerializationMappings.RegisterProviderOnlyType);

    protected abstract Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier);

    protected virtual void WriteHeader(SerializationTree tree, Object asset, int identifier)
    {
    }
}

/// <summary>
/// Assets that come with the game and are never written, such as fonts and texts: a reference finds them again in every game
/// that has them.
/// </summary>
public sealed class NonSerializableObjectsProvider() : WholeAssetProvider(
    1, typeof(AudioMixerGroup), typeof(Font), typeof(AnimatorController), typeof(AnimationClip), typeof(RenderTexture), typeof(TextAsset))
{
    public override bool KeepsAbsentAssets => true;

    protected override Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier) => database.GetLocalAsset(identifier);
}

/// <summary>Pictures: this program's own, or what the asset database has kept.</summary>
public sealed class Texture2DProvider() : WholeAssetProvider(10, typeof(Texture2D))
{
    protected override Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier) =>
        database.GetLocalAsset(identifier) ?? database.GetDiskAsset(identifier);
}

/// <summary>Sounds, found like pictures.</summary>
public sealed class AudioClipProvider() : WholeAssetProvider(10, typeof(AudioClip))
{
    protected override Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier) =>
        tree.reader.ReadByte() == 0 ? null : database.GetLocalAsset(identifier) ?? database.GetDiskAsset(identifier);

    protected override void WriteHeader(SerializationTree tree, Object asset, int identifier) => tree.writer.WriteByte(1);
}

/// <summary>Shaders, known by their name.</summary>
public sealed class ShaderProvider() : WholeAssetProvider(11, typeof(Shader))
{
    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = false;
        return $"\"{reader.ReadStringField()}\"";
    }

    protected override Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier) =>
        Shader.Find(tree.reader.ReadStringField() ?? "");

    protected override void WriteHeader(SerializationTree tree, Object asset, int identifier) =>
        tree.writer.WriteString(asset.Name);
}
