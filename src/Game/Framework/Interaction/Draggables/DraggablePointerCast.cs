namespace Framework.Core;

/// <summary>Makes the item beside it look for zones under the finger.</summary>
public sealed class DraggablePointerCast : DraggableCastBase
{
    protected override Vector2 FindPoint(Vector2 pointer) => pointer;
}
