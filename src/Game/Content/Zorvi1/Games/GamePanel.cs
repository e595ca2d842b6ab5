using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// What lies over a small game before it begins and when it is over. The card on it pops up by the panel's own animation, and folds away
/// over the game that has begun.
/// </summary>
internal static class GamePanel
{
    /// <param name="panel">Its first child is the card.</param>
    /// <param name="page">What the card shows this time, beside its button. Its other pages are hidden.</param>
    public static void Open(GameObject panel, GameObject page)
    {
        CardOf(panel)?.KillTweens(complete: true);
        foreach (var other in page.Transform.Parent?.Children ?? [])
        {
            if (other.Get<Graphic>() is null) other.GameObject.SetActive(false);
        }

        page.SetActive(true);
        panel.SetActive(true);
    }

    public static void FoldAway(GameObject panel)
    {
        if (!panel.IsActiveInHierarchy || CardOf(panel) is not { } card) return;

        var (pop, veil) = (panel.Get<Animator>(), panel.Get<Image>());
        pop?.Enabled = false;
        veil?.Clear();
        card.FoldAway().OnCompleted(() =>
        {
            panel.SetActive(false);
            pop?.Enabled = true;
            veil?.TakesHits = true;
        });
    }

    private static Transform? CardOf(GameObject panel) => panel.Transform.Children.FirstOrDefault();
}
