using Services.UI;

/// <summary>
/// Dresses pop-ups with the game's own pictures. Each has an image of its own, and then those of its background, of OK and
/// of cancel. It runs before the permission check, which may hide a button that it counts.
/// </summary>
[RunOrder(-1)]
public class UITextureSetter : Behaviour
{
    public UIPopup?[] Popups = [];

    private GameInformations? _gameInformations;

    protected override void WhenStarted()
    {
        _gameInformations = GameInformations.Instance;
        if (Popups.Length > 0) SetupUI();
    }

    private void SetupUI()
    {
        if (_gameInformations?.UITextures?.PopupTextures is not { } textures) return;

        Sprite?[] sprites = [textures.Background?.Sprite, textures.ButtonOk?.Sprite, textures.ButtonCancel?.Sprite];
        foreach (var popup in Popups.OfType<UIPopup>())
        {
            foreach (var (image, sprite) in popup.GetAllBelow<Image>().Skip(1).Zip(sprites))
            {
                (image.Sprite, image.Color) = (sprite, Color.White);
                image.SetNativeSize();
            }
        }

        _gameInformations.ReleaseTextures();
    }
}
