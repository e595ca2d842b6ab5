using SkiaSharp;

namespace Platform;

/// <summary>
/// Gathers what uses the same page, so that few large pieces go to the canvas instead of many small ones. A surface
/// joins an earlier piece when nothing drawn since then lies under it; a coarse grid over the view answers that.
/// </summary>
internal sealed class Batches
{
    private const int Columns = 48;
    private const int Rows = 27;

    /// <summary>How far back a surface looks for its page; beyond that a new piece is as cheap.</summary>
    private const int LongestLookBack = 48;

    private readonly GrowingList<Batch> _batches = new();
    private readonly GrowingList<int> _next = new();
    private readonly int[] _topmost = new int[Columns * Rows];

    public Span<Batch> All => _batches.Items;

    /// <summary>The item after this one in the same batch, or -1.</summary>
    public int Next(int item) => _next[item];

    public void Arrange(ReadOnlySpan<DrawItem> items, Rect area)
    {
        _batches.Clear();
        _next.Clear();
        Array.Fill(_topmost, -1);
        for (var i = 0; i < items.Length; i++)
        {
            _next.Add() = -1;
            if (items[i].Mask >= 0) Place(items[i], i, area);
        }
    }

    private void Place(in DrawItem item, int index, Rect area)
    {
        var left = Cell(item.Left - area.x, area.width, Columns);
        var right = Cell(item.Right - area.x, area.width, Columns);
        var bottom = Cell(item.Bottom - area.y, area.height, Rows);
        var top = Cell(item.Top - area.y, area.height, Rows);

        var covered = -1;
        for (var row = bottom; row <= top; row++)
        {
            foreach (var batch in _topmost.AsSpan(row * Columns + left, right - left + 1)) covered = Math.Max(covered, batch);
        }

        var chosen = Join(item, index, covered);
        for (var row = bottom; row <= top; row++)
        {
            foreach (ref var batch in _topmost.AsSpan(row * Columns + left, right - left + 1)) batch = Math.Max(batch, chosen);
        }
    }

    private int Join(in DrawItem item, int index, int covered)
    {
        var paint = item.Paint;
        var oldest = Math.Max(Math.Max(covered, 0), _batches.Count - LongestLookBack);
        for (var i = _batches.Count - 1; i >= oldest && paint is not null; i--)
        {
            ref var batch = ref _batches[i];
            if (batch.Paint != paint || batch.Mask != item.Mask || batch.VertexCount + item.VertexCount > ushort.MaxValue) continue;

            _next[batch.LastItem] = index;
            batch.LastItem = index;
            batch.VertexCount += item.VertexCount;
            return i;
        }

        _batches.Add() = new Batch
        {
            Paint = paint,
            Mask = item.Mask,
            FirstItem = index,
            LastItem = index,
            VertexCount = item.VertexCount,
        };
        return _batches.Count - 1;
    }

    private static int Cell(float offset, float length, int count) => (int)Math.Clamp(offset / length * count, 0, count - 1);
}

internal struct Batch
{
    public SKPaint? Paint;
    public int Mask;
    public int FirstItem;
    public int LastItem;
    public int VertexCount;
}
