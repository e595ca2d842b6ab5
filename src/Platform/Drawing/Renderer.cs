namespace Platform;

/// <summary>
/// A component that shows something. What is drawn over what is settled by layer, then by order, then by the distance
/// from the camera; among equals by the place in the tree, later siblings in front.
/// </summary>
public abstract partial class Renderer : Behaviour
{
    private static readonly int s_picture = Shader.PropertyId("_MainTex");

    private Material?[] _materials = [];
    private PropertyBlock? _overrides;
    private int _ownMaterial;

    /// <summary>How its surface is drawn; without one it is drawn plainly.</summary>
    public Material? Material
    {
        get => _materials.Length > 0 ? _materials[0].OrNull() : null;
        set
        {
            if (_materials.Length > 0) _materials[0] = value;
            else if (value is not null) _materials = [value];
        }
    }

    /// <summary>For renderers of several surfaces.</summary>
    public Material?[] Materials
    {
        get => [.. _materials];
        set => _materials = value is null ? [] : [.. value];
    }

    public int SortingLayer { get; set; }

    public string SortingLayerName
    {
        get => Platform.SortingLayer.NameOf(SortingLayer);
        set => SortingLayer = Platform.SortingLayer.Find(value);
    }

    /// <summary>Higher is further in front, within the layer; any whole number.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Whether sprite masks cut it.</summary>
    public MaskInteraction MaskInteraction { get; set; }

    /// <summary>
    /// The light that falls on a sprite or a screen control: its own colour is multiplied by this when it is drawn, though by
    /// no more than 1. Neither copies nor saves take it along.
    /// </summary>
    [Derived]
    public Color Light
    {
        get;
        set
        {
            field = value;
            ShownLight = new Color(MathF.Min(value.r, 1), MathF.Min(value.g, 1), MathF.Min(value.b, 1), MathF.Min(value.a, 1));
        }
    } = Color.White;

    /// <summary>Lamps that overlap add up to more than daylight, which would turn brown skin orange: each channel stops at 1.</summary>
    private protected Color ShownLight { get; private set; } = Color.White;

    /// <summary>Encloses all it draws; of no size, at its own place, when there is nothing to draw.</summary>
    public abstract Bounds WorldBounds { get; }

    /// <summary>A material of its own in place of the shared one, made on the first call.</summary>
    public Material TakeOwnMaterial()
    {
        if (Material is { } own && own.InstanceId == _ownMaterial) return own;

        var copy = Material is { } shared ? new Material(shared) : new Material(Shader.Default);
        _ownMaterial = copy.InstanceId;
        Material = copy;
        return copy;
    }

    /// <summary>Whether it covers another one where both show.</summary>
    public bool IsDrawnOver(Renderer other) => DrawOrder.IsOver(this, other);

    /// <summary>Fills the block with what this renderer overrides.</summary>
    public void GetOverrides(PropertyBlock block)
    {
        if (_overrides is null) block.Clear();
        else block.CopyFrom(_overrides);
    }

    /// <summary>Overrides settings of the material for this renderer alone; null or an empty block ends that.</summary>
    public void SetOverrides(PropertyBlock? block)
    {
        if (block is null || block.IsEmpty)
        {
            _overrides = null;
            return;
        }

        (_overrides ??= new PropertyBlock()).CopyFrom(block);
    }

    internal override void WhenCopied(Component original)
    {
        base.WhenCopied(original);
        SetOverrides(((Renderer)original)._overrides);
    }

    /// <summary>Hands over all it shows. Called for every camera that sees <see cref="WorldBounds"/>.</summary>
    protected internal abstract void Draw(DrawBuffer buffer);

    /// <summary>The colour that material and overrides multiply everything by.</summary>
    internal Color TintOf(Material? material)
    {
        if (material is null || material.TintId is not { } id) return Color.White;
        return _overrides?.Has(id) == true ? _overrides.GetColor(id) : material.GetColor(id);
    }

    /// <summary>The picture that overrides or material give to surfaces without one.</summary>
    internal Texture? PictureOf(Material? material) => _overrides?.GetTexture(s_picture) ?? material?.MainTexture;
}

public enum MaskInteraction
{
    None = 0,
    Inside = 1,
    Outside = 2,
}
