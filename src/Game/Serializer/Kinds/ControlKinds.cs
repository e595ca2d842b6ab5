/*
 * Registers, for each type of control, the list of members that go into its record. Register hands
 * SavedKind a function for each type, which names the members by lambdas. Graphics and layout
 * groups first get the members they share from AddGraphic or AddLayout, then their own.
 */
namespace FastSerializer;

/// <summary>Screen controls that belong to a room and are saved with it.</summary>
internal static class ControlKinds
{
    public static void Register()
    {
        SavedKind.Register<Canvas>(static kind => kind.Add(
            canvas => canvas.Enabled, canvas => canvas.FollowsCamera, canvas => canvas.EventCamera, canvas => canvas.DesignSize,
            canvas => canvas.Distance));
        // AddGraphic must run before the image's own members are added, so that these come behind
        // the gap it leaves.
        SavedKind.Register<Image>(static kind => AddGraphic(kind).Add(
            image => image.Sprite, image => image.Kind, image => image.KeepsAspect, image => image.FillAmount, image => image.FillOrigin,
            image => image.IsClockwise));
        SavedKind.Register<RawImage>(static kind => AddGraphic(kind).Add(image => image.Texture, image => image.Part));
        SavedKind.Register<TextLabel>(static kind => AddGraphic(kind).Add(
            label => label.Text, label => label.FontSize, label => label.LineSpacing, label => label.Anchor, label => label.FontStyle,
            label => label.IsRichText, label => label.Font));
        SavedKind.Register<Button>(static kind => kind.Add(button => button.Enabled, button => button.IsInteractable));
        SavedKind.Register<ScrollView>(static kind => kind.Add(
            view => view.Enabled, view => view.Content, view => view.ScrollsHorizontally, view => view.ScrollsVertically));

        SavedKind.Register<LayoutElement>(static kind => kind.Add(
            element => element.Enabled, element => element.PreferredWidth, element => element.PreferredHeight));
        SavedKind.Register<GridLayout>(static kind => AddLayout(kind).Add(
            grid => grid.CellSize, grid => grid.Spacing, grid => grid.ColumnCount));
        SavedKind.Register<HorizontalLayout>(static kind => AddLayout(kind).Add(row => row.Spacing));
        SavedKind.Register<VerticalLayout>(static kind => AddLayout(kind).Add(column => column.Spacing));
    }

    /// <summary>
    /// Generic in T so that the caller gets back a SavedKind of its own type and can go on adding
    /// members of that type. The seven members here are common to Image, RawImage and TextLabel, so
    /// a change to the list touches the records of all three.
    /// </summary>
    private static SavedKind<T> AddGraphic<T>(SavedKind<T> kind) where T : Graphic => kind.Add(
        graphic => graphic.Enabled, graphic => graphic.Color, graphic => graphic.TakesHits, graphic => graphic.Materials,
        graphic => graphic.SortingLayerName, graphic => graphic.SortingOrder, graphic => graphic.MaskInteraction)
        // Room for what all graphics may get one day.
        .From(16);

    /// <summary>
    /// Four shared members, then the same gap up to 16, before what a grid, row or column adds.
    /// </summary>
    private static SavedKind<T> AddLayout<T>(SavedKind<T> kind) where T : LayoutGroup => kind.Add(
        layout => layout.Enabled, layout => layout.Margins, layout => layout.ChildAnchor, layout => layout.FitsContent)
        .From(16);
}
