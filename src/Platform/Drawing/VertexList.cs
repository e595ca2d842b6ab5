using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Platform;

/// <summary>Corners and triangles in the layout that the drawing library takes; the arrays stay and only grow.</summary>
internal sealed class VertexList(int capacity = 1024)
{
    public SKPoint[] Points = new SKPoint[capacity];
    public SKPoint[] Pixels = new SKPoint[capacity];
    public uint[] Colors = new uint[capacity];
    public ushort[] Indices = new ushort[capacity * 2];

    private int _nextIndex;

    public int Count { get; private set; }

    public int IndexCount { get; private set; }

    public void Clear() => Count = IndexCount = _nextIndex = 0;

    /// <summary>Makes room and returns the number of the first new vertex.</summary>
    public int Reserve(int vertices, int indices)
    {
        var first = Count;
        Count += vertices;
        IndexCount += indices;
        if (Count > Points.Length)
        {
            var size = Math.Max(Count, Points.Length * 2);
            Array.Resize(ref Points, size);
            Array.Resize(ref Pixels, size);
            Array.Resize(ref Colors, size);
        }

        if (IndexCount > Indices.Length) Array.Resize(ref Indices, Math.Max(IndexCount, Indices.Length * 2));
        return first;
    }

    /// <summary>Copies a part of another list to the end of this one.</summary>
    public void Append(VertexList from, in DrawItem part)
    {
        var first = Reserve(part.VertexCount, part.IndexCount);
        from.Points.AsSpan(part.FirstVertex, part.VertexCount).CopyTo(Points.AsSpan(first));
        from.Pixels.AsSpan(part.FirstVertex, part.VertexCount).CopyTo(Pixels.AsSpan(first));
        from.Colors.AsSpan(part.FirstVertex, part.VertexCount).CopyTo(Colors.AsSpan(first));

        var indices = from.Indices.AsSpan(part.FirstIndex, part.IndexCount);
        var moved = Indices.AsSpan(_nextIndex, indices.Length);
        for (var i = 0; i < indices.Length; i++) moved[i] = (ushort)(indices[i] + first);
        _nextIndex += indices.Length;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Set(int index, Vector3 point, float x, float y, uint argb)
    {
        Points[index] = new SKPoint(point.x, point.y);
        Pixels[index] = new SKPoint(x, y);
        Colors[index] = argb;
    }

    /// <summary>Fills the room that was reserved, three numbers at a time.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void AddTriangle(ushort a, ushort b, ushort c)
    {
        var at = _nextIndex;
        Indices[at + 2] = c;
        Indices[at + 1] = b;
        Indices[at] = a;
        _nextIndex = at + 3;
    }
}
