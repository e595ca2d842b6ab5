/*
 * Gives the children one common size and places them by index, row after row downwards; LayOut in
 * the base class lays out nested groups before it calls Place.
 */
namespace Platform;

/// <summary>Children in rows of equal cells, from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set; } = new(100, 100);

    public Vector2 Spacing { get; set; }

    /// <summary>How many stand in a row; 0 is as many as fit.</summary>
    public int ColumnCount { get; set; }

    private protected override void Place(List<RectTransform> children)
    {
        var step = CellSize + Spacing;
        // A row of n cells takes n steps less one spacing, hence the added spacing: 320 wide, with
        // cells of 100 and gaps of 10, gives 330 / 110 = 3 columns.
        var columns = ColumnCount > 0 ? ColumnCount : Math.Max((int)((Inner.width + Spacing.x) / MathF.Max(step.x, 1)), 1);
        var rows = (children.Count + columns - 1) / columns;
        var used = new Vector2(
            Math.Min(columns, children.Count) * step.x - Spacing.x,
            rows * step.y - Spacing.y);

        if (FitsContent)
        {
            var own = (RectTransform)Transform;
            own.Resize(new Vector2(own.Rect.width, MathF.Max(used.y, 0) + Margins.top + Margins.bottom));
        }

        var inner = Inner;
        var left = inner.x + Before(inner.width - used.x, horizontal: true);
        var top = inner.Max.y - Before(inner.height - used.y, horizontal: false);
        for (var i = 0; i < children.Count; i++)
        {
            // MoveTo reads the child's rectangle, so the size has to be set first.
            children[i].Resize(CellSize);
            MoveTo(children[i], left + i % columns * step.x, top - i / columns * step.y);
        }
    }
}
