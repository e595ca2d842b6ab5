using Framework.Core;

namespace Content.Common;

/// <summary>Keeps a door open while it is about to lead somewhere, and no longer: an open door is a promise.</summary>
[SavedLast]
public class DoorLeaf : Behaviour
{
    /// <summary>By then it is known whether the player is leaving.</summary>
    private const float SecondsToClose = 0.2f;

    public GameObject? Closed;
    public GameObject? Open;
    public AudioClip? OpenSound;

    private RoomNavigator? _way;
    private float _closingTime;

    private bool IsOpen => Open.OrNull() is { IsActive: true };

    protected override void WhenStarted() => _way = Get<RoomNavigator>();

    protected override void WhenFrame()
    {
        if (_way.OrNull() is not { } way) return;

        if (way.IsAboutToSetOut)
        {
            _closingTime = Time.Now + SecondsToClose;
            if (!IsOpen) Show(open: true);
        }
        else if (IsOpen && Time.Now > _closingTime && way.RoomManager?.NextRoom is null)
        {
            Show(open: false);
        }
    }

    private void Show(bool open)
    {
        Closed.OrNull()?.SetActive(!open);
        Open.OrNull()?.SetActive(open);
        if (open) this.Say(OpenSound);
    }
}
