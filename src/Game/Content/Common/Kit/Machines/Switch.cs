using Framework.Utility;

namespace Content.Common;

/// <summary>Is on or off and stays so: a lamp, a fountain, a curtain, a cupboard. What is wired to it follows.</summary>
[SavedLast, RunOrder(1)] // After the places inside, which put their things right before they are hidden.
public class Switch : Behaviour
{
    public bool IsOn;

    /// <summary>Shown only while it is on.</summary>
    public GameObject[] On = [];

    /// <summary>Shown only while it is off.</summary>
    public GameObject[] Off = [];

    /// <summary>Boards and boxes that are seen, with all they hold, only while it is on.</summary>
    public GameObject[] Inside = [];

    public AudioClip? OnSound;

    public AudioClip? OffSound;

    public FrameworkEvent TurnedOn = new();

    public FrameworkEvent TurnedOff = new();

    public void Toggle() => Set(!IsOn);

    public void TurnOn() => Set(true);

    public void TurnOff() => Set(false);

    /// <summary>Without its click, for a change that no finger has made.</summary>
    public void SetQuietly(bool on) => Set(on, isHeard: false);

    protected override void WhenCreated() => Show();

    // Only now everything has come to rest that belongs inside.
    protected override void WhenStarted() => Inside.SetActive(IsOn);

    private void Set(bool on, bool isHeard = true)
    {
        if (IsOn == on) return;

        IsOn = on;
        Show();
        Inside.SetActive(on);
        if (isHeard) this.Say(on ? OnSound : OffSound);
        (on ? TurnedOn : TurnedOff).Invoke();
    }

    private void Show()
    {
        On.SetActive(IsOn);
        Off.SetActive(!IsOn);
    }
}
