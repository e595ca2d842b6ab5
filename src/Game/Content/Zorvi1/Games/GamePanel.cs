using Framework.Utility;

namespace Framework.Custom;

/// <summary>What lies over a small game before it begins and when it is over: a panel, and the page that it shows this time.</summary>
internal static class GamePanel
{
    public static void Open(GameObject panel, GameObject page)
    {
        CardOf(panel)?.KillTweens(complete: true);
        page.SetActive(true);
        panel.SetActive(true);
    }

    /// <summary>
    /// Hides the panel and its pages. If the panel has an animation, which brings up the card on it, that card first folds away over the game
    /// that has begun.
    /// </summary>
    public static void Close(GameObject panel, params GameObject[] pages)
    {
        if (panel.Get<Animator>() is not { IsActiveAndEnabled: true } pop || CardOf(panel) is not { } card)
        {
            Hide();
            return;
        }

        // Not every animation begins by setting these.
        var size = card.LocalScale;
        var veil = panel.Get<Image>();
        var alpha = veil?.Alpha ?? 0;
        pop.Enabled = false;
        veil?.Clear();
        card.FoldAway().OnCompleted(() =>
        {
            Hide();
            card.LocalScale = size;
            pop.Enabled = true;
            if (veil is null) return;

            veil.KillTweens();
            veil.Alpha = alpha;
            veil.TakesHits = true;
        });

        void Hide()
        {
            panel.SetActive(false);
            foreach (var page in pages) page.SetActive(false);
        }
    }

    /// <summary>The panel's first child.</summary>
    private static Transform? CardOf(GameObject panel) => panel.Transform.Children.FirstOrDefault();
}
