using Framework.Core.Skins;

namespace Framework.Core.Managers;

/// <summary>
/// Looks after the looks of things: it knows which each has received, unpacks new ones, be they daily gifts or parcels
/// of the truck, and lets the player choose among them.
/// </summary>
[Manager(isUnique: false)]
public partial class SkinsManager : ManagerBase, IOverlay
{
    public SkinsManagerData? data;

    private RoomManager? _roomManager;
    private DailyGiftManager? _dailyGiftManager;

    public override int Order => ManagerOrder.SKINS_MANAGER;

    /// <summary>False for the whole run when daily gifts are off, or its data is missing.</summary>
    public bool IsAtWork => _roomManager is not null;

    /// <summary>The things of the present room that can change their look, hidden ones too.</summary>
    private List<Skin> SkinsInRoom => _roomManager!.CurrentRoom?.SaveScene?.GetAll<Skin>(includeInactive: true) ?? [];

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        if (!runner.FillManager(ref _dailyGiftManager) || _dailyGiftManager is not { enableDailyGifts: true, data: not null } gifts) return;
        if (data is null)
        {
            Log.Error("Please assign a SkinsManagerData to the SkinsManager");
            return;
        }

        if (!runner.FillManager(ref _roomManager)) return;

        gifts.shouldGiveGift += ShouldGiveGift;
        gifts.OnCollectTry += Show;
        gifts.OnInternalReset += ResetSkins;
        runner.OnFocus += RepeatSkinTruck;
        _roomManager!.OnRoomBeforeSave += RoomManager_OnRoomBeforeSave;
        _roomManager.OnRoomLoaded += RoomLoaded_SkinButton;
        _roomManager.OnBeforeReset += BeforeReset;
        _roomManager.OnAfterReset += AfterReset;
        LoadSavedSkins();
        LoadRecentSkins();
        SetupSkinsMenu();
    }

    public SkinData[] GetSkins() => [.. data!.skins];

    public SkinData? GetSkin(SkinTag? skinTag) => data!.skins.ElementAtOrDefault(GetSkinIndex(skinTag));

    public SkinData? GetSkin(string skinTag) => data!.skins.FindLast(skin => skin.skinTag?.Name == skinTag);

    /// <summary>-1 for a look that this game does not have.</summary>
    public int GetSkinIndex(SkinTag? skinTag) => data!.skins.FindLastIndex(skin => skin.skinTag == skinTag);

    public Sprite? GetIcon(SkinTag? skinTag) => data!.skins.Find(skin => skin.skinTag == skinTag)?.previewIcon;

    public Sprite?[] GetSprites(SkinTag? skinTag) => GetSkin(skinTag)?.sprites ?? [];

    protected override void WhenDestroyed()
    {
        if (!IsAtWork) return;

        _dailyGiftManager!.shouldGiveGift -= ShouldGiveGift;
        _dailyGiftManager.OnCollectTry -= Show;
        _dailyGiftManager.OnInternalReset -= ResetSkins;
        _roomManager!.OnRoomBeforeSave -= RoomManager_OnRoomBeforeSave;
        _roomManager.OnRoomLoaded -= RoomLoaded_SkinButton;
        _roomManager.OnRoomLoaded -= RoomLoaded_Unboxing;
        _roomManager.OnBeforeReset -= BeforeReset;
        _roomManager.OnAfterReset -= AfterReset;
    }

    private void RoomLoaded_SkinButton(Room room)
    {
        _areIconsSeen = false;
        if (ShowButtonIn(room)) SetActiveSkinButtons(isShowingSkinIcons);
        if (room.RoomType == Room.RoomTypes.Entrance) ShowSkinTruck();
        UnboxTruckSkin();
    }

    private void RoomManager_OnRoomBeforeSave(Room room)
    {
        HideController();
        EndSkinTruck();
        FinishGiftUnboxing();
        FinishParcelsOf(room);
    }
}
