using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>Dyes the garment in its socket, or prints a pattern on it. This is its panel: two modes, and a choice in each.</summary>
[SavedLast]
public partial class Zorvi1ClothMachine : Behaviour
{
    private const float OutOfView = 100;

    private static readonly Color s_dimmed = new(1, 1, 1, 0.5f);

    public Socket? torsoSocket;
    public BoxCollider2D? stickerButtonCollider;
    public Clickable? colorClickable;

    /// <summary>The two panels; the one in use hangs at y 0.</summary>
    public Transform? colorSelect;

    /// <summary>Holds a scrollable whose only pictures are the swatches.</summary>
    public Transform? patternSelect;

    public Transform? buttonGlow;
    public ParticleSystemEntity? particleEntity;
    public ParticleSystemEntity? particleEntityPattern;
    public SpriteRenderer? colorButton;
    public SpriteRenderer? patternButton;

    /// <summary>Covers the pattern button for a garment that takes none.</summary>
    public SpriteRenderer? blockSticker;

    public Sprite?[] patterns = [];
    public Sprite?[] patternsFolded = [];

    /// <summary>So many scroll steps are added to the index of a swatch.</summary>
    public int patternsInRow;

    public bool isPattern;

    /// <summary>Clear while none is chosen.</summary>
    private Color currentColor;

    private int currentIndex;
    private Scrollable? scroll;
    private int patterLenght;

    public void SelectColors() => Select(pattern: false);

    public void SelectPatterns() => Select(pattern: true);

    public void SelectNextPattern() => currentIndex = currentIndex + 1 < patterLenght ? currentIndex + 1 : 0;

    public void SelectPrevPattern() => currentIndex = currentIndex > 0 ? currentIndex - 1 : patterLenght - 1;

    /// <summary>Colours have no order; arrows that serve both panels may call it.</summary>
    public void SelectNextColor()
    {
    }

    /// <inheritdoc cref="SelectNextColor"/>
    public void SelectPrevColor()
    {
    }

    public void ChangePatternIndex(int index)
    {
        if (scroll != null) currentIndex = index + patternsInRow * scroll.scroll;
    }

    /// <summary>Chooses what the colour holder beside the swatch says.</summary>
    public void ChangeColor(SpriteRenderer? swatch)
    {
        if (swatch.OrNull()?.Get<DataHolderColor>() is { } holder) ChangeColor(holder.GetValue(), holder.Transform);
    }

    public void ChangeColor(Color color, Transform? target)
    {
        currentColor = color;
        if (target != null) PutGlow(target, Vector3.Zero);
    }

    public void MakeChange()
    {
        if (isPattern) ChangePattern(currentIndex);
        else ChangeClothColor(currentColor);
    }

    public void PlayParticle()
    {
        if (!isPattern) particleEntity.OrNull()?.Play();
        else if (particleEntityPattern != null && HasPattern()) particleEntityPattern.Play();
    }

    public void OnReceive() => OfferPatterns(HasPattern());

    /// <summary>Not for the socket's own event: printing takes the garment out and back, which would end the pattern mode.</summary>
    public void OnRemove() => OfferPatterns(false);

    protected override void WhenStarted()
    {
        // The ring may have been saved on a swatch, and is none itself.
        Select(isPattern);
        scroll = patternSelect.OrNull()?.GetBelow<Scrollable>();
        var swatches = scroll?.GetAllBelow<SpriteRenderer>(includeInactive: true) ?? [];
        patterLenght = swatches.Count;
        if (patterns.Length == patternsFolded.Length)
        {
            foreach (var (swatch, pattern) in swatches.Zip(patterns)) swatch.Sprite = pattern;
        }

        torsoSocket.Watch(GarmentReceived, GarmentRemoved);
    }

    protected override void WhenDestroyed() => torsoSocket.StopListening(GarmentReceived, GarmentRemoved);

    private void GarmentReceived(Socket socket, SocketHandlerBase? garment)
    {
        Log.Info(garment?.Name ?? "", this);
        OnReceive();
    }

    private void GarmentRemoved(Socket socket, SocketHandlerBase? garment) => Log.Info(garment?.Name ?? "", this);

    private void OfferPatterns(bool offered)
    {
        blockSticker.OrNull()?.Enabled = !offered;
        stickerButtonCollider.OrNull()?.Enabled = offered;
        if (!offered) SelectColors();
    }

    private void Select(bool pattern)
    {
        isPattern = pattern;
        colorSelect.OrNull()?.SetLocalYPosition(pattern ? OutOfView : 0);
        patternSelect.OrNull()?.SetLocalYPosition(pattern ? 0 : OutOfView);
        colorButton.OrNull()?.Color = pattern ? s_dimmed : Color.White;
        patternButton.OrNull()?.Color = pattern ? Color.White : s_dimmed;
        if ((pattern ? patternButton : colorButton).OrNull()?.Transform is { } button) PutGlow(button.Parent, button.LocalPosition);
    }

    private void PutGlow(Transform? parent, Vector3 place)
    {
        if (buttonGlow.OrNull() is not { } glow) return;
        glow.SetParent(parent, keepWorld: false);
        glow.LocalPosition = place;
    }
}
