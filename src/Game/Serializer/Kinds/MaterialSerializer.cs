/*
 * Registers how a material is saved: its shader values, its keywords with their switches, and two
 * render settings. The shader's entry in RuntimeShaderUtilities decides which values are written
 * and in what order. The record carries its own copy of that list, so reading needs no entry and
 * follows what was saved. WriteValue and ReadValue are mirror images and must change together.
 */
namespace FastSerializer;

/// <summary>
/// Materials. What their shader can be set to stands in one record: a list of the properties, one of their kinds, and
/// then the bare values.
/// </summary>
internal static class MaterialSerializer
{
    /// <summary>
    /// Tags follow the order of the calls: Values 1, Keywords 2, KeywordsOn 3, RenderQueue 4,
    /// IsInstanced 5. Keywords must come before KeywordsOn, since SwitchKeywords looks up the names
    /// that the material has by then.
    /// </summary>
    public static void Register() => SavedKind.Register<Material>(static kind => kind
        .AddOwn("Values", SerializeValues, DeserializeValues)
        .Add(material => material.Keywords)
        .Add("KeywordsOn", static material => Array.ConvertAll(material.Keywords, keyword => material.IsKeywordOn(keyword) ? (byte)1 : (byte)0), SwitchKeywords)
        .Add(material => material.RenderQueue, material => material.IsInstanced));

    private static void SwitchKeywords(Material material, byte[]? switches)
    {
        // Switches belong to names by index, and the shorter list sets the end: with three
        // keywords and two switches the third keyword is left alone, and null switches nothing.
        string[] keywords = material.Keywords;
        for (int i = 0; i < Math.Min(keywords.Length, switches?.Length ?? 0); i++)
        {
            material.SetKeyword(keywords[i], switches![i] == 1);
        }
    }

    private static void SerializeValues(Material material, int hash, SerializationTree tree)
    {
        // A shader without an entry gets no record at all, so on reading the material keeps its
        // values.
        if (RuntimeShaderUtilities.GetData(material.Shader) is not { } shader) return;

        SerializationWriter writer = tree.writer;
        int start = writer.BeginObject();
        writer.WriteIntArray(shader.Propertys);
        writer.WriteByteArray(shader.PropertysTypes);
        for (int i = 0; i < shader.Propertys.Length; i++)
        {
            WriteValue(material, shader.Propertys[i], (ShaderPropertyKind)shader.PropertysTypes[i], tree);
        }

        writer.EndObject(hash, start);
    }

    /// <summary>
    /// A value has neither tag nor length, so each kind must write just what ReadValue takes for
    /// it. An unsupported kind writes nothing and reads nothing, which keeps the values after it in
    /// step.
    /// </summary>
    private static void WriteValue(Material material, int property, ShaderPropertyKind kind, SerializationTree tree)
    {
        SerializationWriter writer = tree.writer;
        switch (kind)
        {
            case ShaderPropertyKind.Color or ShaderPropertyKind.Vector:
                writer.WriteVector4(material.GetVector(property));
                break;
            case ShaderPropertyKind.Number or ShaderPropertyKind.Range:
                writer.WriteFloat(material.GetNumber(property));
                break;
            case ShaderPropertyKind.Texture:
                Texture? texture = material.GetTexture(property);
                writer.WriteInt(texture is null ? 0 : tree.GetAssetDatabase().IdentifierOf(texture));
                tree.AddObjectDependency(texture);
                writer.WriteVector2(material.GetTextureOffset(property));
                writer.WriteVector2(material.GetTextureScale(property));
                break;
            default:
                Log.Error($"Unsupported type: {property}", material);
                break;
        }
    }

    private static void DeserializeValues(Material material, DeserializationTree tree)
    {
        // One int stands ahead of the two lists; it is read only to get past it.
        tree.reader.ReadInt();
        int[] properties = tree.reader.ReadIntArrayField() ?? [];
        byte[] kinds = tree.reader.ReadByteArrayField() ?? [];
        for (int i = 0; i < Math.Min(properties.Length, kinds.Length); i++)
        {
            ReadValue(material, properties[i], (ShaderPropertyKind)kinds[i], tree);
        }
    }

    private static void ReadValue(Material material, int property, ShaderPropertyKind kind, DeserializationTree tree)
    {
        SerializationReader reader = tree.reader;
        switch (kind)
        {
            // A property that the shader has lost is read over: the material takes no value for it.
            case ShaderPropertyKind.Color or ShaderPropertyKind.Vector:
                material.SetVector(property, reader.ReadVector4());
                break;
            case ShaderPropertyKind.Number or ShaderPropertyKind.Range:
                material.SetNumber(property, reader.ReadFloat());
                break;
            case ShaderPropertyKind.Texture:
                int texture = reader.ReadInt();
                if (texture != 0) material.SetTexture(property, tree.GetObjectDependency(texture, DeserializeLoadFlags.DependencyLoad) as Texture);
                // Arguments are evaluated from left to right, so the offset is read before the
                // scale, as they were written. Both are there even when the texture number is 0.
                material.SetTexturePlace(property, reader.ReadVector2(), reader.ReadVector2());
                break;
            default:
                Log.Error($"Unsupported type: {kind}", material);
                break;
        }
    }
}
