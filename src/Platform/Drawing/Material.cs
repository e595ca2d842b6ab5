namespace Platform;

/// <summary>A shader with its settings. Many renderers may share one; each can override settings for itself.</summary>
public sealed class Material : Object
{
    // The last one that a shader has is its colour, as lighting expects too.
    private static readonly int[] s_tints = [Shader.PropertyId("_TintColor"), Shader.PropertyId("_Tint"), Shader.PropertyId("_Color")];
    private static readonly int s_picture = Shader.PropertyId("_MainTex");

    private readonly Dictionary<int, MaterialValue> _values = [];
    private readonly HashSet<string> _keywordsOn = [];
    private string[] _keywords = [];
    private Shader _shader;

    /// <param name="shader">The plain one when null, as after a look-up by a name that nobody knows.</param>
    public Material(Shader? shader)
    {
        _shader = shader ?? Shader.Default;
        Name = _shader.Name;
        AddStandards();
    }

    /// <summary>A copy that can be changed on its own.</summary>
    public Material(Material original)
    {
        _shader = original._shader;
        Name = original.Name;
        foreach (var (id, value) in original._values) _values.Add(id, value);
        Keywords = original._keywords;
        _keywordsOn.UnionWith(original._keywordsOn);
        RenderQueue = original.RenderQueue;
        IsInstanced = original.IsInstanced;
    }

    /// <summary>Settings that the new shader knows as well are kept.</summary>
    public Shader Shader
    {
        get => _shader;
        set
        {
            if (ReferenceEquals(_shader, value)) return;

            _shader = value;
            foreach (var id in _values.Keys.Where(id => !_shader.Properties.Any(property => property.Id == id)).ToArray()) _values.Remove(id);
            AddStandards();
        }
    }

    /// <summary>The colour that everything drawn with the material is multiplied by.</summary>
    public Color Color
    {
        get => TintId is { } id ? GetColor(id) : Color.White;
        set
        {
            if (TintId is { } id) SetColor(id, value);
        }
    }

    /// <summary>The picture for surfaces that bring none of their own.</summary>
    public Texture? MainTexture
    {
        get => GetTexture(s_picture);
        set => SetTexture(s_picture, value);
    }

    /// <summary>Switches of the shader, as stored; see <see cref="SetKeyword"/>.</summary>
    public string[] Keywords
    {
        get => _keywords;
        set
        {
            _keywords = value ?? [];
            _keywordsOn.IntersectWith(_keywords);
        }
    }

    /// <summary>Stored; the order of drawing follows from layers alone.</summary>
    public int RenderQueue { get; set; } = 3000;

    /// <summary>Stored; equal surfaces are always drawn together.</summary>
    public bool IsInstanced { get; set; }

    public int PassCount => 1;

    /// <summary>The property among the shader's colours that tints all it draws.</summary>
    internal int? TintId
    {
        get
        {
            foreach (var id in s_tints)
            {
                if (_values.ContainsKey(id)) return id;
            }

            return null;
        }
    }

    public bool Has(int id) => _values.ContainsKey(id);

    public bool Has(string name) => Has(Shader.PropertyId(name));

    public Color GetColor(int id) => ToColor(Get(id).Numbers);

    public Vector4 GetVector(int id) => Get(id).Numbers;

    public float GetNumber(int id) => Get(id).Numbers.x;

    public Texture? GetTexture(int id) => Get(id).Texture.OrNull();

    /// <summary>Stored with the texture, as is its scale; pictures always lie where their surface wants them.</summary>
    public Vector2 GetTextureOffset(int id) => Get(id).Offset;

    public Vector2 GetTextureScale(int id) => Get(id).Scale;

    // A setting that the shader does not know is left out: nothing would ever read it.
    public void SetColor(int id, Color value) => SetVector(id, new Vector4(value.r, value.g, value.b, value.a));

    public void SetVector(int id, Vector4 value)
    {
        if (_values.TryGetValue(id, out var old)) _values[id] = old with { Numbers = value };
    }

    public void SetNumber(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public void SetTexture(int id, Texture? value)
    {
        if (_values.TryGetValue(id, out var old)) _values[id] = old with { Texture = value };
    }

    public void SetTexturePlace(int id, Vector2 offset, Vector2 scale)
    {
        if (_values.TryGetValue(id, out var old)) _values[id] = old with { Offset = offset, Scale = scale };
    }

    public bool IsKeywordOn(string keyword) => _keywordsOn.Contains(keyword);

    public void SetKeyword(string keyword, bool on)
    {
        if (!on)
        {
            _keywordsOn.Remove(keyword);
            return;
        }

        if (!_keywords.Contains(keyword)) _keywords = [.. _keywords, keyword];
        _keywordsOn.Add(keyword);
    }

    internal static Color ToColor(Vector4 numbers) => new(numbers.x, numbers.y, numbers.z, numbers.w);

    private MaterialValue Get(int id) => _values.GetValueOrDefault(id, MaterialValue.None);

    private void AddStandards()
    {
        foreach (var property in _shader.Properties) _values.TryAdd(property.Id, MaterialValue.None with { Numbers = property.Standard });
    }
}

/// <summary>One setting of a material: numbers or a texture with its place.</summary>
internal readonly record struct MaterialValue(Vector4 Numbers, Texture? Texture, Vector2 Offset, Vector2 Scale)
{
    public static MaterialValue None { get; } = new(default, null, default, Vector2.One);
}
