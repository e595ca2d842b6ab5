/*
 * Fills a grid with one icon for each game and fits its own height to them. Setup replaces the
 * icons before SetSize, which counts the icons it finds. An empty list does not hide the section
 * here; CPMainScreen does that when it arranges the page.
 */
namespace Services.CrossPromo.UI;

/// <summary>The games of one series: a grid of icons below a label.</summary>
public class CPMiddleContent : UIObject
{
    private const float RowHeight = 350;

    public CPIcon? IconPrefab;
    public RectTransform? Label;

    private List<CrossPromoItem> _data = [];

    public bool IsEmpty => _data.Count == 0;

    /// <summary>With its label.</summary>
    public float Height => GameObject.IsActive ? Label!.SizeDelta.y + RectTransform!.SizeDelta.y : 0;

    private GridLayout GridLayout => field ??= Get<GridLayout>()!;

    /// <summary>In place of the games that it had.</summary>
    public void Setup(List<CrossPromoItem> games)
    {
        _data = games;
        if (!IsEmpty) Show();
        SetupChilds();
        SetSize();
    }

    public override void Show()
    {
        base.Show();
        ShowWithLabel(true);
    }

    public override void Hide()
    {
        base.Hide();
        ShowWithLabel(false);
    }

    private void ShowWithLabel(bool isShown)
    {
        // The label is switched along with the section, as it is an object of its own that
        // CPMainScreen places separately.
        Label!.LocalScale = isShown ? Vector3.One : Vector3.Zero;
        Label.GameObject.SetActive(isShown);
        GameObject.SetActive(isShown);
    }

    private void SetupChilds()
    {
        // Inactive icons are included, or those of a hidden section would remain and be counted in
        // SetSize.
        foreach (var old in GetAllBelow<CPIcon>(includeInactive: true)) DestroyNow(old.GameObject);

        foreach (var game in _data) InstantiateChild(game);
    }

    private void InstantiateChild(CrossPromoItem game)
    {
        var icon = Copy(IconPrefab!, Transform);
        icon.GameObject.Name = game.BasicData.bundle!;
        icon.Transform.LocalScale = Vector3.One;
        icon.Setup(game);
    }

    private void SetSize()
    {
        // Whole division plus one: 7 icons in 3 columns give 7 / 3 + 1 = 3 rows. Math.Max avoids a
        // division by zero when there are no columns.
        var rows = GetAllBelow<CPIcon>(includeInactive: true).Count / Math.Max(GridLayout.ColumnCount, 1) + 1;
        // With a spacing of 10, 3 rows come to 3 * (350 + 10) = 1080.
        RectTransform!.SizeDelta = RectTransform.SizeDelta with { y = rows * (RowHeight + GridLayout.Spacing.y) };
    }
}
