using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Platform;

/// <summary>
/// All colliders in the order of their making, with the boxes around those that queries can find. A search looks at every
/// box, eight at a time: for the thousand colliders of a full room that is quicker than any tree, moving one costs
/// nothing, and what is found comes in a stable order.
/// </summary>
internal sealed class ColliderList
{
    private Collider2D?[] _items = new Collider2D?[64];
    private float[] _minX = new float[64];
    private float[] _minY = new float[64];
    private float[] _maxX = new float[64];
    private float[] _maxY = new float[64];
    private int _gaps;

    public ReadOnlySpan<Collider2D?> Items => _items.AsSpan(0, Count);

    private int Count { get; set; }

    public void Add(Collider2D collider)
    {
        if (Count == _items.Length) MakeRoom();

        collider.Slot = Count;
        _items[Count] = collider;
        SetArea(Count, Area.Empty);
        Count++;
    }

    public void Remove(Collider2D collider)
    {
        if (collider.Slot < 0) return;

        _items[collider.Slot] = null;
        SetArea(collider.Slot, Area.Empty);
        collider.Slot = -1;
        _gaps++;
    }

    public void SetArea(int slot, in Area area)
    {
        _minX[slot] = area.MinX;
        _minY[slot] = area.MinY;
        _maxX[slot] = area.MaxX;
        _maxY[slot] = area.MaxY;
    }

    /// <summary>Adds all whose boxes overlap the area.</summary>
    public void Find(in Area area, List<Collider2D> found)
    {
        var width = Vector256<float>.Count;
        var minX = Vector256.Create(area.MinX);
        var minY = Vector256.Create(area.MinY);
        var maxX = Vector256.Create(area.MaxX);
        var maxY = Vector256.Create(area.MaxY);

        // The arrays are a multiple of the width long, and unused places hold empty boxes.
        for (var i = 0; i < Count; i += width)
        {
            var overlaps =
                Vector256.LessThanOrEqual(Load(_minX, i), maxX) & Vector256.GreaterThanOrEqual(Load(_maxX, i), minX) &
                Vector256.LessThanOrEqual(Load(_minY, i), maxY) & Vector256.GreaterThanOrEqual(Load(_maxY, i), minY);
            for (var bits = overlaps.ExtractMostSignificantBits(); bits != 0; bits &= bits - 1)
            {
                if (_items[i + System.Numerics.BitOperations.TrailingZeroCount(bits)] is { } collider) found.Add(collider);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<float> Load(float[] values, int at) => Vector256.LoadUnsafe(ref values[at]);

    private void MakeRoom()
    {
        if (_gaps > Count / 4)
        {
            CloseGaps();
            return;
        }

        var size = _items.Length * 2;
        Array.Resize(ref _items, size);
        Array.Resize(ref _minX, size);
        Array.Resize(ref _minY, size);
        Array.Resize(ref _maxX, size);
        Array.Resize(ref _maxY, size);
    }

    private void CloseGaps()
    {
        var to = 0;
        for (var from = 0; from < Count; from++)
        {
            if (_items[from] is not { } collider) continue;

            SetArea(to, new Area(_minX[from], _minY[from], _maxX[from], _maxY[from]));
            collider.Slot = to;
            _items[to++] = collider;
        }

        for (var i = to; i < Count; i++)
        {
            _items[i] = null;
            SetArea(i, Area.Empty);
        }

        Count = to;
        _gaps = 0;
    }
}
