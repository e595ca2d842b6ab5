namespace Platform;

/// <summary>A corner of a surface that may be cut.</summary>
internal readonly record struct CutVertex(Vector3 Point, Vector2 Pixel, uint Argb)
{
    /// <summary>Keeps the part of a convex shape that reaches at least so far in a direction; returns the number of corners.</summary>
    public static int Cut(ReadOnlySpan<CutVertex> corners, Span<CutVertex> kept, Vector3 direction, float limit)
    {
        var count = 0;
        for (var i = 0; i < corners.Length; i++)
        {
            ref readonly var from = ref corners[i];
            ref readonly var to = ref corners[(i + 1) % corners.Length];
            var (fromReach, toReach) = (Vector3.Dot(from.Point, direction), Vector3.Dot(to.Point, direction));
            if (fromReach >= limit) kept[count++] = from;
            if (fromReach >= limit == toReach >= limit) continue;

            // A surface has one colour nearly always; along a cut the nearer corner's will do.
            var t = (limit - fromReach) / (toReach - fromReach);
            kept[count++] = new CutVertex(
                from.Point + (to.Point - from.Point) * t,
                from.Pixel + (to.Pixel - from.Pixel) * t,
                t < 0.5f ? from.Argb : to.Argb);
        }

        return count;
    }
}
