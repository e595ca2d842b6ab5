using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>A sheet of a menu that one button brings out and another one, or the back key, puts away.</summary>
[SavedLast, Needs(typeof(AudioSource))]
public class PopUp : Behaviour, IOverlay
{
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
        if (open) sheet.PopUp();
        else sheet.FoldAway();
        if (Veil.OrNull() is not { } veil) return;

        veil.GameObject.SetActive(true);
        if (open) veil.Dim(_dimming);
        else veil.Clear().OnCompleted(() => Unveil(veil));
    }

    private static void Unveil(Image veil)
    {
        veil.KillTweens();
        veil.Alpha = 0;
        veil.GameObject.SetActive(false);
    }
}
