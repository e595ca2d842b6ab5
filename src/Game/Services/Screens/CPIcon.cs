using HostedDatabaseREST;
using Services.Analytics;

namespace Services.CrossPromo.UI;

/// <summary>A game's icon on the page of games.</summary>
public class CPIcon : UIContentBase
{
    public override void Setup(CrossPromoItem item)
    {
        base.Setup(item);
        FetchImage(StorageManager.ContentType.Icon, item.GetIconUrl, item.DownloadIcon);
    }

    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() =>
    {
        if (IsLoaded) Choose(AnalyticsManager.EventTypes.Game);
    });
}
