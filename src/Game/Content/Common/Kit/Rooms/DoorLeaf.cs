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
    private Leaf? _leaf;
    private float _closingTime;
    private bool _isOpen;

    protected override void WhenStarted()
    {
        _way = Get<RoomNavigator>();
        _leaf = new Leaf(this, Hinge.Upright, [Closed], [Open], []);
    }

    protected override void WhenFrame()
    {
        if (_way.OrNull() is not { } way) return;

        if (way.IsAboutToSetOut)
        {
            _closingTime = Time.Now + SecondsToClose;
            if (!_isOpen) Turn(open: true);
        }
        else if (_isOpen && Time.Now > _closingTime && way.RoomManager?.NextRoom is null)
        {
            Turn(open: false);
        }
    }

    private void Turn(bool open)
    {
        _isOpen = open;
        _leaf!.Turn(open);
        if (open) this.Say(OpenSound);
    }
}
