using HostedDatabaseREST;
using Services.Analytics;

namespace Services.CrossPromo.UI;

/// <summary>A game's icon on the page of games. That of this very game leads back into it.</summary>
public class CPIcon : UIContentBase
{
    public override void Setup(CrossPromoItem item)
    {
        base.Setup(item);
        FetchImage(StorageManager.ContentType.Icon, item.GetIconUrl, item.DownloadIcon);
    }

    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() =>
    {
        if (!IsLoaded) return;

        if (Data!.BasicData.id == CrossPromoManager.Instance!.ThisGame.id) UIScreenManager.Instance!.HideMainScreen();
        else Choose(AnalyticsManager.EventTypes.Game);
    });
}
