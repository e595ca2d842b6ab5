using System.Collections;
using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>
/// Offers one gift on each new day, seven in all. The gifts are things that wait in their rooms; this only knows which
/// of them is due, and when. Missed days cost nothing.
/// </summary>
[Manager(isUnique: false)]
public partial class DailyGiftManager : ManagerBase
{
    public const string KEY_GIFT_TIMER = "dailygifttimer";
    public const string KEY_GIFT_INDEX = "dailygiftindex";

    private const int NoDay = -1;
    private const int LastDay = DailyGiftManagerData.Days - 1;

    /// <summary>So many seconds a room is seen before the pop-up covers it.</summary>
    private const float FirstLook = 1;

    /// <summary>And so many more after something else has covered it, such as the picture of the day with its burst.</summary>
    private const float Afterglow = 2;

    /// <summary>Off while somebody else is busy giving a gift. Off at the start, there are none at all.</summary>
    public bool enableDailyGifts = true;

    public DailyGiftManagerData? data;

    private readonly StoredDay _lastDay = new(KEY_GIFT_TIMER);
    private int _giftIndex = NoDay;
    private bool _isTriggeringRoom;
    private RoomManager? _roomManager;
    private Routine? dayCheck;
    private float dayCheckTimer;
    private float _seenSince;
    private DailyGiftMenu? menu;
    private int beforeResetGiftIndex = NoDay;

    /// <summary>The pop-up is about to show.</summary>
    public event Action? OnWindowShow;

    /// <summary>The ladder has been put back to its start.</summary>
    public event Action? OnInternalReset;

    public event Action? OnBeforeGameReset;

    public event Action? OnAfterGameReset;

    public override int Order => ManagerOrder.DAILYGIFT_MANAGER;

    /// <summary>The last day whose gift was collected, from 0 to 6; -1 before the first.</summary>
    public int GiftIndex => _giftIndex;

    public bool isInRoomWithGifts => _roomManager?.CurrentRoom is { } room && data!.roomsWithGifts.Contains(room);

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    /// <summary>For tours and plays that no pop-up shall interrupt. A first start wipes the preferences, so a room must be there.</summary>
    public static void SkipToday()
    {
        new StoredDay(KEY_GIFT_TIMER).SetToToday();
        new StoredDay(Extensions.GiftMenu.KEY_GIFT_TIMER).SetToToday();
    }

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        Load();
    }

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        if (!enableDailyGifts || !IsComplete() || !runner.FillManager(ref _roomManager)) return;

        runner.OnFocus += StartDayCheck;
        _roomManager!.OnRoomLoaded += RoomLoaded;
        _roomManager.OnRoomBeforeSave += RoomSaved;
        _roomManager.OnBeforeReset += BeforeGameReset;
        _roomManager.OnAfterReset += AfterGameReset;
        if (CanvasLayers.Find(runner, CanvasLayers.GiftPopUps) is { } layer) menu = CanvasLayers.Lay(data!.menuPrefab!, layer);
        else Log.Error("Parent GameObject not found for Daily Gift Menu!");

        Log.Info($"##{GetType().FullName}: <b>true</b> ({_giftIndex})");
    }

    /// <summary>Keeps the place on the ladder. The next gift is due tomorrow.</summary>
    public virtual void Save()
    {
        _lastDay.SetToToday();
        Preferences.Set(KEY_GIFT_INDEX, _giftIndex);
        Preferences.Flush();
    }

    public virtual void Load() => _giftIndex = Math.Clamp(Preferences.GetInt(KEY_GIFT_INDEX, NoDay), NoDay, LastDay);

    public bool CheckPassedDay() => _lastDay.HasPassed;

    /// <summary>True also for a gift that is not on this game's ladder.</summary>
    public bool GiftReceived(DailyGiftBase dailyGift) => (data?.GetDailyGiftIndex(dailyGift) ?? NoDay) <= _giftIndex;

    public void AddDailyGift()
    {
        _giftIndex++;
        _shouldReceiveGift = false;
        if (_giftIndex <= LastDay) Save();
    }

    public void RemoveDailyGift()
    {
        if (_giftIndex < 0) return;

        _giftIndex = Math.Min(_giftIndex - 1, LastDay);
        Save();
    }

    public void ResetDailyGift()
    {
        Preferences.Delete(KEY_GIFT_TIMER);
        Preferences.Delete(KEY_GIFT_INDEX);
        _giftIndex = NoDay;
        OnInternalReset?.Invoke();
    }

    private bool IsComplete()
    {
        if (data is null)
        {
            Log.Error("No DailyGiftManagerData found in DailyGiftManager!");
            return false;
        }

        if (data.roomsWithGifts is not { Length: > 0 }) Log.Error($"{GetType().FullName} : No rooms with Gifts were given. Dailygifts will be impossible to obtain!");
        if (data.menuPrefab is null) Log.Error("No DailyGiftMenu found in DailyGiftManagerData!");
        return data.menuPrefab is not null;
    }

    private void RoomLoaded(Room room)
    {
        GiveLeftOverToys(room);
        if (!enableDailyGifts || TakeAcceptedGift()) return;

        StartDayCheck();
    }

    /// <summary>In a new room, and when the player is back: a pause ends the check, and takes the pop-up away.</summary>
    private void StartDayCheck()
    {
        StopDayCheck();
        if (!enableDailyGifts || _roomManager!.CurrentRoom is not { } room) return;

        _isTriggeringRoom = data!.triggerInAllRooms ? room.RoomType is not (Room.RoomTypes.MainMenu or Room.RoomTypes.MiniGame) : isInRoomWithGifts;
        if (_isTriggeringRoom) dayCheck = managerRunner!.StartRoutine(IE_CheckDayPassed());
    }

    private void RoomSaved(Room room)
    {
        StopDayCheck();
        FinishGiving();
    }

    private void StopDayCheck()
    {
        _isTriggeringRoom = false;
        dayCheck?.Stop();
        dayCheck = null;
    }

    private IEnumerator IE_CheckDayPassed()
    {
        _seenSince = Time.Now;

        // The time is counted over the whole run, so whoever hops from room to room gets his gift too.
        for (var delay = _giftIndex == NoDay ? data!.primalDelay : data!.secondaryDelay; dayCheckTimer < delay; dayCheckTimer += Time.Delta) yield return null;
        while (!HasSeenRoom() || _giftIndex >= LastDay || !CheckPassedDay()) yield return null;
        if (!enableDailyGifts) yield break;

        OnWindowShow?.Invoke();
        menu.OrNull()?.Show(_giftIndex);
    }

    private bool HasSeenRoom()
    {
        if (Overlays.IsRoomCovered) _seenSince = Time.Now + Afterglow;
        return !_roomManager!.IsChangingRoom && Time.Now - _seenSince >= FirstLook;
    }

    private void BeforeGameReset()
    {
        beforeResetGiftIndex = _giftIndex;
        OnBeforeGameReset?.Invoke();
    }

    /// <summary>The reset has wiped the preferences, but what was given stays given.</summary>
    private void AfterGameReset()
    {
        _giftIndex = beforeResetGiftIndex;
        Save();
        OnAfterGameReset?.Invoke();
    }
}
