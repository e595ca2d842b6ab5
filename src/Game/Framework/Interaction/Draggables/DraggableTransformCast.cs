namespace Framework.Core;

/// <summary>Makes the item beside it look for zones at one point of it: the tip of a brush, the mouth of a bottle.</summary>
public sealed class DraggableTransformCast : DraggableCastBase
{
    /// <summary>The point; left out, the item's own place.</summary>
    public Transform? targetTransform;

    protected override Vector2 FindPoint(Vector2 pointer) => (targetTransform.OrNull() ?? Transform).Position;
}
