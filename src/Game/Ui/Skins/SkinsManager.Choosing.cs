/*
 * Drives the skins button, the icons on things and the picker. A tap ends in SetActiveSkinButtons,
 * which hands collected gifts to the things of the room, shows or hides their icons, and uses up
 * the list of news. ShowController opens a picker for one thing, and the choice returns through
 * SkinController_OnSkinSelected, which applies the look and closes the picker. SetupSkinsMenu has
 * to run first, since it creates the button and reads the stored state that is applied when a room
 * with the button loads.
 */
using Framework.Core.Skins;
using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>How a look is chosen: the button shows icons on things, and an icon opens the picker.</summary>
public partial class SkinsManager
{
    /// <summary>
    /// Compared with differences of Time.Now: after a tap answered at 10.0, one at 10.3 is dropped
    /// and one at 10.5 is answered. Dropped taps do not prolong the rest, as _answered only moves
    /// when a tap is answered.
    /// </summary>
    private const float ButtonRest = 0.5f;

    public SkinController? skinController;

    private Button? menuSkins;
    private Image? menuSkinsNew;
    private bool isShowingSkinIcons;

    /// <summary>There are such things in this room.</summary>
    private bool _areIconsSeen;
    private IOverlay? _icons;
    private SkinController? _currentSkinControllerInstance;
    private Skin? _skinItem;
    private float _answered = float.MinValue;

    public event Action<SkinTag>? OnSkinSelected;

    public event Action? OnControllerEnabled;

    /// <summary>Also when no picker was open.</summary>
    public event Action? OnControllerDisabled;

    /// <summary>The picker is.</summary>
    bool IOverlay.IsOpen => _currentSkinControllerInstance != null;

    bool IOverlay.MakesWay => true;

    public void ToggleSkinButtons() => SetActiveSkinButtons(!isShowingSkinIcons);

    /// <summary>Shows or hides the icons of the room. After that, no look is news any more.</summary>
    public void SetActiveSkinButtons(bool active)
    {
        HideController();
        var gifts = GetGiftSkins();
        var isAnyShown = false;
        foreach (var thing in SkinsInRoom)
        {
            foreach (var gift in gifts) thing.AddSkin(gift.skinTag, save: true);
            if (!thing.SetActive(active)) continue;

            isAnyShown = true;
            // Has to read the news before they are cleared below, or no icon would be marked as
            // new.
            thing.MarkIcon(isNew: Array.Exists(thing.skinTags, skinTag => skinTag != null && _lastReceivedSkinTags.Contains(skinTag.Name)));
        }

        _areIconsSeen = active && isAnyShown;
        if (_areIconsSeen) Overlays.Add(_icons ??= new Icons(this), folds: false);
        _lastReceivedSkinTags.Clear();
        SaveLastReceivedSkins();
        // Hiding is always recorded, showing only if some icon came up. In a room where nothing
        // can be shown, the old state therefore stays in the field, in the preference and on the
        // button.
        if (!active || isAnyShown)
        {
            isShowingSkinIcons = active;
            Preferences.Set(KEY_SKIN_MENUBUTTON, active.ToString());
        }

        data!.SetupMenuButton(isShowingSkinIcons);
    }

    public void ShowController(Skin skinItem, Vector2 position, SkinTag[] skinTags)
    {
        HideController();
        if (skinController is null) return;

        OrderedDictionary<SkinTag, Sprite?> looks = [];
        // The picker gets each look once, in the order of its first appearance: tags A, null, B, A
        // become A, B.
        foreach (var skinTag in skinTags.Where(static skinTag => skinTag != null)) looks.TryAdd(skinTag, GetIcon(skinTag));

        _skinItem = skinItem;
        _currentSkinControllerInstance = Copy(skinController, position, Quaternion.Identity, managerRunner!.GameObject.Scene);
        _currentSkinControllerInstance.SetItemSkins(looks, skinItem.CurrentIndex);
        _currentSkinControllerInstance.OnSkinSelected += SkinController_OnSkinSelected;
        Overlays.Add(this);
        _currentSkinControllerInstance.PopIn();
        OnControllerEnabled?.Invoke();
    }

    public void HideController()
    {
        if (_currentSkinControllerInstance.OrNull() is { } picker)
        {
            picker.PopOut();
            DestroyNow(picker.GameObject);
        }

        (_currentSkinControllerInstance, _skinItem) = (null, null);
        OnControllerDisabled?.Invoke();
    }

    void IOverlay.Close() => HideController();

    internal bool IsPickingFor(Skin thing) => ReferenceEquals(_skinItem, thing) && _currentSkinControllerInstance != null;

    private void SetupSkinsMenu()
    {
        if ((menuSkins = data!.SetupSkinsMenu()) is not null)
        {
            menuSkinsNew = SkinsManagerData.BadgeOf(menuSkins);
            menuSkins.OnClicked += AnswerButton;
        }

        isShowingSkinIcons = ReadShowsIcons();
        data.SetupMenuButton(isShowingSkinIcons);
    }

    private void AnswerButton()
    {
        // A second tap would take back what the first one has done.
        if (Time.Now - _answered < ButtonRest) return;

        _answered = Time.Now;
        menuSkinsNew?.GameObject.SetActive(false);
        // With news waiting, a tap shows the icons even if they are shown already, so that the new
        // ones get their mark. That call deletes the news, and the next tap toggles as usual.
        SetActiveSkinButtons(hasNewSkin || !isShowingSkinIcons);
    }

    private bool RoomHasSkins(Room room) => _dailyGiftManager!.isInRoomWithGifts || ReadNames(KEY_SKIN_ROOMS).Contains(room.Name);

    /// <returns>Whether the room has the button.</returns>
    private bool ShowButtonIn(Room room)
    {
        var hasSkins = RoomHasSkins(room);
        menuSkins?.GameObject.SetActive(hasSkins);
        return hasSkins;
    }

    private void EnableSkinNotification()
    {
        if (menuSkinsNew?.Get<Animator>() is not { } badge) return;

        badge.GameObject.SetActive(hasNewSkin);
        if (hasNewSkin) badge.Play("Skin New");
    }

    /// <summary>The gifts of collected days that lie in this room.</summary>
    private List<DailyGiftSkin> GetGiftSkins()
    {
        List<DailyGiftSkin> gifts = [];
        // GiftIndex is the place of the last collected day: at 2 the days 0, 1 and 2 are taken, at
        // -1 none.
        foreach (var day in _dailyGiftManager!.data!.dailyGifts.Take(_dailyGiftManager.GiftIndex + 1))
        {
            if (day.reference?.Target is not { } thing) continue;

            if (thing.Get<DailyGiftSkin>() is { } gift) gifts.Add(gift);
            else Log.Warning($"{GetType().FullName} No {typeof(DailyGiftSkin).FullName} found on {thing}", thing);
        }

        return gifts;
    }

    private void SkinController_OnSkinSelected(SkinTag skinTag)
    {
        if (_skinItem.OrNull() is { } thing)
        {
            thing.Show(skinTag);
            thing.MarkIcon(isNew: false);
        }

        // Comes after the look is applied, because it clears _skinItem, and before the event, so
        // that listeners find the picker closed.
        HideController();
        OnSkinSelected?.Invoke(skinTag);
    }

    /// <summary>The back key puts them away before it leads out of the room.</summary>
    private sealed class Icons(SkinsManager skins) : IOverlay
    {
        /// <summary>
        /// Counts as closed while the room changes, although _areIconsSeen stays true until the
        /// next room has loaded.
        /// </summary>
        public bool IsOpen => skins is { _areIconsSeen: true, _roomManager.IsChangingRoom: false };

        public bool LeavesRoomFree => true;

        public void Close() => skins.SetActiveSkinButtons(false);
    }
}
