namespace WorldBuilder.Sounds;

/// <summary>A value above 0 that stays, or moves through several points in equal stretches of time.</summary>
public sealed class Glide(params double[] points)
{
    public static Glide? Read(WorldNode? node) => node is null ? null
        : new Glide(node.IsList ? [.. node.Items.Select(Pitch.Read)] : [Pitch.Read(node)]);

    /// <summary>The value at a share of the way, 0 to 1. Steps are even to the ear, that is, by ratio.</summary>
    public double At(double way)
    {
        if (points.Length == 1) return points[0];
        var place = Math.Clamp(way, 0, 1) * (points.Length - 1);
        var index = Math.Min((int)place, points.Length - 2);
        return points[index] * Math.Pow(points[index + 1] / points[index], place - index);
    }

    public Glide Shifted(double halfSteps) => new([.. points.Select(point => Pitch.Shift(point, halfSteps))]);
}
