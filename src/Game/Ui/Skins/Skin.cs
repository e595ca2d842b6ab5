using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.Skins;

/// <summary>
/// Lets a thing change its look. Which looks it has received is kept with the game, under the thing's name; which of them
/// it wears is kept with the room.
/// </summary>
public class Skin : Behaviour
{
    /// <summary>All that it can ever wear.</summary>
    public SkinTag[] skinTags = [];

    public SpriteRenderer?[] spriteRenderers = [];

    /// <summary>A <see cref="Clickable"/> that opens the picker. Its first child is the plain mark, its second the one for news.</summary>
    public SpriteRenderer? skinReceivedIcon;

    /// <summary>So many of the first looks it has from the start.</summary>
    public int defaultSkins = 1;

    [NotSaved]
    public Action? OnSkinReceived;

    [NotSaved]
    public Action? OnSkinChanged;

    public FrameworkEvent SkinReceived = new();

    /// <summary>Once for each picture that changes.</summary>
    public FrameworkEvent SkinChanged = new();

    [Saved]
    private int _currentIndex;

    [Saved]
    private SkinTag[] _skinsReceived = [];

    private SkinsManager? _skinsManager;

    public int ReceivedSkinsCount => _skinsReceived.Length;

    /// <summary>In the order of their coming.</summary>
    public SkinTag[] SkinsReceived => _skinsReceived;

    /// <summary>Which of the received looks it wears.</summary>
    public int CurrentIndex => _currentIndex;

    public bool HasTag(SkinTag? skinTag) => Array.Exists(skinTags, listed => listed == skinTag);

    public bool Received(SkinTag? skinTag) => Array.Exists(_skinsReceived, received => received == skinTag);

    /// <returns>False when it has that look already, or cannot wear it.</returns>
    public bool AddSkin(SkinTag? skintag, bool save)
    {
        if (skintag == null || !HasTag(skintag) || FindManager() is not { } skins || Received(skintag)) return false;

        EventPair.Raise(OnSkinReceived, SkinReceived);
        _skinsReceived = [.. _skinsReceived, skintag!];
        if (save) skins.SaveSkin(Name, _skinsReceived);
        skins.AddLastReceivedSkin(skintag!);
        return true;
    }

    public void Show()
    {
        if (FindManager() is not { } skins || _skinsReceived.Length == 0) return;
        if (_currentIndex < 0 || _currentIndex >= _skinsReceived.Length) _currentIndex = 0;

        foreach (var (picture, sprite) in spriteRenderers.Zip(skins.GetSprites(_skinsReceived[_currentIndex])))
        {
            EventPair.Raise(OnSkinChanged, SkinChanged);
            if (picture != null) picture.Sprite = sprite;
        }
    }

    public void Show(SkinTag skinTag) => Show(Array.FindLastIndex(_skinsReceived, received => received == skinTag));

    public void Show(int index)
    {
        _currentIndex = index;
        if (index >= 0) Show();
    }

    /// <summary>Shows or hides the icon. Without a choice of looks it is not shown.</summary>
    /// <returns>Whether it was shown.</returns>
    public bool SetActive(bool active)
    {
        if (active && _skinsReceived.Length < 2) return false;

        ShowIcon(active);
        return active;
    }

    public void EnableReceivedIcon() => ShowIcon(true);

    /// <summary>An icon with only one mark shows it either way.</summary>
    internal void MarkIcon(bool isNew)
    {
        if (skinReceivedIcon.OrNull()?.Transform is not { ChildCount: > 0 } icon) return;

        icon.GetChild(0).GameObject.SetActive(!isNew || icon.ChildCount == 1);
        if (icon.ChildCount > 1) icon.GetChild(1).GameObject.SetActive(isNew);
    }

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner(GameObject.Scene) is null)
        {
            Log.Warning($"{GetType().FullName} null manager runner. Find a framework dev! ", this);
            return;
        }

        // A sister game without skins shows the look that the room was left in, but no icon that does nothing.
        ShowIcon(FindManager() is not null && _skinsReceived.Length > 1);
        if (_skinsManager is null) return;

        if (skinReceivedIcon.OrNull()?.Get<Clickable>() is { } icon) icon.onPointerTap += SkinIcon_onPointerTap;
        Show();
    }

    /// <summary>A hidden thing has had no first frame, and must not store a new look over those that it has not read yet.</summary>
    private SkinsManager? FindManager()
    {
        if (_skinsManager is not null) return _skinsManager;
        if (ManagerRunner.FindManagerRunner(GameObject.Scene)?.GetManager<SkinsManager>() is not { IsAtWork: true } skins) return null;

        _skinsManager = skins;
        AddStoredSkins(skins);
        if (_skinsReceived.Length < defaultSkins) AddDefaultSkins();
        return skins;
    }

    private void AddStoredSkins(SkinsManager skins)
    {
        var all = skins.GetSkins();
        foreach (var index in skins.LoadSkin(Name))
        {
            if (all.ElementAtOrDefault(index) is { } skin) AddSkin(skin.skinTag, save: false);
            else Log.Error($"Index <b>{index}</b> is out of range for Skin <b>{Name}</b>", this);
        }
    }

    private void AddDefaultSkins()
    {
        if (skinTags.Length == 0)
        {
            Log.Warning($"{GetType().FullName} No default skin(s) for {Name} Make sure the first skin tag is set and the skin manager is setup properly!", this);
        }

        foreach (var skinTag in skinTags.Take(defaultSkins)) AddSkin(skinTag, save: true);
    }

    private void ShowIcon(bool shown) => skinReceivedIcon.OrNull()?.GameObject.SetActive(shown);

    private void SkinIcon_onPointerTap(UpInputData inputData)
    {
        if (_skinsManager!.IsPickingFor(this)) _skinsManager.HideController();
        else _skinsManager.ShowController(this, Transform.Position, _skinsReceived);
    }
}
