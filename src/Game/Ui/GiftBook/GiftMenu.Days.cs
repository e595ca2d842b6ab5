using Framework.Core;
using Framework.Core.Managers;
using Framework.UI;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A new picture each day.</summary>
public partial class GiftMenu
{
    /// <summary>In the preferences: the day of the last picture.</summary>
    public const string KEY_GIFT_TIMER = "gifttimer";

    private const float SecondsToRetry = 5;

    /// <summary>Seconds of play don't lead to midnight: a computer sleeps at night without a word, and the network may set its clock.</summary>
    private const float SecondsBetweenLooks = 60;

    /// <summary>So long before a picture lands, the open book turns to its page.</summary>
    private const float FlipLead = 0.1f;

    private readonly StoredDay _lastGift = new(KEY_GIFT_TIMER);
    private bool _wasOutshone;

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    private string KEY_ITEM_CURRENT => "gift_" + gameName;

    /// <summary>There is a button for the book, to which the picture can fly.</summary>
    private bool IsPlayerFree =>
        roomManager is { IsChangingRoom: false, CurrentRoom.menuPreset: MenuPreset.GamePlay } && managerRunner!.RunningMiniGames < 1 && giftButtonTransform!.GetAbove<MenuMain>() is not null;

    /// <summary>Something else has the child's eyes: the present of the day, or the truck with a parcel, which waits for the open book.</summary>
    private bool IsOutshone =>
        Overlays.IsRoomCovered ? !ReferenceEquals(Overlays.Last, this) : managerRunner!.GetManager<SkinsManager>() is { IsTruckHere: true };

    /// <summary>Gives the picture of the day if it is due, and looks again later on.</summary>
    public void StartGiftTimer()
    {
        if (OwnSet is null) return;

        CancelCall(nameof(StartGiftTimer));
        if (_lastGift.HasPassed)
        {
            if (!IsPlayerFree || IsOutshone || _wasOutshone)
            {
                // Once more after it has gone: a present is still being looked at then.
                _wasOutshone = IsOutshone;
                CallLater(nameof(StartGiftTimer), SecondsToRetry);
                return;
            }

            Add();
            Save();
        }

        var now = Stage.Current.Calendar.Now;
        CallLater(nameof(StartGiftTimer), MathF.Min((float)(now.Date.AddDays(1) - now).TotalSeconds + 1, SecondsBetweenLooks));
    }

    /// <summary>Unlocks the next picture and shows it off.</summary>
    public virtual void Add()
    {
        if (OwnSet is not { } set || set.current >= set.items.Length - 1) return;

        set.current++;
        Save();
        if (set.currentItem.OrNull() is not { } item || showoff == null) return;

        var copy = Copy(item);
        copy.SetActive(true);
        showoff.Play(copy.Transform, (isOpen ? item.Transform : giftButtonTransform!).Position, item.Transform.LocalScale.x, doEffect: true, resetPivotAndAnchor: isOpen);
        if (!isOpen) return;

        CallLater(nameof(AutoFlipPageToGame), showoff.showoffTime - FlipLead);
        CallLater(nameof(RefreshAfterAdd), showoff.showoffTime);
    }

    /// <summary>Takes the last picture back.</summary>
    public virtual void Remove()
    {
        if (OwnSet is not { current: >= 0 } set) return;

        set.current--;
        Save();
        Refresh();
    }

    /// <summary>Today counts as a day that has had its picture.</summary>
    public virtual void Save()
    {
        if (OwnSet is not { } set) return;

        _lastGift.SetToToday();
        Preferences.Set(KEY_ITEM_CURRENT, set.current);
    }

    public virtual void Load()
    {
        if (OwnSet is { } set) set.current = Math.Clamp(Preferences.GetInt(KEY_ITEM_CURRENT, -1), -1, set.items.Length - 1);
    }

    public virtual void Clear()
    {
        if (OwnSet is not { } set) return;

        set.current = -1;
        Preferences.Delete(KEY_GIFT_TIMER);
        Preferences.Delete(KEY_ITEM_CURRENT);
        if (isOpen) Refresh();
    }

    public void AutoFlipPageToGame()
    {
        Play(butAudio);
        PageChanged(gameIndex);
    }

    public virtual void RefreshAfterAdd()
    {
        Play(bookStick);
        Refresh();
    }

    /// <summary>A reset has wiped the preferences. The pictures stay, and the next one comes as after a start.</summary>
    private void BeginAnew()
    {
        if (OwnSet is not { } set) return;

        Preferences.Set(KEY_ITEM_CURRENT, set.current);
        Preferences.Flush();
        CallLater(nameof(StartGiftTimer), delayAfterStart);
    }
}
