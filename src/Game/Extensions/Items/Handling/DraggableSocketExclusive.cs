using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Keeps a socket from holding too many things of one family, or lets a thing sit there without taking a place.</summary>
public class DraggableSocketExclusive : Behaviour
{
    /// <summary>Gets the socket.</summary>
    public FrameworkEventTransform Received = new();

    /// <inheritdoc cref="Received"/>
    public FrameworkEventTransform Removed = new();

    /// <summary>The sockets that this is about.</summary>
    public SocketTag?[] socketTags = [];

    /// <summary>Things that share one of these compete.</summary>
    public KeyTag?[] keyTags = [];

    /// <summary>So many competitors may sit there; below 0 any number. With 0 no socket at all takes the thing.</summary>
    public int limit = 1;

    /// <summary>It takes no place.</summary>
    public bool outOfSocket;

    /// <summary>The source is the thing, the target the socket.</summary>
    public RawConditions.Block? conditions = new();

    private DraggableSocketHandler? handler;
    private Draggable? draggable;

    [Saved]
    private int overridenSocketMax;

    /// <summary>The socket that has no limit for the length of an attempt.</summary>
    private Socket? _widened;

    public event Action<DraggableSocketExclusive, Socket>? onRemoved;
    public event Action<DraggableSocketExclusive, Socket>? onReceived;

    public bool ShouldBeReceived(Socket socket, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData)
    {
        if (limit == 0) return false;
        if (limit < 0 || !socket.HasTag(socketTags)) return true;

        return CheckForExclusives(socket) < limit && conditions?.Check(GameObject, socket.GameObject) != false;
    }

    /// <summary>How many competitors hang in the socket, whether they take a place or not.</summary>
    public int CheckForExclusives(Socket socket)
    {
        var count = 0;
        for (var i = 0; i < socket.Transform.ChildCount; i++)
        {
            if (socket.Transform.GetChild(i).Get<DraggableSocketExclusive>() is not { IsLeaving: false } other || ReferenceEquals(other, this)) continue;
            if (!other.IsPreview() && CheckForKeyTags(other.keyTags)) count++;
        }

        return count;
    }

    public bool CheckForKeyTags(KeyTag?[] tags)
    {
        foreach (var own in keyTags)
        {
            if (own is not null && tags.Contains(own)) return true;
        }

        return false;
    }

    protected override void WhenCreated()
    {
        handler = Get<DraggableSocketHandler>();
        if (handler is null)
        {
            Log.Error($"{GetType().Name} needs a DraggableSocketHandler in order to function on <b> {Name}</b>!", this);
            return;
        }

        handler.shouldBeReceivedBySocket += ShouldBeReceived;
        handler.onBeforeRecevingTry += BeforeReceivingTry;
        handler.onAfterRecevingTry += AfterReceivingTry;
        handler.onReceivedBySocket += AfterReceived;
        handler.onRemovedFromSocket += AfterRemoved;
        draggable = Get<Draggable>();
        if (draggable is not null) draggable.onPointerMoved += Moved;
    }

    protected override void WhenDestroyed()
    {
        if (draggable != null) draggable.onPointerMoved -= Moved;
        if (handler == null) return;

        handler.shouldBeReceivedBySocket -= ShouldBeReceived;
        handler.onBeforeRecevingTry -= BeforeReceivingTry;
        handler.onAfterRecevingTry -= AfterReceivingTry;
        handler.onReceivedBySocket -= AfterReceived;
        handler.onRemovedFromSocket -= AfterRemoved;
    }

    private bool Concerns(Socket socket) => IsActiveAndEnabled && socket.HasTag(socketTags);

    private void BeforeReceivingTry(Socket socket)
    {
        // Nobody tells when an attempt of something that only hovers is over, so it gets no room made.
        if (!outOfSocket || !Concerns(socket) || _widened is not null || handler!.OnlyHoverAndDontReceive(socket)) return;

        (_widened, overridenSocketMax, socket.maxAcceptedItems) = (socket, socket.maxAcceptedItems, -1);
    }

    private void AfterReceivingTry(Socket socket)
    {
        if (ReferenceEquals(_widened, socket)) (_widened, socket.maxAcceptedItems) = (null, overridenSocketMax);
    }

    private void AfterReceived(Socket socket)
    {
        if (!Concerns(socket)) return;
        if (outOfSocket) socket.Forget(handler!);

        onReceived?.Invoke(this, socket);
        Received?.Invoke(socket.Transform);
    }

    private void AfterRemoved(Socket socket)
    {
        if (!Concerns(socket)) return;

        onRemoved?.Invoke(this, socket);
        Removed?.Invoke(socket.Transform);
    }

    /// <summary>It leaves like any other thing.</summary>
    private void Moved(DragInputData inputData)
    {
        if (outOfSocket && handler!.CurrentSocket is { } socket && Concerns(socket) && !socket.elements.Contains(handler)) socket.elements.Add(handler);
    }
}
