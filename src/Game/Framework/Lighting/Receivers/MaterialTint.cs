namespace Framework.Core.FlatLight;

/// <summary>The colour of a material that all it draws is multiplied by, and how one renderer gets another.</summary>
internal static class MaterialTint
{
    private static readonly string[] colorTypes = ["_Color", "_Tint", "_TintColor"];

    [ThreadStatic]
    private static PropertyBlock? t_block;

    /// <summary>The name of that colour; null for a material without one.</summary>
    public static string? Of(Material material) => Array.FindLast(colorTypes, material.Has);

    public static Color Read(Renderer renderer, string property) => renderer.Material?.GetColor(Shader.PropertyId(property)) ?? Color.White;

    public static void Show(Renderer? renderer, string property, Color color)
    {
        if (renderer == null) return;

        var block = t_block ??= new PropertyBlock();
        renderer.GetOverrides(block);
        block.SetColor(Shader.PropertyId(property), color);
        renderer.SetOverrides(block);
    }
}
