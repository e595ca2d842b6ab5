namespace Platform;

/// <summary>How far apart two shapes are: below 0 they overlap by so much. The normal leads from the first to the second.</summary>
public readonly record struct Gap(float Distance, Vector2 PointA, Vector2 PointB, Vector2 Normal)
{
    public static Gap Endless => new(float.PositiveInfinity, Vector2.Zero, Vector2.Zero, Vector2.Up);
}

/// <summary>
/// One convex piece. Two of them are compared through the shape of all differences between their points: they overlap
/// where it covers the origin, and one meets the other on its way where a ray from the origin meets it. Both answers are
/// exact and need no repeated guessing.
/// </summary>
internal readonly ref struct Convex(ReadOnlySpan<Vector2> corners, float radius)
{
    private readonly ReadOnlySpan<Vector2> _corners = corners;
    private readonly float _radius = radius;

    public ReadOnlySpan<Vector2> Corners => _corners;

    public float Radius => _radius;

    public static Gap GapBetween(in Convex a, in Convex b)
    {
        Span<Node> ring = stackalloc Node[Outline.MostCorners * 2 + 1];
        ring = ring[..Subtract(a, b, ring)];
        return GapOf(ring, a, b);
    }

    /// <summary>How far <paramref name="a"/> can go until it meets <paramref name="b"/>; infinity when it never does.</summary>
    public static float WayUntil(in Convex a, in Convex b, Vector2 direction, out Gap gap)
    {
        Span<Node> ring = stackalloc Node[Outline.MostCorners * 2 + 1];
        ring = ring[..Subtract(a, b, ring)];
        gap = GapOf(ring, a, b);
        if (gap.Distance <= 0) return 0;

        // The way can be thousands of units long, so single precision would miss by the height of an item.
        double dx = direction.x, dy = direction.y, radius = a._radius + b._radius;
        var nearest = double.PositiveInfinity;
        var share = 0.0;
        var from = 0;
        Vector2 normal = default;
        for (var i = 0; i < ring.Length; i++)
        {
            var next = ring[i + 1 == ring.Length ? 0 : i + 1];
            double vx = ring[i].X, vy = ring[i].Y, ex = next.X - vx, ey = next.Y - vy;
            var length = Math.Sqrt(ex * ex + ey * ey);
            if (length > 0)
            {
                double nx = ey / length, ny = -ex / length;
                var approach = nx * dx + ny * dy;
                var way = -(radius + nx * vx + ny * vy) / approach;
                if (approach > 1e-9 && way >= 0 && way < nearest)
                {
                    double px = -way * dx - nx * radius - vx, py = -way * dy - ny * radius - vy;
                    var along = (px * ex + py * ey) / (length * length);
                    if (along is >= 0 and <= 1) (nearest, share, from, normal) = (way, along, i, new Vector2((float)nx, (float)ny));
                }
            }

            if (radius <= 0) continue;

            var ahead = dx * vx + dy * vy;
            var root = ahead * ahead - (vx * vx + vy * vy - radius * radius);
            if (root < 0) continue;

            var reach = -ahead - Math.Sqrt(root);
            if (reach < 0 || reach >= nearest) continue;

            var corner = new Vector2((float)((-reach * dx - vx) / radius), (float)((-reach * dy - vy) / radius));
            (nearest, share, from, normal) = (reach, 0, i, corner);
        }

        if (double.IsPositiveInfinity(nearest)) return float.PositiveInfinity;

        var (onA, onB) = PointsAt(ring, from, (float)share, a, b);
        gap = new Gap(0, onA + direction * (float)nearest + normal * a._radius, onB - normal * b._radius, normal);
        return (float)nearest;
    }

    private static Gap GapOf(ReadOnlySpan<Node> ring, in Convex a, in Convex b)
    {
        var from = 0;
        var share = 0f;
        var isInside = ring.Length > 2;
        var best = float.PositiveInfinity;
        var depth = float.NegativeInfinity;
        Vector2 normal = default;
        for (var i = 0; i < ring.Length; i++)
        {
            var v = ring[i].At;
            var edge = ring[i + 1 == ring.Length ? 0 : i + 1].At - v;
            var squared = edge.LengthSquared;
            if (isInside && squared > 0)
            {
                var outward = new Vector2(edge.y, -edge.x) / MathF.Sqrt(squared);
                var beyond = -Vector2.Dot(outward, v);
                if (beyond > 0) isInside = false;
                else if (beyond > depth)
                {
                    (depth, normal) = (beyond, outward);
                    from = i;
                    share = Math.Clamp(-Vector2.Dot(v, edge) / squared, 0, 1);
                }
            }
        }

        if (!isInside)
        {
            for (var i = 0; i < ring.Length; i++)
            {
                var v = ring[i].At;
                var edge = ring[i + 1 == ring.Length ? 0 : i + 1].At - v;
                var squared = edge.LengthSquared;
                var along = squared > 0 ? Math.Clamp(-Vector2.Dot(v, edge) / squared, 0, 1) : 0;
                var distance = (v + edge * along).LengthSquared;
                if (distance >= best) continue;

                (best, from, share) = (distance, i, along);
                normal = distance > 1e-12f ? -(v + edge * along) / MathF.Sqrt(distance) : new Vector2(edge.y, -edge.x).Normalized;
            }

            depth = MathF.Sqrt(best);
            // Two points in one place have no direction between them; any will do.
            if (normal == Vector2.Zero) normal = Vector2.Up;
        }

        var (onA, onB) = PointsAt(ring, from, share, a, b);
        return new Gap(depth - a._radius - b._radius, onA + normal * a._radius, onB - normal * b._radius, normal);
    }

    private static (Vector2 OnA, Vector2 OnB) PointsAt(ReadOnlySpan<Node> ring, int from, float share, in Convex a, in Convex b)
    {
        var start = ring[from];
        var end = ring[from + 1 == ring.Length ? 0 : from + 1];
        var onA = a._corners[start.A] + (a._corners[end.A] - a._corners[start.A]) * share;
        var onB = b._corners[start.B] + (b._corners[end.B] - b._corners[start.B]) * share;
        return (onA, onB);
    }

    /// <summary>Fills in the ring around all differences a - b and returns its number of corners.</summary>
    private static int Subtract(in Convex a, in Convex b, Span<Node> ring)
    {
        // Both rings are walked from their lowest corner, always along the edge that turns less; b runs upside down.
        int countA = a._corners.Length, countB = b._corners.Length;
        int i = Lowest(a._corners, 1), j = Lowest(b._corners, -1);
        var leftA = countA == 1 ? 0 : countA;
        var leftB = countB == 1 ? 0 : countB;
        ring[0] = new Node(a._corners[i] - b._corners[j], i, j);
        var count = 1;
        while (leftA > 0 || leftB > 0)
        {
            int nextA = i + 1 == countA ? 0 : i + 1, nextB = j + 1 == countB ? 0 : j + 1;
            var turn = leftA == 0 ? -1 : leftB == 0 ? 1 : Turn(a._corners[nextA] - a._corners[i], b._corners[j] - b._corners[nextB]);
            if (turn >= 0)
            {
                i = nextA;
                leftA--;
            }

            if (turn <= 0)
            {
                j = nextB;
                leftB--;
            }

            ring[count++] = new Node(a._corners[i] - b._corners[j], i, j);
        }

        // The walk ends where it began.
        return count == 1 ? 1 : count - 1;
    }

    private static int Lowest(ReadOnlySpan<Vector2> corners, int up)
    {
        var lowest = 0;
        for (var i = 1; i < corners.Length; i++)
        {
            var difference = (corners[i] - corners[lowest]) * up;
            if (difference.y < 0 || difference.y == 0 && difference.x < 0) lowest = i;
        }

        return lowest;
    }

    /// <summary>Above 0 when the first edge comes before the second on a way round to the left that starts to the right.</summary>
    private static int Turn(Vector2 first, Vector2 second)
    {
        var isFirstDown = first.y < 0 || first.y == 0 && first.x < 0;
        var isSecondDown = second.y < 0 || second.y == 0 && second.x < 0;
        if (isFirstDown != isSecondDown) return isFirstDown ? -1 : 1;

        return Vector2.Cross(first, second) switch { > 0 => 1, < 0 => -1, _ => 0 };
    }

    private readonly record struct Node(Vector2 At, int A, int B)
    {
        public double X => At.x;

        public double Y => At.y;
    }
}
