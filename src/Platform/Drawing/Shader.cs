namespace Platform;

/// <summary>
/// A way of putting surfaces on the screen, known by its name, with the settings that materials can give it. Names of
/// shaders and of their properties stand in saves and never change.
/// </summary>
public sealed class Shader : Object
{
    private static readonly ShaderProperty s_picture = new("_MainTex", ShaderPropertyKind.Texture, default);

    private static readonly Shader[] s_all =
    [
        new("Sprites/Default", Blending.Normal, s_picture, Tint("_Color")),
        new("Particles/Default", Blending.Normal, s_picture, Tint("_TintColor")),
        new("Particles/Additive", Blending.Additive, s_picture, Tint("_TintColor")),
    ];

    private readonly ShaderProperty[] _properties;

    private Shader(string name, Blending blending, params ShaderProperty[] properties)
    {
        Name = name;
        Blending = blending;
        _properties = properties;
    }

    /// <summary>The plain one: picture times colour.</summary>
    public static Shader Default => s_all[0];

    public static IReadOnlyList<Shader> All => s_all;

    public Blending Blending { get; }

    public IReadOnlyList<ShaderProperty> Properties => _properties;

    /// <summary>The shader of that name, or null.</summary>
    public static Shader? Find(string name) => Array.Find(s_all, shader => shader.Name == name);

    /// <summary>The number by which materials and saves know a property.</summary>
    public static int PropertyId(string name) => NameHash.Of32(name);

    private static ShaderProperty Tint(string name) => new(name, ShaderPropertyKind.Color, new Vector4(1, 1, 1, 1));
}

/// <summary>A setting that a shader takes, and what it is as long as a material does not say otherwise.</summary>
public sealed record ShaderProperty(string Name, ShaderPropertyKind Kind, Vector4 Standard)
{
    public int Id { get; } = Shader.PropertyId(Name);
}

public enum ShaderPropertyKind : byte
{
    Color = 0,
    Vector = 1,
    Number = 2,
    Range = 3,
    Texture = 4,
}
