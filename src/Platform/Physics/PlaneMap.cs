using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>
/// What is left of a transform in the plane of the bodies: two axes and a place. Keeps mirrored, stretched and flattened
/// axes as they are.
/// </summary>
internal readonly record struct PlaneMap(Vector2 AxisX, Vector2 AxisY, Vector2 Origin)
{
    public static PlaneMap Identity => new(Vector2.Right, Vector2.Up, Vector2.Zero);

    public float ScaleX => AxisX.Length;

    public float ScaleY => AxisY.Length;

    public float LargestScale => MathF.Max(ScaleX, ScaleY);

    public static PlaneMap Of(in Matrix4x4 world) =>
        new(new Vector2(world.M11, world.M12), new Vector2(world.M21, world.M22), new Vector2(world.M41, world.M42));

    public static PlaneMap Of(Vector2 origin, float radians)
    {
        var (sin, cos) = MathF.SinCos(radians);
        return new PlaneMap(new Vector2(cos, sin), new Vector2(-sin, cos), origin);
    }

    public Vector2 Point(Vector2 local) => Origin + AxisX * local.x + AxisY * local.y;

    /// <summary>This map as seen from a frame that is only moved and turned.</summary>
    public PlaneMap SeenFrom(in PlaneMap frame) =>
        new(frame.Unturn(AxisX), frame.Unturn(AxisY), frame.Unturn(Origin - frame.Origin));

    /// <summary>Close enough that a shape placed by either looks and weighs the same.</summary>
    public bool IsLike(in PlaneMap other) =>
        (AxisX - other.AxisX).LengthSquared + (AxisY - other.AxisY).LengthSquared + (Origin - other.Origin).LengthSquared < 1e-7f;

    private Vector2 Unturn(Vector2 v) => new(Vector2.Dot(v, AxisX), Vector2.Dot(v, AxisY));
}
