namespace Framework.Extensions;

/// <summary>Fills an outline with triangles, for particles to be born on.</summary>
internal static class OutlineMesh
{
    public static Mesh Of(Vector2[] points) => Of(points, points, Triangulate(points));

    public static Mesh Of(IEnumerable<Vector2> points, IEnumerable<Vector2> textureCoordinates, IEnumerable<int> triangles) => new()
    {
        Vertices = [.. points.Select(static point => (Vector3)point)],
        TextureCoordinates = [.. textureCoordinates],
        Triangles = [.. triangles],
    };

    /// <summary>Cuts off one corner after the other that has nothing else in it. An outline that crosses itself is left unfinished.</summary>
    private static List<int> Triangulate(Vector2[] points)
    {
        var left = Enumerable.Range(0, points.Length).ToList();
        if (left.Sum(i => Turn(Vector2.Zero, points[i], points[(i + 1) % points.Length])) < 0) left.Reverse();

        List<int> triangles = [];
        for (int at = 0, tried = 0; left.Count >= 3 && tried < left.Count; at %= left.Count)
        {
            var (a, b, c) = (left[at], left[(at + 1) % left.Count], left[(at + 2) % left.Count]);
            if (IsEar(points[a], points[b], points[c], left.Select(i => points[i])))
            {
                triangles.AddRange(a, b, c);
                left.Remove(b);
                tried = 0;
            }
            else
            {
                at++;
                tried++;
            }
        }

        return triangles;
    }

    private static bool IsEar(Vector2 a, Vector2 b, Vector2 c, IEnumerable<Vector2> all) =>
        Turn(a, b, c) >= 0 && !all.Any(p => p != a && p != b && p != c && Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 && Turn(c, a, p) >= 0);

    /// <summary>Above 0 where the way through the three points bends to the left.</summary>
    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
