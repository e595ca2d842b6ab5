/*
 * Builds a simple sheet on a canvas of its own, kept apart from any game's scene content, with a
 * shade behind it and a title as its first row. Rows are stacked downwards, and the sheet grows
 * with each one. AddRow hands back the label, so the caller can rewrite its text later, as the
 * options panel does while it is open. Close ends the panel with all its rows.
 */
namespace Platform;

/// <summary>A sheet of rows before everything else, for what the layer itself has to show. It needs no picture of any world.</summary>
internal sealed class PlainPanel
{
    private const float Width = 760;
    private const float RowHeight = 54;
    private const float Gap = 8;
    private const float Margin = 24;

    private static readonly Color s_shade = new(0.1f, 0.08f, 0.16f, 0.6f);
    private static readonly Color s_ink = new(0.25f, 0.2f, 0.31f);
    private static readonly Color s_button = new(0.76f, 0.93f, 0.98f);

    private readonly GameObject _root;
    private readonly RectTransform _sheet;
    private int _rows;

    public PlainPanel(string name, string title)
    {
        _root = new GameObject(name, Stage.Current.Scenes.Kept);
        _root.Add<Canvas>();
        // The group is looked up, not added, so the canvas has to be there first. The last layer
        // and the highest order put the panel in front.
        var group = _root.Get<SortingGroup>()!;
        (group.SortingLayerName, group.SortingOrder) = (SortingLayer.Names[^1], short.MaxValue);

        // It takes all touches beside the sheet.
        var shade = AddPlate("Shade", _root.Transform, s_shade);
        (shade.AnchorMin, shade.AnchorMax) = (Vector2.Zero, Vector2.One);
        // Must be set before the title is added, since AddRow hangs its plate on the sheet and
        // resizes it.
        _sheet = AddPlate("Sheet", _root.Transform, Color.White);
        AddRow("Title", title, null).FontSize = 32;
    }

    public TextLabel AddButton(string name, Action whenTapped) => AddRow(name, name, whenTapped);

    /// <param name="name">Of its object.</param>
    /// <param name="text">What it says.</param>
    /// <param name="whenTapped">Makes it a button.</param>
    public TextLabel AddRow(string name, string text, Action? whenTapped)
    {
        var row = AddPlate(name, _sheet, whenTapped is null ? Color.White : s_button);
        // Anchored to the middle of the sheet's top edge, so rows already placed keep their
        // distance from the top when the sheet grows.
        row.AnchorMin = row.AnchorMax = new Vector2(0.5f, 1);
        row.SizeDelta = new Vector2(Width - 2 * Margin, RowHeight);
        // The count goes up after its use here, and the next line needs the new one. Row 0 has its
        // centre at -24 - 27 = -51 and row 1 at -113; the sheet is then 48 + 2 * 62 - 8 = 164
        // high.
        row.AnchoredPosition = new Vector2(0, -Margin - RowHeight / 2 - _rows++ * (RowHeight + Gap));
        _sheet.SizeDelta = new Vector2(Width, 2 * Margin + _rows * (RowHeight + Gap) - Gap);
        if (whenTapped is not null) row.GameObject.Add<Button>().OnClicked += whenTapped;

        var label = new GameObject("Words", row).Add<TextLabel>();
        ((RectTransform)label.Transform).SizeDelta = row.SizeDelta;
        (label.IsRichText, label.Text, label.FontSize, label.Color) = (false, text, 26, s_ink);
        return label;
    }

    /// <summary>
    /// Takes the labels along, so a caller that keeps them must let go of them too.
    /// </summary>
    public void Close() => Object.Destroy(_root);

    private static RectTransform AddPlate(string name, Transform parent, Color color)
    {
        var plate = new GameObject(name, parent).Add<Image>();
        plate.Color = color;
        return (RectTransform)plate.Transform;
    }
}
