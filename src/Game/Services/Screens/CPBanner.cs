/*
 * Shows the banner of a promoted game while the player is in the main menu. Setup loads the
 * picture, and after that each loaded room shows or hides the banner, and a reset hides it.
 */
using Framework.Core;
using Services.Analytics;

namespace Services.CrossPromo.UI;

/// <summary>Shows one promoted game after the other, in the main menu only. It needs <see cref="UIObject.HideWhenNotInMainMenu"/>.</summary>
public class CPBanner : UIContentBase
{
    protected override bool MayShow => IsInMainMenu;

    public override void Show()
    {
        // Until a picture is loaded, a call to Show has no effect.
        if (IsLoaded) base.Show();
    }

    public override void Setup(CrossPromoItem item)
    {
        // With no current room yet, Setup puts itself off and runs again with the same item once
        // there is one.
        if (RoomManager?.CurrentRoom is null)
        {
            TaskManager.Instance!.WaitUntil(_ => RoomManager?.CurrentRoom is not null).Then(() => Setup(item));
            return;
        }

        // An item without a banner address leaves the banner as it was.
        if (item.GetBannerUrl() is not { Length: > 0 } url) return;

        base.Setup(item);
        LoadImage(url, show: true);
    }

    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() =>
    {
        if (IsLoaded) Choose(AnalyticsManager.EventTypes.SmallBanner);
    });

    protected override void WhenRoomsAreKnown()
    {
        RoomManager!.OnRoomLoaded += HandleRoomLoaded;
        RoomManager.OnBeforeReset += Hide;
    }

    protected override void WhenDestroyed()
    {
        RoomManager?.OnRoomLoaded -= HandleRoomLoaded;
        RoomManager?.OnBeforeReset -= Hide;
        base.WhenDestroyed();
    }

    private void HandleRoomLoaded(Room room)
    {
        if (IsLoaded && room.RoomType == Room.RoomTypes.MainMenu) Show();
        else Hide();
    }
}
