using Framework.Core.Skins;

namespace Framework.Core.Managers;

/// <summary>All looks of a game, and the button that shows which things have a choice.</summary>
[NotSaved]
public class SkinsManagerData : DataAsset
{
    /// <summary>Players have their looks by the places in this list: only ever append.</summary>
    public List<SkinData> skins = [];

    private Button? button;

    /// <summary>Its first child is the badge.</summary>
    [DesignerSet] private Button? menuButton = null;

    /// <summary>While the icons are hidden.</summary>
    [DesignerSet] private Sprite? buttonSprite0 = null;

    /// <summary>While they are shown.</summary>
    [DesignerSet] private Sprite? buttonSprite1 = null;

    [DesignerSet] private AudioClip? buttonSound = null;
    [DesignerSet] private Sprite? notificationSprite = null;

    /// <summary>Puts the button on the canvas, hidden.</summary>
    public Button? SetupSkinsMenu()
    {
        if (CanvasLayers.Find(ManagerRunner.FindManagerRunner(), CanvasLayers.Skins) is not { } layer)
        {
            Log.Error("Parent GameObject not found for Skins Button!");
            return null;
        }

        if (menuButton is null)
        {
            Log.Error("Null Button prefab given for <b>SkinManagerData</b>!");
            return null;
        }

        button = CanvasLayers.Lay(menuButton, layer);
        button.Name = menuButton.Name;
        button.OnClicked += () => SoundManager.GetSoundManager()?.Play(buttonSound);
        SetupMenuButton(false);
        if (BadgeOf(button) is { } badge) badge.Sprite = notificationSprite;
        button.GameObject.SetActive(false);
        return button;
    }

    public void SetupMenuButton(bool buttonState)
    {
        if (button.OrNull()?.Get<Image>() is { } picture) picture.Sprite = buttonState ? buttonSprite1 : buttonSprite0;
    }

    /// <summary>What the parcel of a sister game holds.</summary>
    public SkinData[] GetSkinDataByGameBundleID(string? id)
    {
        SkinData[] found = [.. skins.Where(skin => skin.gameBundleID == id).Distinct()];
        if (found.Length == 0 && !string.IsNullOrEmpty(id) && !id.Contains("home"))
        {
            Log.Warning($"Skin not found in the SkinsManagerData with the game bundle id of <b>{id}</b>!", this);
        }

        return found;
    }

    public SkinData? GetSkinByTag(string skinTag) => skins.Find(skin => skin.skinTag?.Name == skinTag);

    internal static Image? BadgeOf(Button button) => button.Transform.Children is [var first, ..] ? first.Get<Image>() : null;
}
