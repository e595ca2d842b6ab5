namespace Platform;

/// <summary>A corner of a surface that may be cut by a plane of the camera.</summary>
internal readonly record struct CutVertex(Vector3 Point, Vector2 Pixel, uint Argb)
{
    /// <summary>Keeps the part of a convex shape on one side of a plane across z; returns the number of corners.</summary>
    public static int Cut(ReadOnlySpan<CutVertex> corners, Span<CutVertex> kept, float z, bool keepsAbove)
    {
        var count = 0;
        for (var i = 0; i < corners.Length; i++)
        {
            ref readonly var from = ref corners[i];
            ref readonly var to = ref corners[(i + 1) % corners.Length];
            var fromIn = from.Point.z >= z == keepsAbove || from.Point.z == z;
            var toIn = to.Point.z >= z == keepsAbove || to.Point.z == z;
            if (fromIn) kept[count++] = from;
            if (fromIn == toIn) continue;

            // A surface has one colour nearly always; along a cut the nearer corner's will do.
            var t = (z - from.Point.z) / (to.Point.z - from.Point.z);
            kept[count++] = new CutVertex(
                from.Point + (to.Point - from.Point) * t,
                from.Pixel + (to.Pixel - from.Pixel) * t,
                t < 0.5f ? from.Argb : to.Argb);
        }

        return count;
    }
}
