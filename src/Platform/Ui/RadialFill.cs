using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Cuts a slice out of a picture, around its middle.</summary>
internal static class RadialFill
{
    /// <summary>Start, end and the four corners between them.</summary>
    private const int MostPoints = 6;

    public static void Draw(DrawBuffer buffer, in Matrix4x4 place, Rect area, Rect pixels, Color color, float amount, FillOrigin origin, bool clockwise)
    {
        if (amount <= 0) return;

        // In eighths of a turn from below, the way the hand goes: the corners are the odd ones.
        var way = clockwise ? -1 : 1;
        var start = (int)origin * 2;
        var length = amount * 8;

        Span<Vector3> points = stackalloc Vector3[MostPoints + 1];
        Span<Vector2> texels = stackalloc Vector2[MostPoints + 1];
        Span<Color> colors = stackalloc Color[MostPoints + 1];
        Span<int> triangles = stackalloc int[(MostPoints - 1) * 3];
        Add(new Vector2(0.5f, 0.5f), 0, place, points, texels);

        var count = 1;
        Add(OnEdge(start), count++, place, points, texels);
        for (var corner = 1; corner < length; corner += 2) Add(OnEdge(start + way * corner), count++, place, points, texels);
        Add(OnEdge(start + way * length), count++, place, points, texels);

        colors.Fill(color);
        for (var i = 0; i < count - 2; i++)
        {
            triangles[i * 3] = 0;
            triangles[i * 3 + 1] = i + 1;
            triangles[i * 3 + 2] = i + 2;
        }

        buffer.AddMesh(points[..count], texels[..count], colors[..count], triangles[..((count - 2) * 3)]);

        void Add(Vector2 part, int index, in Matrix4x4 place, Span<Vector3> points, Span<Vector2> texels)
        {
            points[index] = (Vector3)System.Numerics.Vector3.Transform(new(area.x + part.x * area.width, area.y + part.y * area.height, 0), place);
            texels[index] = new Vector2(pixels.x + part.x * pixels.width, pixels.y + part.y * pixels.height);
        }
    }

    /// <summary>The point of the picture's edge in a direction, as a fraction of its size.</summary>
    /// <param name="eighths">Of a turn, counter-clockwise from below.</param>
    private static Vector2 OnEdge(float eighths)
    {
        var (sin, cos) = MathF.SinCos(eighths * MathF.PI / 4);
        var reach = 0.5f / MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new Vector2(0.5f + sin * reach, 0.5f - cos * reach);
    }
}
