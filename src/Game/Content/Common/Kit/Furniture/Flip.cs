namespace Content.Common;

/// <summary>Shows one set of its parts or the other, by turns: a door, a lamp, a window by day and by night.</summary>
[SavedLast]
public class Flip : Touchable
{
    public GameObject[] Closed = [];

    public GameObject[] Open = [];

    /// <summary>Boards and boxes that are seen, with all they hold, only while it is open.</summary>
    public GameObject[] Inside = [];

    public bool IsOpen;

    public AudioClip? OpenSound;

    public AudioClip? CloseSound;

    public override void Tap()
    {
        IsOpen = !IsOpen;
        Show();
        this.Say(IsOpen ? OpenSound : CloseSound);
        Transform.KillTweens(complete: true);
        Transform.PunchScale(new Vector3(0.03f, -0.03f, 0), 0.3f, vibrato: 5);
    }

    // Only now everything has come to rest that belongs inside.
    protected override void WhenStarted() => Show();

    private void Show()
    {
        Closed.SetActive(!IsOpen);
        Open.SetActive(IsOpen);
        Inside.SetActive(IsOpen);
        FitArea();
    }
}
