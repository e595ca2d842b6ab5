using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>The ladder of seven gifts, and where and when they are offered.</summary>
[NotSaved]
public class DailyGiftManagerData : DataAsset
{
    public const int Days = 7;

    public DailyGiftMenu? menuPrefab;
    public Gift day1 = new();
    public Gift day2 = new();
    public Gift day3 = new();
    public Gift day4 = new();
    public Gift day5 = new();
    public Gift day6 = new();
    public Gift day7 = new();

    /// <summary>Seconds of play before the very first gift.</summary>
    public float primalDelay = 120;

    /// <summary>Seconds of play before each later one.</summary>
    public float secondaryDelay = 3;

    /// <summary>Gifts are offered wherever the player is, and he is taken to them.</summary>
    public bool triggerInAllRooms;

    public Room?[] roomsWithGifts = [];

    public Gift[] dailyGifts => [day1, day2, day3, day4, day5, day6, day7];

    /// <summary>Days count from 0; one beyond the ladder is its first or last.</summary>
    public Gift GetDailyGift(int dayIndex, out Sprite? icon)
    {
        var gift = dailyGifts[Math.Clamp(dayIndex, 0, Days - 1)];
        icon = gift.icon;
        if (!gift.HasReference) Log.Error($"{GetType().FullName} didn't have a Gift reference associated to a day.", this);
        return gift;
    }

    public Gift GetDailyGift(int dayIndex) => GetDailyGift(dayIndex, out _);

    /// <summary>The gift of a day, which should be on the stage.</summary>
    public DailyGiftBase? GetDailyGiftBase(int dayIndex)
    {
        var gift = GetDailyGift(dayIndex);
        if (gift.Find() is { } thing) return thing.Get<DailyGiftBase>();

        Log.Error($"{GetType().FullName} did not find a Gift reference for day {dayIndex}{(gift.HasReference ? " in this scene" : "")}!", this);
        return null;
    }

    /// <summary>-1 for a gift that is not on the ladder.</summary>
    public int GetDailyGiftIndex(DailyGiftBase dailyGiftBase) =>
        Array.FindIndex(dailyGifts, gift => ReferenceEquals(gift.reference?.Target, dailyGiftBase.GameObject));

    [Serializable, NotSaved]
    public class Gift
    {
        public Sprite? icon;
        public CrossSceneReference? reference;

        /// <summary>The saved scene of the room in which it waits.</summary>
        public RuntimeSceneReference scene = new();

        /// <summary>Finds it in a room that was saved when it had another identifier.</summary>
        public string failSafeName = "";

        public bool HasReference => reference is not null && reference.Id != Guid.Empty;

        public bool LiesIn(Room? room) => room is not null && room.SaveHierarchy.GetSceneName == scene.GetSceneName;

        /// <summary>Null while it is not on the stage.</summary>
        public GameObject? Find() => HasReference ? reference!.Target ?? FindByName() : null;

        private GameObject? FindByName() => string.IsNullOrEmpty(failSafeName)
            ? null
            : ManagerRunner.FindManager<RoomManager>()?.CurrentRoom?.SaveScene?
                .GetAll<ObjectIdentity>(includeInactive: true).FindLast(thing => thing.Name == failSafeName)?.GameObject;
    }
}
