namespace Platform;

/// <summary>
/// Cuts a polygon of any number of paths into convex pieces. A point counts as inside when a line from it to the outside
/// meets an odd number of edges: paths inside paths are holes, and paths that cross themselves simply are what they look
/// like.
/// </summary>
internal static class PolygonSplitter
{
    /// <summary>Heights closer than this are one height: slivers between them would hold nothing up.</summary>
    private const double Grain = 1e-5;

    public static List<Vector2[]> Split(IReadOnlyList<Vector2[]> paths)
    {
        if (paths.Count == 1 && IsConvex(paths[0])) return [paths[0]];

        var edges = new List<Edge>();
        foreach (var path in paths)
        {
            for (var i = 0; i < path.Length; i++) AddEdge(edges, path[i], path[(i + 1) % path.Length]);
        }

        var pieces = new List<Vector2[]>();
        var open = new List<Slab>();
        var heights = Heights(edges);
        for (var i = 1; i < heights.Count; i++)
        {
            var slabs = Cut(edges, heights[i - 1], heights[i]);
            Join(open, slabs, pieces);
            open = slabs;
        }

        Join(open, [], pieces);
        return pieces;
    }

    private static bool IsConvex(Vector2[] path)
    {
        if (path.Length is < 3 or > Outline.MostCorners) return false;

        var turns = 0f;
        var side = 0;
        for (var i = 0; i < path.Length; i++)
        {
            var edge = path[(i + 1) % path.Length] - path[i];
            var next = path[(i + 2) % path.Length] - path[(i + 1) % path.Length];
            var cross = Vector2.Cross(edge, next);
            if (cross != 0 && side == 0) side = cross > 0 ? 1 : -1;
            if (cross * side < 0) return false;

            turns += MathF.Atan2(cross, Vector2.Dot(edge, next));
        }

        // A star turns the same way all along, but more than once around.
        return MathF.Abs(turns) < 7;
    }

    private static void AddEdge(List<Edge> edges, Vector2 a, Vector2 b)
    {
        if (!PhysicsWorld.CanHold(a) || !PhysicsWorld.CanHold(b) || Math.Abs(a.y - b.y) < Grain) return;

        edges.Add(a.y < b.y ? new Edge(a.x, a.y, b.x, b.y) : new Edge(b.x, b.y, a.x, a.y));
    }

    /// <summary>All heights at which something begins, ends or crosses.</summary>
    private static List<double> Heights(List<Edge> edges)
    {
        var all = new List<double>(edges.Count * 2);
        for (var i = 0; i < edges.Count; i++)
        {
            all.Add(edges[i].LowY);
            all.Add(edges[i].HighY);
            for (var j = 0; j < i; j++)
            {
                if (edges[i].CrossingWith(edges[j]) is { } height) all.Add(height);
            }
        }

        all.Sort();
        var heights = new List<double>(all.Count);
        foreach (var height in all)
        {
            if (heights.Count == 0 || height - heights[^1] > Grain) heights.Add(height);
        }

        return heights;
    }

    /// <summary>What is inside between two heights; no edges cross there, so every second gap between them is filled.</summary>
    private static List<Slab> Cut(List<Edge> edges, double low, double high)
    {
        var middle = (low + high) / 2;
        var crossed = edges.FindAll(edge => edge.LowY < middle && edge.HighY > middle);
        crossed.Sort((a, b) => a.XAt(middle).CompareTo(b.XAt(middle)));
        var slabs = new List<Slab>(crossed.Count / 2);
        for (var i = 1; i < crossed.Count; i += 2)
        {
            Edge left = crossed[i - 1], right = crossed[i];
            slabs.Add(new Slab(
                [Point(left, low), Point(left, high)],
                [Point(right, low), Point(right, high)]));
        }

        return slabs;
    }

    private static Vector2 Point(Edge edge, double height) => new((float)edge.XAt(height), (float)height);

    /// <summary>Lets the new slabs grow out of those below while that stays convex; what cannot grow on is finished.</summary>
    private static void Join(List<Slab> below, List<Slab> above, List<Vector2[]> pieces)
    {
        foreach (var slab in below)
        {
            var at = above.FindIndex(slab.CanGrowInto);
            if (at >= 0) above[at] = slab.Grow(above[at]);
            else pieces.Add([.. slab.Right, .. slab.Left.Reverse()]);
        }
    }

    private sealed record Slab(Vector2[] Left, Vector2[] Right)
    {
        public bool CanGrowInto(Slab next) =>
            IsClose(Left[^1], next.Left[0]) && IsClose(Right[^1], next.Right[0]) &&
            Bend(Left, next.Left) <= 1e-6f && Bend(Right, next.Right) >= -1e-6f &&
            Extended(Left, next.Left).Length + Extended(Right, next.Right).Length <= Outline.MostCorners;

        public Slab Grow(Slab next) => new(Extended(Left, next.Left), Extended(Right, next.Right));

        private static bool IsClose(Vector2 a, Vector2 b) => (a - b).LengthSquared < 1e-8f;

        private static float Bend(Vector2[] side, Vector2[] next) =>
            Vector2.Cross((side[^1] - side[^2]).Normalized, (next[1] - next[0]).Normalized);

        private static Vector2[] Extended(Vector2[] side, Vector2[] next) =>
            MathF.Abs(Bend(side, next)) <= 1e-6f ? [.. side[..^1], next[1]] : [.. side, next[1]];
    }

    private readonly record struct Edge(double LowX, double LowY, double HighX, double HighY)
    {
        public double XAt(double height) => LowX + (HighX - LowX) * (Math.Clamp(height, LowY, HighY) - LowY) / (HighY - LowY);

        public double? CrossingWith(in Edge other)
        {
            double ax = HighX - LowX, ay = HighY - LowY, bx = other.HighX - other.LowX, by = other.HighY - other.LowY;
            var cross = ax * by - ay * bx;
            if (cross == 0) return null;

            double dx = other.LowX - LowX, dy = other.LowY - LowY;
            double onThis = (dx * by - dy * bx) / cross, onOther = (dx * ay - dy * ax) / cross;
            return onThis is > 0 and < 1 && onOther is > 0 and < 1 ? LowY + ay * onThis : null;
        }
    }
}
