using System.Collections;
using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>From the player's yes to the gift: to its room, a step up the ladder, and a slide of the view.</summary>
public partial class DailyGiftManager
{
    private const float SlideSeconds = 0.2f;

    /// <summary>Asked before a gift of a gift room is collected. Whoever says no collects it himself.</summary>
    [NotSaved]
    public Interogation shouldGiveGift = new();

    /// <summary>The player has accepted, and is on his way to the gift's room.</summary>
    private bool _shouldReceiveGift;

    /// <summary>Collected, and to be given when the view has come to it.</summary>
    private DailyGiftBase? _awaitedGift;

    private Tween _slide;

    /// <summary>The player has accepted today's gift.</summary>
    public event Action? OnCollectTry;

    /// <summary>The ladder has moved on.</summary>
    public event Action? OnCollected;

    /// <summary>A skins manager unpacks each gift, and collects it afterwards.</summary>
    private bool IsUnpackedByAnother => managerRunner!.GetManager<SkinsManager>() is { IsAtWork: true };

    public void TryToCollect()
    {
        if (data!.triggerInAllRooms) GoToGift();
        else if (shouldGiveGift.AllTrue()) Collect(moveCamera: true);

        OnCollectTry?.Invoke();
    }

    /// <summary>Takes the next step of the ladder. Without a move of the camera the gift itself is left waiting.</summary>
    public void Collect(bool moveCamera)
    {
        FinishGiving();
        if (data!.GetDailyGiftBase(_giftIndex + 1) is not { } gift)
        {
            GiveUp();
            return;
        }

        AddDailyGift();
        if (moveCamera)
        {
            _awaitedGift = gift;
            managerRunner!.StartRoutine(SlideTo(gift));
        }

        OnCollected?.Invoke();
    }

    /// <summary>The room in which the next gift waits; null if this game has no such room.</summary>
    internal Room? FindRoomOfNextGift() => Array.Find(_roomManager!.Rooms, data!.GetDailyGift(_giftIndex + 1).LiesIn);

    /// <summary>The accepted gift cannot be given. It stays due, and is offered again.</summary>
    internal void GiveUp()
    {
        _shouldReceiveGift = false;
        enableDailyGifts = true;
    }

    /// <summary>Gives the gift that the view is sliding to, if there is one, at once.</summary>
    internal void FinishGiving()
    {
        var gift = _awaitedGift;
        _awaitedGift = null;
        _slide.Kill(complete: true);
        gift.OrNull()?.GiveGift();
    }

    private void GoToGift()
    {
        if (FindRoomOfNextGift() is not { } room) return;

        _shouldReceiveGift = true;
        if (room != _roomManager!.CurrentRoom) _roomManager.GoToRoom(room);
        else if (!IsUnpackedByAnother) Collect(moveCamera: true);
    }

    /// <returns>False if none was accepted, or if the player has come to another room than the gift's.</returns>
    private bool TakeAcceptedGift()
    {
        if (!_shouldReceiveGift) return false;
        if (IsUnpackedByAnother) return true;

        if (FindRoomOfNextGift() == _roomManager!.CurrentRoom) Collect(moveCamera: true);
        else GiveUp();
        return _awaitedGift is not null;
    }

    private IEnumerator SlideTo(DailyGiftBase gift)
    {
        // The view of a room that has just loaded is still to be placed.
        while (_roomManager!.IsChangingRoom && ReferenceEquals(_awaitedGift, gift)) yield return null;
        if (!ReferenceEquals(_awaitedGift, gift) || gift == null) yield break;

        _slide = _roomManager.TweenCamera(gift.Transform.Position.x, 0, sendEvents: true, SlideSeconds).OnEnded(FinishGiving);
        if (!_slide.IsRunning) FinishGiving();
    }

    /// <summary>The ladder outlives a reset and a crash, and the rooms do not.</summary>
    private void GiveLeftOverToys(Room room)
    {
        foreach (var day in data!.dailyGifts.Take(_giftIndex + 1).Where(day => day.LiesIn(room)))
        {
            if (day.Find()?.Get<DailyGiftDraggable>() is { active: true } toy) toy.GiveGift();
        }
    }
}
