using Framework.Core.App;
using Framework.Core.Skins;

namespace Framework.Core.Managers;

/// <summary>Sends the truck for each sister game that has been played, and unpacks its parcels, one after the other.</summary>
public partial class SkinsManager
{
    public AppInfo? appInfoData;
    public SkinTruck? skinTruck;

    /// <summary>Seconds in the street before the view turns to the truck.</summary>
    public float skinTruckDelay = 3;

    public DailyGiftUnbox? truckSkinUnbox;

    /// <summary>Opened, and waiting to be unpacked in their rooms.</summary>
    private readonly List<Parcel> _parcels = [];

    private (Parcel Parcel, DailyGiftUnbox Box)? _unpacking;
    private SkinTruck? _skinTruck;
    private bool _isTruckInterrupted;

    public bool IsTruckHere => _skinTruck != null;

    /// <summary>A parcel was opened: the player is taken to the room that it is for.</summary>
    public void GiveTruckSkin(string? id, string? room, Sprite? icon, Sprite?[]? icons)
    {
        if (string.IsNullOrEmpty(id) || !_roomManager!.RoomExists(room ?? ""))
        {
            Log.Warning($"{GetType().FullName} has no room \"{room}\" for the parcel of \"{id}\".");
            return;
        }

        var isOnItsWay = _parcels.Exists(parcel => parcel.Room == _roomManager.NextRoom?.Name);
        _parcels.Add(new Parcel(id, room!, icon, icons ?? []));
        if (!isOnItsWay) GoOnUnpacking();
    }

    public string? GetPlatformSensitiveBundleID(AppInfoData data) => data.androidBundleId;

    private void EndSkinTruck()
    {
        _isTruckInterrupted = _skinTruck.OrNull() is { HasUnloaded: false };
        DestroyNow(_skinTruck.OrNull()?.GameObject);
    }

    /// <summary>The player has been away, and has missed it.</summary>
    private void RepeatSkinTruck()
    {
        if (_isTruckInterrupted && _roomManager is { IsChangingRoom: false, CurrentRoom.RoomType: Room.RoomTypes.Entrance }) ShowSkinTruck();
    }

    private void ShowSkinTruck()
    {
        if (skinTruck is null || ShouldSkinTruckCome() is not { Length: > 0 } due) return;

        _skinTruck = Copy(skinTruck, managerRunner!.GameObject.Scene);
        (_skinTruck.delay, _skinTruck.ids) = (skinTruckDelay, due);
        Log.Info($"## Show skin truck for {due.Length}");
    }

    /// <summary>The first look of each game that is due. A game is due until some thing has taken one of its looks.</summary>
    private SkinData[]? ShouldSkinTruckCome()
    {
        if (appInfoData is null || managerRunner!.GetManager<AppManager>() is not { } apps) return null;

        var saves = managerRunner.GetManager<SaveManager>()!;
        var rewarded = ReadReceived().SelectMany(static thing => thing.indexes).Select(index => data!.skins.ElementAtOrDefault(index)?.gameBundleID).ToHashSet();

        // All games come with the program, so being installed is no news.
        return
        [
            .. appInfoData.appInfo.Select(GetPlatformSensitiveBundleID)
                .Where(id => !string.IsNullOrEmpty(id) && apps.IsAppInstalled(id) && !rewarded.Contains(id) && id != Stage.Current.Device.PackageId && saves.HasBeenPlayed(id))
                .SelectMany(id => data!.GetSkinDataByGameBundleID(id).Take(1)),
        ];
    }

    private void GoOnUnpacking()
    {
        UnboxTruckSkin();
        if (_unpacking is null && _parcels is [var next, ..]) _roomManager!.GoToRoom(next.Room);
    }

    private void UnboxTruckSkin()
    {
        while (_unpacking is null && TakeParcelOf(_roomManager!.CurrentRoom) is { } parcel)
        {
            if (truckSkinUnbox is null)
            {
                Log.Error($"{GetType().FullName}: Please associate a DailyGiftUnbox for the {GetType().Name} for the truck skin unboxing animation! Check UICanvas!");
            }
            else if (Unbox(truckSkinUnbox, parcel.Icon, UnboxTruckSkinAnimationEnd) is { } box)
            {
                _unpacking = (parcel, box);
                Fill(box, parcel.Icons);
            }
        }
    }

    private static void Fill(DailyGiftUnbox box, Sprite?[] looks)
    {
        foreach (var (picture, look) in box.icons.Zip(looks))
        {
            picture.Sprite = look;
            picture.SetNativeSize();
        }

        foreach (var picture in box.icons.Skip(looks.Length)) picture.GameObject.SetActive(false);
    }

    private Parcel? TakeParcelOf(Room? room)
    {
        var parcel = _parcels.Find(parcel => parcel.Room == room?.Name);
        if (parcel is not null) _parcels.Remove(parcel);
        return parcel;
    }

    private void UnboxTruckSkinAnimationEnd()
    {
        var parcel = _unpacking!.Value.Parcel;
        _unpacking = null;
        HandOut(parcel);
        GoOnUnpacking();
    }

    /// <summary>The room is about to be saved: what is for it is handed out without ceremony.</summary>
    private void FinishParcelsOf(Room room)
    {
        if (_unpacking is var (open, box))
        {
            _unpacking = null;
            DestroyNow(box.GameObject);
            HandOut(open);
        }

        while (TakeParcelOf(room) is { } parcel) HandOut(parcel);
    }

    private void HandOut(Parcel parcel)
    {
        foreach (var skin in data!.GetSkinDataByGameBundleID(parcel.Game))
        {
            foreach (var thing in SkinsInRoom.Where(thing => thing.HasTag(skin.skinTag)))
            {
                thing.AddSkin(skin.skinTag, save: true);
                AddLastReceivedSkin(skin.skinTag!);
            }
        }

        SaveLastReceivedSkins();
        Preferences.Flush();

        // A parcel may be opened in the very room that it is for.
        if (_roomManager!.CurrentRoom is { } room) ShowButtonIn(room);
        EnableSkinNotification();
    }

    /// <param name="Icon">The parcel's own picture.</param>
    /// <param name="Icons">Those of the looks in it.</param>
    private sealed record Parcel(string Game, string Room, Sprite? Icon, Sprite?[] Icons);
}
