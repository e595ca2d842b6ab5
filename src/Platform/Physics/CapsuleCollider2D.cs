namespace Platform;

/// <summary>A box with two round ends.</summary>
public sealed class CapsuleCollider2D : Collider2D
{
    public Vector2 Size { get; set => Reshape(ref field, value); } = Vector2.One;

    public CapsuleDirection Direction { get; set => Reshape(ref field, value); }

    private protected override void Build(in PlaneMap map, Outline outline)
    {
        // The ends are round in the world, whatever the scale, so the shape is worked out there.
        var width = MathF.Abs(Size.x) * map.ScaleX;
        var height = MathF.Abs(Size.y) * map.ScaleY;
        var isUpright = Direction == CapsuleDirection.Vertical;
        var (length, thickness) = isUpright ? (height, width) : (width, height);
        var axis = (isUpright ? map.AxisY : map.AxisX).Normalized;
        var reach = axis * (MathF.Max(length - thickness, 0) / 2);
        var middle = map.Point(Offset);
        outline.Add([middle - reach, middle + reach], thickness / 2);
    }
}

public enum CapsuleDirection
{
    Vertical = 0,
    Horizontal = 1,
}
