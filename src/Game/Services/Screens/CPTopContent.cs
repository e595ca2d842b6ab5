using HostedDatabaseREST;
using Services.Analytics;

namespace Services.CrossPromo.UI;

/// <summary>The top of the page of games, which belongs to one promoted game.</summary>
public class CPTopContent : UIObject
{
    public CPIcon? Icon;
    public CPTopImage? TopImage;
    public CPDownloadButton? DownloadButton;

    public void Setup(CrossPromoItem item)
    {
        Icon!.Setup(item);
        TopImage!.Setup(item);
        DownloadButton!.Setup(item);
    }
}

/// <summary>Its large picture.</summary>
public class CPTopImage : UIContentBase
{
    public override void Setup(CrossPromoItem item)
    {
        base.Setup(item);
        FetchImage(StorageManager.ContentType.TopImage, item.GetTopImageUrl, item.DownloadTopImage);
    }

    public override void OnPointerClick(in PointerEvent pointer)
    {
        if (!IsLoaded) return;

        base.OnPointerClick(pointer);
        Choose(AnalyticsManager.EventTypes.PromoGame);
    }
}

/// <summary>Its button, which needs no picture of the game.</summary>
public class CPDownloadButton : UIContentBase
{
    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() => Choose(AnalyticsManager.EventTypes.PromoGame));
}
