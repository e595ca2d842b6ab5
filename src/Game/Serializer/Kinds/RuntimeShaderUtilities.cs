namespace FastSerializer;

/// <summary>Which properties the shaders have. The build step writes the table; materials are saved by it.</summary>
[NotSaved]
public class RuntimeShaderUtilities : DataAsset
{
    private static StrippedDictionary<string, ShaderData> s_shaderDataRemap = new();

    public ShaderData[] ShaderDatas = [];

    /// <summary>Reads the table of the built world; to be called before the first scene loads.</summary>
    public static void Setup()
    {
        var remap = new StrippedDictionary<string, ShaderData>();
        Resources resources = Stage.Current.Resources;
        const string name = nameof(RuntimeShaderUtilities);
        RuntimeShaderUtilities? table = resources.Has<RuntimeShaderUtilities>(name) ? resources.Get<RuntimeShaderUtilities>(name) : null;
        if (table is null) Log.Error("There is no RuntimeShaderUtilities in resources!");

        foreach (ShaderData shader in table?.ShaderDatas ?? [])
        {
            if (string.IsNullOrEmpty(shader.ShaderName)) continue;

            if (remap.ContainsKey(shader.ShaderName)) Log.Warning($"The shader {shader.ShaderName} stands twice in the table.");
            else remap.Add(shader.ShaderName, shader);
        }

        s_shaderDataRemap = remap;
    }

    /// <summary>The shader's entry, or null.</summary>
    public static ShaderData? GetData(Shader shader) => s_shaderDataRemap[shader.Name];

    [Serializable]
    [NotSaved]
    public class ShaderData
    {
        public string ShaderName = "";

        /// <summary>The numbers by which materials know them.</summary>
        public int[] Propertys = [];

        /// <summary>A <see cref="ShaderPropertyKind"/> for each.</summary>
        public byte[] PropertysTypes = [];
    }
}
