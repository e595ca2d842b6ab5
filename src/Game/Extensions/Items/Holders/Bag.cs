using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Makes a thing with a socket a container: it opens and shuts, takes what fits its opening, and wiggles when it is full.</summary>
public class Bag : Behaviour, IPutToRest
{
    private const float TurnDuration = 0.1f;

    public ForceVerticalItem forceVerticalItems;

    /// <summary>With anything but 0, things of any size go in.</summary>
    public float shrinkFactor;

    public bool openAndCloseOnTap;
    public bool autoCloseWhenMoved;
    public bool hideItemsWhenClosed;
    public GameObject? lidOpen;

    /// <summary>The bag is shut while this is shown.</summary>
    public GameObject? lidClosed;

    public AudioClip? fullAudio;

    private readonly Dictionary<SocketHandlerBase, Tween> _hops = [];
    private Draggable? draggable;
    private Socket? socket;

    /// <summary>Which things are stood on end.</summary>
    public enum ForceVerticalItem
    {
        Never = 0,
        Always = 1,

        /// <summary>Those that are wider than high.</summary>
        Dynamic = 2,
    }

    public bool IsOpen => lidClosed.OrNull() is not { IsActive: true };

    /// <summary>Whether it is the place of a shut bag, which is off until that is opened.</summary>
    public static bool IsShut(Socket place) => place.GetAbove<Bag>() is { IsOpen: false } bag && bag.socket == place;

    public void OpenBag() => OpenClose(true);

    public void CloseBag() => OpenClose(false);

    public void OpenOrCloseBag() => OpenClose(!IsOpen);

    public void OpenClose(bool active)
    {
        if (active) lidOpen.TakePlaceOf(lidClosed);
        else lidClosed.TakePlaceOf(lidOpen);
        if ((socket.OrNull() ?? GetBelow<Socket>(includeInactive: true)) is not { } inside) return;

        inside.TakeStock();
        inside.Enabled = active;
        if (hideItemsWhenClosed) inside.GameObject.SetActive(active);
    }

    public bool ShouldReceive(SocketHandlerBase handler, ZoneEventData? zoneData, DraggableEventData? draggableData)
    {
        if (socket!.IsBeingFilled) return true;
        if (!IsOpen) return false;
        if (!Maths.NearlyEqual(shrinkFactor, 0) || zoneData is null) return true;
        if ((handler as DraggableSocketHandler)?.GetReceivingCollider(socket, zoneData) is not { } opening) return true;

        var (room, item) = (opening.WorldBounds.Size, handler.CalculateBoundsFromRenderers());
        return IsTurned(item) ? room.x >= item.height && room.y >= item.width : room.x >= item.width && room.y >= item.height;
    }

    /// <summary>All that it holds hops twice.</summary>
    public void Wiggle()
    {
        EndHops();
        foreach (var held in socket.OrNull()?.elements ?? [])
        {
            _hops[held] = held.Transform.TweenLocalJump(held.Transform.LocalPosition, height: 0.2f, hops: 2, seconds: 0.4f);
        }
    }

    void IPutToRest.PutToRest() => EndHops();

    protected override void WhenStarted()
    {
        (draggable, socket) = (Get<Draggable>(), GetBelow<Socket>(includeInactive: true));
        if (draggable is null || socket is null)
        {
            Log.Error($"You need a {(draggable is null ? nameof(Draggable) : nameof(Socket))} for the Bag to function on {Name}!", this);
            StandDown();
            return;
        }

        socket.TakeStock();
        draggable.onPointerTap += Tapped;
        draggable.onPointerDrag += Dragged;
        socket.shouldReceiveSocketHandler += ShouldReceive;
        socket.Listen(Received, Removed);

        // A socket that has been hidden so far begins to listen later; it has to hear of a drop first.
        socket.SwapZone(socket.zone);
        if (socket.zone != null) socket.zone.onDraggableDrop += Dropped;
    }

    protected override void WhenDestroyed()
    {
        if (draggable == null || socket == null) return;

        draggable.onPointerTap -= Tapped;
        draggable.onPointerDrag -= Dragged;
        socket.shouldReceiveSocketHandler -= ShouldReceive;
        socket.StopListening(Received, Removed);
        if (socket.zone != null) socket.zone.onDraggableDrop -= Dropped;
    }

    private bool IsTurned(Rect item) => forceVerticalItems == ForceVerticalItem.Always || (forceVerticalItems == ForceVerticalItem.Dynamic && item.width > item.height);

    private void Received(Socket inside, SocketHandlerBase? handler)
    {
        if (handler is null || inside.IsBeingFilled || !IsTurned(handler.CalculateBoundsFromRenderers())) return;

        // As one of the thing's own movements, it ends when the thing is taken out again.
        handler.Get<Draggable>()?.TransformRotate(90, TurnDuration, 0, null, null);
    }

    private void Removed(Socket inside, SocketHandlerBase? handler)
    {
        if (handler is not null && _hops.Remove(handler, out var hop)) hop.Kill();
    }

    private void Dropped(ZoneEventData zoneEventData, DraggableEventData? draggableEventData)
    {
        if (socket!.Count < socket.maxAcceptedItems) return;
        if (draggableEventData?.draggable.OrNull()?.Get<SocketHandlerBase>() is { } dropped && socket.elements.Contains(dropped)) return;

        Wiggle();
        this.PlayHere(fullAudio);
    }

    private void Tapped(UpInputData inputData)
    {
        if (openAndCloseOnTap) OpenOrCloseBag();
    }

    private void Dragged(DragInputData inputData)
    {
        if (autoCloseWhenMoved && IsOpen) CloseBag();
    }

    private void EndHops()
    {
        foreach (var hop in _hops.Values) hop.Kill(complete: true);

        _hops.Clear();
    }
}
