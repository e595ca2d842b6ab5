/*
 * Finds or makes the instances behind references to pictures, sounds, shaders, materials and
 * assets that exist only in the game. SetupInstance writes a short header and returns whether
 * fields follow; GetInstance reads that same header back in the same order and says through
 * shouldDeserialize whether fields are to be read. Only materials have fields here, while the
 * other kinds are looked up whole. Any change to a header has to be made in the writing method, in
 * GetInstance and, where there is one, in DescribeHeader.
 */
namespace FastSerializer;

/// <summary>
/// Assets that come with the game and are never written, such as fonts: a reference finds them again where a room of this
/// game brings them along, and nothing elsewhere.
/// </summary>
public sealed class NonSerializableObjectsProvider : InstanceProvider
{
    /// <summary>
    /// Both Register and CanProvide go by this list, so a type added here is registered and served
    /// at once.
    /// </summary>
    private static readonly Type[] Types =
        [typeof(AudioMixerGroup), typeof(Font), typeof(AnimatorController), typeof(AnimationClip), typeof(RenderTexture)];

    public override int Order => 1;

    public static void Register() => Array.ForEach(Types, SerializationMappings.RegisterProviderOnlyType);

    public override bool CanProvide(Type type) => Types.Contains(type);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = false;
        // The identifier alone decides, as no header was written. The disk is not asked, so an
        // asset that is not local is simply not found.
        return deserializationTree.GetAssetDatabase().GetLocalAsset(runtimeIdentifier);
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree) => false;
}

/// <summary>Pictures: the room's own, or what the asset database has kept.</summary>
public sealed class Texture2DProvider : InstanceProvider
{
    public override int Order => 10;

    public override bool CanProvide(Type type) => type == typeof(Texture2D);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = false;
        RuntimeAssetDatabase database = deserializationTree.GetAssetDatabase();
        // The local asset wins; the disk is asked only when there is none, and the result is null
        // when neither has the picture.
        return database.GetLocalAsset(runtimeIdentifier) ?? database.GetDiskAsset(runtimeIdentifier);
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree) => false;
}

/// <summary>Sounds, found like pictures.</summary>
public sealed class AudioClipProvider : InstanceProvider
{
    public override int Order => 10;

    public override bool CanProvide(Type type) => type == typeof(AudioClip);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = false;
        // SetupInstance puts this byte before every sound, so it has to be read before the lookup.
        // A zero means that there is no sound, and the database is not asked.
        if (deserializationTree.reader.ReadByte() == 0) return null;

        RuntimeAssetDatabase database = deserializationTree.GetAssetDatabase();
        return database.GetLocalAsset(runtimeIdentifier) ?? database.GetDiskAsset(runtimeIdentifier);
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        serializationTree.writer.WriteByte(1);
        return false;
    }
}

/// <summary>Shaders, known by their name.</summary>
public sealed class ShaderProvider : InstanceProvider
{
    public override int Order => 11;

    public override bool CanProvide(Type type) => type == typeof(Shader);

    public override Object? GetInstance(
        DeserializationTree deserializationTree, Type type, int runtimeIdentifier, DeserializeLoadFlags flags, out bool shouldDeserialize)
    {
        shouldDeserialize = false;
        // The identifier plays no part: the shader is found by the name in the header, and a
        // missing name is looked up as an empty one.
        return Shader.Find(deserializationTree.reader.ReadStringField() ?? "");
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        // The name is the whole record of a shader, so renaming a shader breaks the references
        // saved under its old name.
        serializationTree.writer.WriteString(obj.Name);
        return false;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = false;
        return $"\"{reader.ReadStringField()}\"";
    }
}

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
        // The constructor argument is evaluated before the initializer, so the shader's name is
        // read first and the material's own name second, as SetupInstance wrote them. No asset is
        // looked up, and the fields that follow fill the new material.
        return new Material(Shader.Find(reader.ReadStringField() ?? "")) { Name = reader.ReadStringField() ?? "" };
    }

    public override bool SetupInstance(Object obj, int objInstanceId, int runtimeIdentifier, SerializationTree serializationTree)
    {
        serializationTree.writer.WriteString(((Material)obj).Shader.Name);
        serializationTree.writer.WriteString(obj.Name);
        // True, because the material's fields follow the two names.
        return true;
    }

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = true;
        // The shader's name comes first in the stream but last in the text, so it is kept until
        // the material's name has been read.
        string? shader = reader.ReadStringField();
        return $"\"{reader.ReadStringField()}\" with \"{shader}\"";
    }
}
