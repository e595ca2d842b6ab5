using Framework.Actions;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>A door that can be opened once each of its sockets holds a piece. It stays complete.</summary>
[SavedLast]
public sealed class Zorvi3PuzzleDoor : Behaviour
{
    public Socket?[] sockets = [];

    /// <summary>What opens it; off until then.</summary>
    public ActionGameObjectAnimator? doorColl;

    public SpriteRenderer? firstDoor;
    public Sprite? fullDoor;

    public void Execute()
    {
        firstDoor.OrNull()?.Sprite = fullDoor;
        foreach (var socket in sockets) socket.OrNull()?.GameObject.SetActive(false);
        doorColl.OrNull()?.Enabled = true;
    }

    protected override void WhenStarted()
    {
        foreach (var socket in sockets) socket.OrNull()?.onReceivedHandlerBase += CheckPuzzleCount;
    }

    protected override void WhenDestroyed()
    {
        foreach (var socket in sockets) socket?.onReceivedHandlerBase -= CheckPuzzleCount;
    }

    private void CheckPuzzleCount(Socket filled, SocketHandlerBase? piece)
    {
        if (Array.TrueForAll(sockets, static socket => socket.FirstHeld() is not null)) Execute();
    }
}
