namespace Platform;

/// <summary>Questions about whole outlines, answered piece by piece.</summary>
internal static class Shapes
{
    public static bool Overlap(Outline a, Outline b)
    {
        for (var i = 0; i < a.Count; i++)
        {
            var area = a.AreaOf(i);
            if (!area.Overlaps(b.Area)) continue;

            for (var j = 0; j < b.Count; j++)
            {
                if (area.Overlaps(b.AreaOf(j)) && Convex.GapBetween(a[i], b[j]).Distance <= 0) return true;
            }
        }

        return false;
    }

    public static Gap GapBetween(Outline a, Outline b)
    {
        var nearest = Gap.Endless;
        for (var i = 0; i < a.Count; i++)
        {
            for (var j = 0; j < b.Count; j++)
            {
                var gap = Convex.GapBetween(a[i], b[j]);
                if (gap.Distance < nearest.Distance) nearest = gap;
            }
        }

        return nearest;
    }

    /// <summary>Whether there is less room than <paramref name="reach"/> between them; quick for shapes far apart.</summary>
    public static bool AreWithin(Outline a, Outline b, float reach) =>
        a.Area.Grown(reach).Overlaps(b.Area) && GapBetween(a, b).Distance <= reach;

    /// <summary>How far the first can go before it meets the second; 0 when they overlap, infinity for never.</summary>
    public static float WayUntil(Outline a, Outline b, Vector2 direction, float distance, out Gap gap)
    {
        gap = Gap.Endless;
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < a.Count; i++)
        {
            var swept = a.AreaOf(i).Swept(direction, distance);
            for (var j = 0; j < b.Count; j++)
            {
                if (!swept.Overlaps(b.AreaOf(j))) continue;

                var way = Convex.WayUntil(a[i], b[j], direction, out var found);
                if (way > distance || way > nearest || way == nearest && found.Distance >= gap.Distance) continue;

                (nearest, gap) = (way, found);
            }
        }

        return nearest;
    }
}
