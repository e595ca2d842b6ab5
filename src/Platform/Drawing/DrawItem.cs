using System.Runtime.CompilerServices;
using SkiaSharp;
using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>A run of surfaces that one renderer draws from one page, or one piece of text.</summary>
internal struct DrawItem
{
    /// <summary>Null for text.</summary>
    public PicturePage? Page;
    public Blending Blending;

    /// <summary>Shown so small that the smaller versions of its page look better.</summary>
    public bool IsReduced;

    /// <summary>One above its place in the list of texts; 0 for surfaces.</summary>
    public int Text;
    public int Mask;

    /// <summary>Each four vertices are the corners of a surface with a right-angled part of the picture.</summary>
    public bool HasOnlyQuads;
    public int FirstVertex;
    public int VertexCount;
    public int FirstIndex;
    public int IndexCount;
    public float Left;
    public float Right;
    public float Bottom;
    public float Top;

    /// <summary>Null for text.</summary>
    public readonly SKPaint? Paint => Page?.Paint(Blending, IsReduced);

    public void Start()
    {
        Left = Bottom = float.MaxValue;
        Right = Top = float.MinValue;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Grow(Vector3 point)
    {
        Left = MathF.Min(Left, point.x);
        Right = MathF.Max(Right, point.x);
        Bottom = MathF.Min(Bottom, point.y);
        Top = MathF.Max(Top, point.y);
    }

    public void Grow(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Grow(a);
        Grow(b);
        Grow(c);
        Grow(d);
    }
}

internal readonly record struct DrawnText(TextLayout Layout, Matrix4x4 Place, uint Argb, Rect? Clip)
{
    /// <param name="canvas">Keeps another matrix and clip afterwards.</param>
    /// <param name="toCanvas">From the world to pixels.</param>
    /// <param name="letters">Its colour is changed.</param>
    public void Draw(SKCanvas canvas, in SKMatrix toCanvas, SKPaint letters)
    {
        canvas.SetMatrix(toCanvas);
        if (Clip is { } clip) canvas.ClipRect(new SKRect(clip.x, clip.y, clip.Max.x, clip.Max.y));
        Layout.Draw(canvas, Place, toCanvas, Argb, letters);
    }
}
