using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Platform;

/// <summary>A triangle, a parallelogram or a text as it lies on a frame in memory, in pixels from the upper left.</summary>
internal struct FrameShape
{
    /// <summary>The pixels it may touch; never empty, and inside the frame.</summary>
    public SKRectI Box;

    /// <summary>Stands for its look.</summary>
    public ulong Mark;

    /// <summary>Its corners in turn; a triangle has its last one twice.</summary>
    public Vector128<float> X;
    public Vector128<float> Y;

    /// <summary>None for plain colour.</summary>
    public Texels Picture;
    public Slope U;
    public Slope V;
    public TextureWrap WrapU;
    public TextureWrap WrapV;

    /// <summary>The colour at the first corner and how it changes: blue, green, red and alpha, each up to 255.</summary>
    public Vector128<float> Color;
    public Vector128<float> ColorRight;
    public Vector128<float> ColorDown;
    public Blending Blending;

    /// <summary>Takes the place of whatever was in its box, also where it is clear: a camera's background.</summary>
    public bool Replaces;

    /// <summary>One above its place in the list of texts; 0 for surfaces.</summary>
    public int Text;

    /// <summary>The shapes that it is cut by.</summary>
    public int FirstMask;
    public int MaskCount;
    public bool KeepsInside;

    /// <summary>For the shape of a mask: how much each alpha of its picture counts.</summary>
    public byte[]? Cutoff;

    public readonly bool IsMask => Cutoff is not null;
}

/// <summary>A value that changes evenly over a shape: at its first corner, and with each pixel to the right and down.</summary>
internal readonly record struct Slope(float Start, float Right, float Down)
{
    public static Slope operator *(Slope slope, float factor) => new(slope.Start * factor, slope.Right * factor, slope.Down * factor);
}
