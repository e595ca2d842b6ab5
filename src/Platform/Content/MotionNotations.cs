namespace Platform;

/// <summary>Short ways to write curves and gradients in world files.</summary>
internal static class MotionNotations
{
    /// <summary>
    /// <c>[[0, 1], [0.5, 2], [1, 0]]</c>: times with values and straight lines between. A point of four numbers also gives
    /// the slopes before and after it.
    /// </summary>
    public static object? ReadCurve(WorldNode node, ValueReader reader)
    {
        var curve = new AnimationCurve();
        if (!node.IsList)
        {
            reader.ReadInto(node, curve);
            return curve;
        }

        var points = node.Items.Select(static point => point.AsNumbers(point.Items.Count == 4 ? 4 : 2)).OrderBy(static point => point[0]).ToArray();
        curve.Keys = [.. points.Select((point, i) => new Keyframe(
            (float)point[0],
            (float)point[1],
            point.Length == 4 ? (float)point[2] : Slope(points, i - 1),
            point.Length == 4 ? (float)point[3] : Slope(points, i)))];
        return curve;
    }

    /// <summary><c>["white", "sun", "#ff000000"]</c>: colours at equal distances.</summary>
    public static object? ReadGradient(WorldNode node, ValueReader reader)
    {
        var gradient = new Gradient();
        if (!node.IsList)
        {
            reader.ReadInto(node, gradient);
            return gradient;
        }

        var colors = node.Items.Select(reader.Read<Color>).ToArray();
        var step = 1f / Math.Max(colors.Length - 1, 1);
        gradient.Colors = [.. colors.Select((color, i) => new GradientColor(color, i * step))];
        gradient.Alphas = [.. colors.Select((color, i) => new GradientAlpha(color.a, i * step))];
        return gradient;
    }

    /// <summary>Of the line from a point to the next one.</summary>
    private static float Slope(double[][] points, int from)
    {
        if (from < 0 || from + 1 >= points.Length || points[from + 1][0] == points[from][0]) return 0;

        return (float)((points[from + 1][1] - points[from][1]) / (points[from + 1][0] - points[from][0]));
    }
}
