namespace Platform;

/// <summary>Stays round on a stretched object: the longer axis counts.</summary>
public sealed class CircleCollider2D : Collider2D
{
    public float Radius { get; set => Reshape(ref field, value); } = 0.5f;

    private protected override void Build(in PlaneMap map, Outline outline) =>
        outline.Add([map.Point(Offset)], MathF.Abs(Radius) * map.LargestScale);
}
