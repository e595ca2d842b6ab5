using Framework.Core;

namespace Content.Common;

/// <summary>A sheet of a menu that one button brings out and another one, or the back key, puts away.</summary>
[SavedLast, Needs(typeof(AudioSource))]
public class PopUp : Behaviour, IOverlay
{
    private const float SecondsToOpen = 0.35f;
    private const float SecondsToClose = 0.18f;

    private float _dimming;

    /// <summary>Squeezed to nothing while it is away.</summary>
    public RectTransform? Sheet;

    /// <summary>Dims what lies behind the sheet, and keeps touches from it.</summary>
    public Image? Veil;

    public Button? Opener;

    public Button? Closer;

    public AudioClip? OpenSound;

    public AudioClip? CloseSound;

    public bool IsOpen { get; private set; }

    public void Open() => Show(true);

    public void Close() => Show(false);

    public void Toggle() => Show(!IsOpen);

    protected override void WhenCreated()
    {
        if (Sheet.OrNull() is { } sheet) sheet.LocalScale = Vector3.Zero;
        if (Veil.OrNull() is { } veil)
        {
            _dimming = veil.Alpha;
            Unveil(veil);
        }

        if (Opener.OrNull() is { } opener) opener.OnClicked += Toggle;
        if (Closer.OrNull() is { } closer) closer.OnClicked += Close;
    }

    /// <summary>It is shut when it shows again.</summary>
    protected override void WhenDisabled()
    {
        IsOpen = false;
        if (Veil.OrNull() is { } veil) Unveil(veil);
        if (Sheet.OrNull() is not { } sheet) return;

        sheet.KillTweens();
        sheet.LocalScale = Vector3.Zero;
    }

    private void Show(bool open)
    {
        if (IsOpen == open || Sheet.OrNull() is not { } sheet) return;

        IsOpen = open;
        if (open) Overlays.Add(this);
        this.Say(open ? OpenSound : CloseSound);
        sheet.TweenScale(open ? 1f : 0f, open ? SecondsToOpen : SecondsToClose).Ease(open ? Ease.OutBack : Ease.InQuad);
        if (Veil.OrNull() is not { } veil) return;

        veil.GameObject.SetActive(true);
        var fading = veil.TweenAlpha(open ? _dimming : 0, SecondsToClose);
        if (!open) fading.OnCompleted(() => Unveil(veil));
    }

    private static void Unveil(Image veil)
    {
        veil.KillTweens();
        veil.Alpha = 0;
        veil.GameObject.SetActive(false);
    }
}
