namespace Platform;

/// <summary>Which layers collide with which; all do until told otherwise.</summary>
public sealed class LayerMatrix
{
    private readonly int[] _masks = new int[32];

    internal LayerMatrix() => Array.Fill(_masks, ~0);

    public bool this[int a, int b]
    {
        get => (_masks[a & 31] & 1 << b) != 0;
        set
        {
            Set(a, b, value);
            Set(b, a, value);
        }
    }

    /// <summary>All layers that a layer collides with.</summary>
    public LayerMask MaskOf(int layer) => _masks[layer & 31];

    private void Set(int of, int other, bool collide) =>
        _masks[of & 31] = collide ? _masks[of & 31] | 1 << other : _masks[of & 31] & ~(1 << other);
}
