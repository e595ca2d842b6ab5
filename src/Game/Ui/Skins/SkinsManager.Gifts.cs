/*
 * Takes a daily gift from the player's consent to its collection. Show leads to the gift's room,
 * and UnboxingAnimationStart lays the box on the canvas. UnboxingAnimationEnd then gives the look
 * to the things of the room and collects the gift; it is called by the box, or by
 * FinishGiftUnboxing when the room is saved first. _dailyGiftUnbox is set only while an unboxing
 * is under way.
 */
namespace Framework.Core.Managers;

/// <summary>A daily gift that is a look is unpacked on the screen, in its own room, and only then collected.</summary>
public partial class SkinsManager
{
    public DailyGiftUnbox? dailyGiftUnbox;

    private DailyGiftSkin? _currentSkin;
    private DailyGiftUnbox? _dailyGiftUnbox;

    private bool ShouldGiveGift()
    {
        // Set again by UnboxingAnimationEnd, once the gift is collected.
        _dailyGiftManager!.enableDailyGifts = false;
        return false;
    }

    /// <summary>The player has accepted.</summary>
    private void Show()
    {
        if (_dailyGiftManager!.FindRoomOfNextGift() is not { } room)
        {
            var gift = _dailyGiftManager.data!.GetDailyGift(_dailyGiftManager.GiftIndex + 1);
            Log.Error($"No scene (scene:{gift.scene.GetSceneName}) found with the respective gift (icon: {gift.icon}). Something is gone horribly wrong!");
            _dailyGiftManager.GiveUp();
        }
        else if (room == _roomManager!.CurrentRoom)
        {
            UnboxingAnimationStart();
        }
        else
        {
            // Subscribed before the move, so that the load cannot be missed. The handler removes
            // itself when it runs, or each later room would start an unboxing.
            _roomManager.OnRoomLoaded += RoomLoaded_Unboxing;
            _roomManager.GoToRoom(room);
        }
    }

    private void RoomLoaded_Unboxing(Room room)
    {
        _roomManager!.OnRoomLoaded -= RoomLoaded_Unboxing;
        UnboxingAnimationStart();
    }

    private void UnboxingAnimationStart()
    {
        if (dailyGiftUnbox is null)
        {
            Log.Error($"{GetType().FullName}Please associate a DailyGiftUnbox for the {GetType().Name} for the daily gift unboxing animation! Check UICanvas!");
        }
        else if (_dailyGiftManager!.data!.GetDailyGiftBase(_dailyGiftManager.GiftIndex + 1) is DailyGiftSkin gift)
        {
            _currentSkin = gift;
            _dailyGiftUnbox = Unbox(dailyGiftUnbox, GetIcon(gift.skinTag), UnboxingAnimationEnd);
        }

        // Reached without a box if the template is missing, the next gift is no DailyGiftSkin, or
        // Unbox found no canvas layer.
        if (_dailyGiftUnbox is null) _dailyGiftManager!.GiveUp();
    }

    private void UnboxingAnimationEnd()
    {
        _dailyGiftUnbox = null;
        if (_currentSkin!.skinTag is { } skinTag)
        {
            AddLastReceivedSkin(skinTag);
            SaveLastReceivedSkins();
            foreach (var thing in SkinsInRoom) thing.AddSkin(skinTag, save: true);
        }

        // Needs the news to be saved already, since hasNewSkin looks in the preferences.
        EnableSkinNotification();
        _dailyGiftManager!.Collect(moveCamera: true);
        _dailyGiftManager.enableDailyGifts = true;
    }

    /// <summary>The room is about to be saved, and may be gone by the end of the animation.</summary>
    private void FinishGiftUnboxing()
    {
        if (_dailyGiftUnbox is not { } box) return;

        // Sets _dailyGiftUnbox to null, which is why the box was taken into a local first: it is
        // still needed for destroying.
        UnboxingAnimationEnd();
        _dailyGiftManager!.FinishGiving();
        DestroyNow(box.GameObject);
    }

    /// <summary>Null without a canvas to show it on.</summary>
    private DailyGiftUnbox? Unbox(DailyGiftUnbox template, Sprite? icon, Action whenOpen)
    {
        if (GetUIParent() is not { } layer) return null;

        var box = CanvasLayers.Lay(template, layer);
        if (box.icon is not null) box.icon.Sprite = icon;
        box.OnAnimationComplete += whenOpen;
        Overlays.Add(box);
        return box;
    }

    private Transform? GetUIParent()
    {
        var layer = CanvasLayers.Find(managerRunner, CanvasLayers.GiftPopUps);
        if (layer is null) Log.Error($"{GetType().FullName} Parent GameObject not found for Daily Gift Menu! Check UICanvas!");
        return layer;
    }
}
