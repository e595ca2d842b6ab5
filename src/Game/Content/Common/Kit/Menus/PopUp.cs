using Framework.Core.Managers;

namespace Content.Common;

/// <summary>A sheet of a menu that one button brings out and another one, or the back key, puts away.</summary>
[SavedLast, Needs(typeof(AudioSource))]
public class PopUp : Behaviour
{
    private const float SecondsToOpen = 0.35f;
    private const float SecondsToClose = 0.18f;

    private ManagerRunner? _runner;

    /// <summary>Squeezed to nothing while it is away.</summary>
    public RectTransform? Sheet;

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
        if (Opener.OrNull() is { } opener) opener.OnClicked += Toggle;
        if (Closer.OrNull() is { } closer) closer.OnClicked += Close;
    }

    protected override void WhenStarted()
    {
        _runner = ManagerRunner.FindManagerRunner();
        if (_runner is not null) _runner.takesBackKey += CloseIfOpen;
    }

    /// <summary>Hidden, it takes no back key, and it is shut when it shows again.</summary>
    protected override void WhenDisabled()
    {
        IsOpen = false;
        if (Sheet.OrNull() is not { } sheet) return;

        sheet.KillTweens();
        sheet.LocalScale = Vector3.Zero;
    }

    protected override void WhenDestroyed()
    {
        if (_runner is not null) _runner.takesBackKey -= CloseIfOpen;
    }

    private bool CloseIfOpen()
    {
        if (!IsOpen) return false;

        Close();
        return true;
    }

    private void Show(bool open)
    {
        if (IsOpen == open || Sheet.OrNull() is not { } sheet) return;

        IsOpen = open;
        this.Say(open ? OpenSound : CloseSound);
        sheet.TweenScale(open ? 1f : 0f, open ? SecondsToOpen : SecondsToClose).Ease(open ? Ease.OutBack : Ease.InQuad);
    }
}
