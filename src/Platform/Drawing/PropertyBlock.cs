namespace Platform;

/// <summary>
/// Settings that a renderer uses in place of its material's. Fill one, hand it to any number of renderers, use it again.
/// </summary>
public sealed class PropertyBlock
{
    private readonly Dictionary<int, MaterialValue> _values = [];

    public bool IsEmpty => _values.Count == 0;

    public void Clear() => _values.Clear();

    public bool Has(int id) => _values.ContainsKey(id);

    public Color GetColor(int id) => Material.ToColor(GetVector(id));

    public Vector4 GetVector(int id) => _values.GetValueOrDefault(id).Numbers;

    public float GetNumber(int id) => GetVector(id).x;

    public Texture? GetTexture(int id) => _values.GetValueOrDefault(id).Texture.OrNull();

    public void SetColor(int id, Color value) => SetVector(id, new Vector4(value.r, value.g, value.b, value.a));

    public void SetVector(int id, Vector4 value) => _values[id] = MaterialValue.None with { Numbers = value };

    public void SetNumber(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public void SetTexture(int id, Texture? value) => _values[id] = MaterialValue.None with { Texture = value };

    internal void CopyFrom(PropertyBlock other)
    {
        _values.Clear();
        foreach (var (id, value) in other._values) _values.Add(id, value);
    }
}
