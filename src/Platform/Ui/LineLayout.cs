/*
 * Sums the children's sizes and gaps along one axis, lets its own rectangle take that length when
 * it fits its content, then places the children with a running offset. The subclasses only choose
 * the axis. Sizes must be settled before the first child moves, since the anchor shifts the whole
 * line by the room left over.
 */
namespace Platform;

/// <summary>Children one after the other.</summary>
public abstract class LineLayout : LayoutGroup
{
    public float Spacing { get; set; }

    private protected abstract bool IsHorizontal { get; }

    private protected override void Place(List<RectTransform> children)
    {
        // Three children have two gaps; the Max keeps an empty group from counting minus one.
        var length = Spacing * Math.Max(children.Count - 1, 0);
        foreach (var child in children)
        {
            child.Get<LayoutElement>()?.Apply(child);
            var size = child.Rect.Size;
            length += IsHorizontal ? size.x : size.y;
        }

        if (FitsContent) Fit(length);

        // Read only after Fit, which may have changed the rectangle.
        var inner = Inner;
        // When the children are too long the room is negative, and a centred line sticks out
        // equally at both ends.
        var along = Before((IsHorizontal ? inner.width : inner.height) - length, IsHorizontal);
        foreach (var child in children)
        {
            var size = child.Rect.Size;
            if (IsHorizontal) MoveTo(child, inner.x + along, inner.Max.y - Before(inner.height - size.y, horizontal: false));
            else MoveTo(child, inner.x + Before(inner.width - size.x, horizontal: true), inner.Max.y - along);
            along += Spacing + (IsHorizontal ? size.x : size.y);
        }
    }

    /// <summary>Takes the length of all children; the breadth stays the designer's.</summary>
    private void Fit(float length)
    {
        var own = (RectTransform)Transform;
        var size = own.Rect.Size;
        if (IsHorizontal) size.x = length + Margins.left + Margins.right;
        else size.y = length + Margins.top + Margins.bottom;
        own.Resize(size);
    }
}

/// <summary>Children side by side, the first at the left.</summary>
public sealed class HorizontalLayout : LineLayout
{
    private protected override bool IsHorizontal => true;
}

/// <summary>Children below each other, the first at the top.</summary>
public sealed class VerticalLayout : LineLayout
{
    private protected override bool IsHorizontal => false;
}
