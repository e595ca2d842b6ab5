/*
 * Links the catalogue of games to the panels that show it. Once started, it listens to
 * CrossPromoManager: changed lists refill the main screen, and the finished signal starts the
 * repeating change of the banner. The way to a store has two steps: a caller first notes a target,
 * either a content in Selected or a bare link, and ShowGateOrPopup then shows the gate or the
 * message that there is no internet. OpenSelected later follows whatever target was noted last.
 */
using System.Runtime.CompilerServices;
using Framework.Core.General.Street;
using Framework.Core.Managers;

namespace Services.CrossPromo.UI;

/// <summary>Holds the panels about the family's games, changes the banner, and knows what the gate stands before.</summary>
[NotSaved]
public class UIScreenManager : UIObject, IStoreGate
{
    private static readonly ConditionalWeakTable<Stage, UIScreenManager> s_instances = [];

    public CPMainScreen? MainScreen;
    public CPBanner? SmallBanner;
    public UIPopupMessage? PopupMessage;
    public UIPopupUpdate? PopupUpdate;

    /// <summary>
    /// Set in WhenStarted, so Setup must not be called before that.
    /// </summary>
    private CrossPromoManager? _crossPromoManager;
    private string? _selectedLink;

    public static UIScreenManager? Instance => s_instances.TryGetValue(Stage.Current, out var first) ? first : null;

    /// <summary>Whose store page the right answer opens.</summary>
    public UIContentBase? Selected
    {
        get;
        // Clears the link as well, so that at most one target is set and an old link cannot
        // outlive a newer choice.
        set => (field, _selectedLink) = (value, null);
    }

    public bool IsStoreAvailable => Stage.Current.Outside.Settings.Server is not null && ServicesManager.IsInternetConnectionAvailable;

    /// <summary>Starts the banner's round, in place of an earlier one.</summary>
    public void Setup()
    {
        // Without this a second call would leave two rounds running, and the banner would change
        // too often.
        CancelCall(nameof(ChangeBanner));
        CallRepeatedly(nameof(ChangeBanner), 0, _crossPromoManager!.PromoGameChangeTime);
    }

    /// <summary>A game whose banner has not come loses its turn.</summary>
    public void ChangeBanner()
    {
        try
        {
            // Reading PromoGame moves on to the next game, and the query is lazy, so it stops at
            // the first game with a banner. With five games of which the next two lack one, it
            // reads three times; if all lack one, it reads five times and the banner stays as it
            // is.
            var next = _crossPromoManager!.PromoGames.Select(_ => _crossPromoManager.PromoGame!).FirstOrDefault(static game => game.GetBannerUrl().Length > 0);
            if (next is not null) SmallBanner!.Setup(next);
        }
        catch (Exception error)
        {
            Log.Error("Something went wrong with the banner.\n" + error);
        }
    }

    public void ShowNoInternetConnectionPopup()
    {
        PopupMessage!.SetMessage("error_messages_no_internet");
        PopupMessage.Show();
    }

    /// <summary>The gate stays open, so that nobody has to find the way there again.</summary>
    public void ShowNoBrowserPopup()
    {
        CPParentalControl.Instance!.Show();
        PopupMessage!.SetMessage("error_messages_no_browser");
        PopupMessage.Show();
    }

    public void ShowUpdateNeeded(string storeUrl) => PopupUpdate!.Show(storeUrl);

    public void ShowSmallBanner() => SmallBanner!.Show();

    public void HideSmallBanner() => SmallBanner!.Hide();

    public void ShowMainScreen() => MainScreen!.Show();

    public void HideMainScreen() => MainScreen!.Hide();

    void IStoreGate.ShowGate(GameObject asker, StreetGameData game)
    {
        // The asker gets a content of its own if it has none, so that OpenSelected can treat it
        // like a game of the catalogue. Without store data the iOS id is 0 and the Amazon id null.
        Selected = asker.GetOrAdd<UIContentBase>();
        var store = game.app_store_data;
        Selected.Setup(new CrossPromoItem { BasicData = new CrossPromoGame { bundle = game.identifier, ios_app_id = store?.ios_app_id ?? 0, amazon_app_id = store?.amazon } });
        ShowGateOrPopup();
    }

    internal void ShowGateBefore(string link)
    {
        // Must come before the link is set, since the setter clears it.
        Selected = null;
        _selectedLink = link;
        ShowGateOrPopup();
    }

    internal void ShowGateOrPopup()
    {
        if (IsStoreAvailable) CPParentalControl.Instance!.Show();
        else ShowNoInternetConnectionPopup();
    }

    /// <summary>The sum has been solved.</summary>
    internal void OpenSelected()
    {
        if (Selected != null) Selected.OpenStoreLink();
        else if (_selectedLink is { } link) Stage.Current.Device.Launcher.OpenLink(link);
        else ShowNoInternetConnectionPopup();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Transform.Root.GameObject.KeepAcrossScenes();
        // The first one on a stage stays the Instance; a later one is not entered.
        s_instances.TryAdd(Stage.Current, this);
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        _crossPromoManager = CrossPromoManager.Instance!;
        _crossPromoManager.OnFinished += CrossPromoManager_OnFinished;

        // Not its PromoGame, which would move the banner on.
        _crossPromoManager.OnListsChanged += () => MainScreen!.Setup(_crossPromoManager.PromoGames.FirstOrDefault(), _crossPromoManager.AllGames);
        Stage.Current.Device.Launcher.OnLinkFailed += ShowNoBrowserPopup;
    }

    private void CrossPromoManager_OnFinished()
    {
        Log.Info("CPScreen Manager: CPM Finished");
        Setup();
    }
}
