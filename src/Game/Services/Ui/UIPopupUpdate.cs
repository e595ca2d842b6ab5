/*
 * Keeps the store link it is shown with until a button is pressed: Store hands the link to the
 * gate, while Later, or closing it as an overlay, hides the panel and lets the services run on.
 */
using Framework.Core;
using Services.UI;

namespace Services.CrossPromo.UI;

/// <summary>Offers the store page of a newer version.</summary>
public class UIPopupUpdate : UIPopup, IOverlay
{
    [NotSaved]
    public Button? Store;

    [NotSaved]
    public Button? Later;

    private string _storeUrl = "";

    public void Show(string storeUrl)
    {
        Show();
        _storeUrl = storeUrl;
    }

    public void ContinueRunning()
    {
        Hide();
        ServicesManager.ContinueRunning();
    }

    /// <summary>
    /// Leaves the panel open and the game waiting; ContinueRunning does both.
    /// </summary>
    public void OpenStore()
    {
        if (string.IsNullOrEmpty(_storeUrl)) Log.Info("### Update popup: empty store url");
        else UIScreenManager.Instance!.ShowGateBefore(_storeUrl);
    }

    /// <summary>The game has only waited for an answer.</summary>
    void IOverlay.Close() => ContinueRunning();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Store?.OnClicked += OpenStore;
        Later?.OnClicked += ContinueRunning;
    }
}
