using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Opens a door for a finger and for what is held in it, and closes it when nobody has gone through.</summary>
[SavedLast]
public class DoorLeaf : Component
{
    /// <summary>By then it is known whether the player is leaving.</summary>
    private const float SecondsToClose = 0.2f;

    public GameObject? Closed;
    public GameObject? Open;

    private int _held;

    public void OpenUp() => Show(open: true);

    public void LetIn()
    {
        _held++;
        OpenUp();
    }

    public void LetOut()
    {
        _held--;
        CallLater(nameof(Close), SecondsToClose);
    }

    public void Close()
    {
        if (_held <= 0 && ManagerRunner.FindManager<RoomManager>()?.NextRoom is null) Show(open: false);
    }

    private void Show(bool open)
    {
        Closed.OrNull()?.SetActive(!open);
        Open.OrNull()?.SetActive(open);
    }
}
