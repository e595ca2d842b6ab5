using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Makes a pair of one thing: put into a socket, it has copies of itself put into the sockets beside that. Whichever is pulled
/// out, the finger gets the thing itself and the copies go.
/// </summary>
public class DraggableTwins : Behaviour
{
    /// <summary>The sockets that get a copy.</summary>
    public SocketTag?[] cloneSockets = [];

    /// <summary>The sockets in which it has copies; none for all.</summary>
    public SocketTag?[] originalSocketTags = [];

    /// <summary>So many levels above its socket the search for the others begins; at least one.</summary>
    public int nthSocketParent;

    public SocketHandlerBase? socketHandlerBase;
    public List<DraggableTwins> clones = [];

    /// <summary>What this is a copy of.</summary>
    public DraggableTwins? original;

    /// <summary>A copy on its way out, which has nothing more to say.</summary>
    private bool _isDismissed;

    /// <param name="silent">Their sockets are not told.</param>
    public void DestroyClones(bool silent)
    {
        var leaving = clones.ToArray();
        clones.Clear();
        foreach (var clone in leaving) clone.OrNull()?.Dismiss(silent);
    }

    /// <summary>One more picture of each copy, which nobody keeps track of.</summary>
    public void InstantiateClones()
    {
        if (!Enabled) return;

        foreach (var clone in clones.ToArray())
        {
            if (clone == null) continue;

            if (clone.socketHandlerBase.OrNull()?.CurrentSocket is { } socket) Copy(clone, socket.Transform);
            else Log.Info($"{this} can not reinstantiate clone {clone.Name}!", this);
        }
    }

    protected override void WhenCreated()
    {
        if (socketHandlerBase == null) socketHandlerBase = Get<SocketHandlerBase>();
        if (socketHandlerBase is null)
        {
            Log.Error($"{Name} missing SocketHandlerBase component!", this);
            return;
        }

        socketHandlerBase.onReceivedBySocket += Draggable_ReceivedBySocket;
        socketHandlerBase.onRemovedFromSocket += Draggable_RemovedFromSocket;
    }

    protected override void WhenDestroyed()
    {
        if (socketHandlerBase == null) return;

        socketHandlerBase.onReceivedBySocket -= Draggable_ReceivedBySocket;
        socketHandlerBase.onRemovedFromSocket -= Draggable_RemovedFromSocket;
    }

    protected virtual void Draggable_ReceivedBySocket(Socket socket)
    {
        if (!Enabled) return;

        if (original == null) MakeClones(socket);
        else if (this.HidesOthers()) socket.DeactivateAllElements([socketHandlerBase!]);
    }

    protected virtual void Draggable_RemovedFromSocket(Socket socket)
    {
        if (!Enabled || _isDismissed) return;

        // Whoever wears the pair may be leaving the room, with both.
        if (socket.IsLeaving) return;

        if (original.OrNull() is not { } source)
        {
            if (Get<Draggable>() is { IsInHand: true }) clones.ForEach(static clone => clone.OrNull()?.LeaveTrace());
            DestroyClones(silent: false);
            return;
        }

        _isDismissed = true;
        source.Transform.Position = Transform.Position;
        source.socketHandlerBase!.DiscardFromCurrentSocket(drop: true);
        if (this.IsPreview() || Get<Draggable>() is not { IsInHand: true } pulled) return;

        // It is on its way to the floor already.
        source.Transform.Position = Transform.Position;
        if (source.Transform.ChildCount > 0) source.Transform.GetChild(0).KillTweens(complete: true);
        source.Get<Draggable>()?.TakeFinger(pulled, Transform.Position);
    }

    private void MakeClones(Socket socket)
    {
        if (clones.Exists(static clone => clone != null) || (originalSocketTags.Length > 0 && !socket.HasTag(originalSocketTags))) return;

        DestroyClones(silent: true);
        if (socket.Transform.GetNthParent(nthSocketParent) is not { } top)
        {
            Log.Error($"{Name} socket has no parent", this);
            return;
        }

        foreach (var other in top.GetAllBelow<Socket>(includeInactive: true))
        {
            if (other == null || ReferenceEquals(other, socket) || !other.HasTag(cloneSockets)) continue;
            if (!PutCloneInto(other)) Log.Warning($"{this} unable to add clone to {socket.Name}", this);
        }
    }

    private bool PutCloneInto(Socket socket)
    {
        var clone = Copy(this, socket.Transform);
        clone.SetLocalScale(1);
        (clone.original, clone.clones, clone.socketHandlerBase!.CurrentSocket) = (this, [], null);

        // The pair is heard once.
        var volume = socket.receiveData.receiveVolume;
        socket.receiveData.receiveVolume = 0;
        var setting = new ReceivingSetting { disableTweens = true, ignoreMaxLimit = this.IsPreview(), addToElementList = !this.IsPreview() };
        var isTaken = socket.TryToReceive(clone.socketHandlerBase, null, null, setting);
        socket.receiveData.receiveVolume = volume;

        if (isTaken) clones.Add(clone);
        else DestroyNow(clone.GameObject);

        return isTaken;
    }

    private void Dismiss(bool silent)
    {
        var isOnItsWayOut = _isDismissed;
        _isDismissed = true;
        if (socketHandlerBase.OrNull() is { CurrentSocket: { } socket } handler)
        {
            if (this.HidesOthers()) socket.ActivateAllElements();

            if (silent)
            {
                socket.Forget(handler);
                handler.ForgetSocket();
            }
            else if (!isOnItsWayOut)
            {
                handler.DiscardFromCurrentSocket(drop: true);
            }
        }

        Destroy(GameObject);
    }
}
