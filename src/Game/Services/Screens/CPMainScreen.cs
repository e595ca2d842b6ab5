using Framework.Core;
using Framework.Utility;

namespace Services.CrossPromo.UI;

/// <summary>The page of games: a large one at the top, and below it the whole family by its series, with this very game.</summary>
public class CPMainScreen : UIObject
{
    /// <summary>A series has the ids between two full thousands, and neither of those.</summary>
    private const int IdsOfSeries = 1000;

    private const float MarginAboveTop = 55;
    private const float MarginWithoutTop = 206;
    private const float MarginBelow = 99;

    public CPTopContent? TopContent;
    public CPMiddleContent? KestrunContent;
    public CPMiddleContent? QuillabyContent;
    public CPMiddleContent? ZorviContent;
    public CPMiddleContent? GlimmerdelContent;
    public CPMiddleContent? KestrunThreeDContent;

    /// <summary>What is seen of the container.</summary>
    public RectTransform? ScrollView;

    public RectTransform? ScrollViewContainer;

    [NotSaved]
    public VerticalLayout? VerticalLayoutGroup;

    /// <summary>It has been given a catalogue.</summary>
    public bool IsInitialized;

    public float ContainerHeight
    {
        get
        {
            var height = 0f;
            foreach (var section in Sections) height += section.Height;
            return height;
        }
    }

    /// <summary>In the order of their ids.</summary>
    private CPMiddleContent[] Sections => field ??= [KestrunContent!, QuillabyContent!, ZorviContent!, GlimmerdelContent!, KestrunThreeDContent!];

    /// <param name="promoGame">Comes at the top. Once all have been played it is the first of the others.</param>
    /// <param name="allGames">By priority.</param>
    public void Setup(CrossPromoItem? promoGame, List<CrossPromoItem> allGames)
    {
        IsInitialized = true;
        var ownId = CrossPromoManager.Instance!.ThisGame.id;
        var top = promoGame ?? allGames.Find(game => game.BasicData.id != ownId && CrossPromoGeneralData.CanShowGame(game.CrossPromoData));
        ShowTop(top is not null);
        if (top is not null) TopContent!.Setup(top);
        foreach (var (series, section) in Sections.Index()) section.Setup(GetGames(allGames, new NumberRange(series * IdsOfSeries, (series + 1) * IdsOfSeries)));
        if (!IsHidden) Arrange();
    }

    protected override bool IsSheet => true;

    public override void Show()
    {
        base.Show();
        Overlays.Add(this);
        this.PopIn();
        ScrollViewContainer!.AnchoredPosition = Vector2.Zero;
        Arrange();
    }

    protected override void WhenLateFrame()
    {
        if (!IsHidden) AdjustScrollViewContainerSize();
    }

    private static List<CrossPromoItem> GetGames(List<CrossPromoItem> allGames, NumberRange ids) =>
    [
        .. from game in allGames
           let id = game.BasicData.id
           where CrossPromoGeneralData.CanShowGame(game.CrossPromoData) && ids.Verify(id, NumberRange.ComparisonMethod.EqNone)
           orderby id descending
           select game,
    ];

    private void ShowTop(bool isShown)
    {
        if (isShown) TopContent!.Show();
        else TopContent!.Hide();

        // Merely hidden, it would keep its place and push the last series out of reach.
        TopContent.GameObject.SetActive(isShown);
        VerticalLayoutGroup!.Margins = new Margins(0, 0, isShown ? MarginAboveTop : MarginWithoutTop, 0);
    }

    private void Arrange()
    {
        foreach (var section in Sections.Where(static section => section.IsEmpty)) section.Hide();
        SortGameSeries();
        GetAbove<Canvas>()?.Rebuild();
    }

    /// <summary>In games of two series their own comes first.</summary>
    private void SortGameSeries()
    {
        var own = Sections.ElementAtOrDefault(CrossPromoManager.Instance!.ThisGame.id / IdsOfSeries);
        CPMiddleContent[] first =
            own == GlimmerdelContent ? [GlimmerdelContent!, ZorviContent!]
            : own == ZorviContent ? [ZorviContent!, GlimmerdelContent!]
            : [];
        var place = 1;
        foreach (var section in first)
        {
            section.Label!.SiblingIndex = place++;
            section.Transform.SiblingIndex = place++;
        }
    }

    private void AdjustScrollViewContainerSize()
    {
        var height = ContainerHeight + VerticalLayoutGroup!.Spacing * ActiveChildCount();
        if (TopContent!.IsHidden) SetHeight(height + MarginWithoutTop);
        else if (height + TopContent.RectTransform!.SizeDelta.y is var withTop && withTop > ScrollView!.SizeDelta.y) SetHeight(withTop + MarginBelow);

        void SetHeight(float to) => ScrollViewContainer!.SizeDelta = ScrollViewContainer.SizeDelta with { y = to };
    }

    /// <summary>Without the last child.</summary>
    private int ActiveChildCount()
    {
        var count = 0;
        for (var i = 0; i < ScrollViewContainer!.ChildCount - 1; i++)
        {
            if (ScrollViewContainer.GetChild(i).GameObject.IsActive) count++;
        }

        return count;
    }
}
