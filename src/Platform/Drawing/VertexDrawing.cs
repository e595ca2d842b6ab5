using System.Runtime.InteropServices;
using SkiaSharp;

namespace Platform;

/// <summary>
/// Hands triangles straight to the drawing library. Its managed wrapper makes objects for every call and wants arrays of
/// the exact length; drawing goes on all the time and should leave the collector nothing to do.
/// </summary>
internal static unsafe partial class VertexDrawing
{
    private const string Library = "libSkiaSharp";
    private const int Triangles = 0;

    /// <param name="canvas">Where to.</param>
    /// <param name="vertices">Where they stand.</param>
    /// <param name="part">Which of them; its indices count from its first vertex.</param>
    /// <param name="paint">Page and blending.</param>
    public static void Draw(SKCanvas canvas, VertexList vertices, in DrawItem part, SKPaint paint)
    {
        if (part.IndexCount == 0) return;

        // Most things keep their own colours; drawn without a tint they take half the time in memory.
        var isPlain = !vertices.Colors.AsSpan(part.FirstVertex, part.VertexCount).ContainsAnyExcept(uint.MaxValue);

        fixed (SKPoint* points = &vertices.Points[part.FirstVertex])
        fixed (SKPoint* pixels = &vertices.Pixels[part.FirstVertex])
        fixed (uint* colors = &vertices.Colors[part.FirstVertex])
        fixed (ushort* indices = &vertices.Indices[part.FirstIndex])
        {
            var handle = MakeVertices(Triangles, part.VertexCount, points, pixels, isPlain ? null : colors, part.IndexCount, indices);
            DrawVertices(canvas.Handle, handle, SKBlendMode.Modulate, paint.Handle);
            ReleaseVertices(handle);
        }
    }

    [LibraryImport(Library, EntryPoint = "sk_vertices_make_copy")]
    private static partial nint MakeVertices(int mode, int vertexCount, SKPoint* points, SKPoint* pixels, uint* colors, int indexCount, ushort* indices);

    [LibraryImport(Library, EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, SKBlendMode blending, nint paint);

    [LibraryImport(Library, EntryPoint = "sk_vertices_unref")]
    private static partial void ReleaseVertices(nint vertices);
}
