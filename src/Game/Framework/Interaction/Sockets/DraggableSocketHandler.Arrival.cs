using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>The item's way into a socket and out of it.</summary>
public partial class DraggableSocketHandler
{
    private const float PlacedVolume = 0.3f;
    private const float StraightenDuration = 0.2f;

    private Socket? _socket;
    private Socket.ReceiveData? _receiveData;
    private ZoneEventData? _zoneEventData;

    /// <summary>It is on its way in, or there already with a finger on it that may yet carry it off.</summary>
    private bool draggableIsTweening;

    /// <summary>The socket that shows it already, so that it has no way to go there.</summary>
    internal Socket? SeenIn { get; set; }

    /// <summary>On its way into a socket.</summary>
    internal bool IsArriving => draggableIsTweening;

    private Tween _arrival;
    private Vector2 _place;

    public override void ReceivedBySocket(Socket socket, ZoneEventData? zoneEventData, Socket.ReceiveData? animationData)
    {
        if (!Enabled) return;

        _socket = socket;
        _zoneEventData = zoneEventData;
        var data = _receiveData = animationData ?? socket.receiveData.Duplicate();
        if (draggable == null) draggable = Get<Draggable>();

        Transform.KillTweens();
        Transform.LocalScale = Vector3.One;
        draggable.OrNull()?.ComeToRest();
        if (GetTagData(socket) is not { } entry) return;

        ColliderResizer(entry, active: true);
        _place = FindPlace(entry, data, socket, zoneEventData);
        if (data.snapDuration > 0 && !ReferenceEquals(SeenIn, socket) && data.snapTransform != null && draggable != null) MoveIntoPlace(draggable!, entry, data, socket);
        else PutIntoPlace(entry, socket);

        if (!socket.IsBeingFilled && draggable != null) socket.Get<ColliderMaterialEntity>()?.TriggerPlaced(Transform, draggable!, PlacedVolume);
    }

    /// <summary>Changes the colliders to what the kind of socket wants, or back.</summary>
    public void ColliderResizer(TagData? data, bool active)
    {
        if (data is null || draggable == null) return;

        originalColliderChanged = active;
        var (size, offset, support) = (originalDraggableColliderSize, originalDraggableColliderOffset, originalSupportColliderOffset);
        if (GetEffectValue(data, EffectModule.Type.ColliderSize, ref size))
        {
            if (!active) size = originalDraggableColliderSize;
            if (originalColliderIsCircle && draggable.draggableCollider is CircleCollider2D circle) circle.Radius = size.x;
            else if (draggable.draggableCollider is BoxCollider2D box) box.Size = size;
        }

        if (GetEffectValue(data, EffectModule.Type.ColliderOffset, ref offset) && draggable.draggableCollider != null)
        {
            draggable.draggableCollider.Offset = active ? offset : originalDraggableColliderOffset;
        }

        if (GetEffectValue(data, EffectModule.Type.SupportOffset, ref support) && draggable.supportCollider != null)
        {
            draggable.supportCollider.Offset = active ? support : originalSupportColliderOffset;
        }
    }

    public override void RemovingFromSocket(Socket socket)
    {
        // An arrival that is cut short by leaving never ends.
        draggableIsTweening = false;
        draggable.OrNull()?.CancelReceivingTransforms();
    }

    public override void RemovedFromSocket(Socket socket, bool setNullParent)
    {
        draggableIsTweening = false;
        _kept = null;
        if (setNullParent) Transform.SetParent(null);
        ColliderResizer(GetTagData(socket), active: false);
        SetFootSolid(socket, true);
        base.RemovedFromSocket(socket, setNullParent);
        (_socket, _receiveData, _zoneEventData) = (null, null, null);
    }

    public override bool DiscardFromCurrentSocket(bool drop)
    {
        if (CurrentSocket is not { } socket) return true;

        var zone = socket.zone.OrNull();
        if (!socket.TryToRemove(this, drop: false, supressErrors: true)) return false;
        if (drop)
        {
            // On a child it would stay as small as that is.
            Transform.SetParent(null);
            DropInFront(zone);
        }

        ForgetSocket();
        return true;
    }

    public override void DropInFront(Zone? zone)
    {
        if (draggable == null) return;

        draggable.CancelReceivingTransforms();
        var seen = draggable.GetSeenPlace();
        Transform.LocalEulerAngles = Transform.LocalEulerAngles with { z = 0 };
        Transform.LocalScale = Vector3.One;
        draggable.GlideFrom(seen);
        var wearer = FindWearer(zone);
        if (wearer is not null) draggable.FallBeside(wearer);
        else draggable.BeginFall(zone is null ? null : [.. draggable.GetCollidersToIgnore(zone, 5, "L_FLOOR")]);
        draggable.ComesByItself = wearer is null; // beside its wearer it has its place already
    }

    /// <summary>Puts right what has been saved askew on somebody.</summary>
    internal void Straighten()
    {
        if (CurrentSocket is { } socket && GetTagData(socket) is { } entry) TakeTurn(entry, socket);
    }

    /// <summary>Ends the way into a socket, if it is on one.</summary>
    internal void ArriveAtOnce()
    {
        if (draggableIsTweening && draggable is { IsInHand: false }) draggable.CancelReceivingTransforms();
    }

    /// <summary>Who wears or holds what is in this socket or zone. What lies in a bag or on a racket that somebody holds is not worn.</summary>
    internal static Component? FindWearer(Component? place) =>
        place.OrNull()?.GetAbove<IWearer>(includeInactive: true) is Component somebody
            && (place!.GetAbove<Draggable>(includeInactive: true) is not { } holder || ReferenceEquals(holder.GameObject, somebody.GameObject)) ? somebody : null;

    /// <summary>An item in a socket is neither put down nor dropped.</summary>
    protected virtual bool ShouldTryToDoPlacement(Vector2 worldPosition, int pointerIndex, bool discarded) => !InSocket;

    /// <summary>The first movement takes the item out.</summary>
    protected virtual void Dragged(DragInputData inputData)
    {
        if (CurrentSocket is not { } socket) return;

        if (socket.TryToRemove(this, drop: false, supressErrors: false)) Transform.TweenLocalTurn(0f, 0.1f);
        else EndArrivalInHand();
    }

    /// <summary>The item is in its place. Listeners may take it out again at once.</summary>
    protected virtual void ReceivedBySocketEnd()
    {
        if (_socket.OrNull() is not { } socket || _receiveData is not { } data) return;

        SetFootSolid(socket, false);
        base.ReceivedBySocket(socket, _zoneEventData, data);
        if (!ReferenceEquals(_socket, socket)) return;

        Sound(socket);
        snapDisabled = true;
        if (data.snapRotation) Transform.TweenLocalTurn(0f, StraightenDuration);
        CurrentSocket = socket;
        draggableIsTweening = false;
        socket.DispatchReceivedEvent(this);
    }

    /// <summary>What somebody wears or holds stands on nothing. Its foot would be an unseen peg that balls bounce off.</summary>
    private void SetFootSolid(Socket socket, bool solid)
    {
        if (draggable.OrNull()?.supportCollider.OrNull() is { } foot && FindWearer(socket) is not null) foot.Enabled = solid;
    }

    /// <summary>Where the item goes within the socket.</summary>
    private Vector2 FindPlace(TagData entry, Socket.ReceiveData data, Socket socket, ZoneEventData? zoneEventData)
    {
        var place = Vector2.Zero;
        GetEffectValue(entry, EffectModule.Type.Offset, ref place);
        if (data.snapTransform == null) return place;

        var collider = zoneEventData is not null ? GetReceivingCollider(socket, zoneEventData)
            : socket.colliders.FirstOrDefault() ?? socket.zone.OrNull()?.zoneCollider;
        return place + GetSnappingOffset(data, collider, socket);
    }

    /// <summary>In the socket, in degrees; none where it stays as it is held. What somebody wears or holds turns with them, even if they lay when it came.</summary>
    private static float? FindTurn(TagData entry, Socket socket)
    {
        var angle = 0f;
        return GetEffectValue(entry, EffectModule.Type.Rotation, ref angle) || socket.GetAbove<IWearer>(includeInactive: true) is not null ? angle : null;
    }

    private void TakeTurn(TagData entry, Socket socket)
    {
        if (FindTurn(entry, socket) is { } angle) Transform.LocalEulerAngles = Transform.LocalEulerAngles with { z = angle };
    }

    private void MoveIntoPlace(Draggable item, TagData entry, Socket.ReceiveData data, Socket socket)
    {
        var duration = data.snapDuration;
        GetEffectValue(entry, EffectModule.Type.ReceiveDuration, ref duration);
        if (FindTurn(entry, socket) is { } angle) item.TransformRotate(angle, duration, 0, data.easeCurve, null);
        var scale = Vector3.One;
        if (GetEffectValue(entry, EffectModule.Type.Scale, ref scale)) item.TransformScale(scale, duration, 0, data.easeCurve, null);

        draggableIsTweening = true;
        Transform.SetParent(socket.Transform);
        ShowBeforeBlankets(item, socket);
        _arrival = item.TransformOffset(_place, duration, 0, data.easeCurve, null).OnEnded(EndMovement);
    }

    /// <summary>What comes to somebody from a hand is seen in front until it is there, whatever lies over them.</summary>
    private static void ShowBeforeBlankets(Draggable item, Socket socket)
    {
        if (item.sortingGroup.OrNull() is not { } group || socket.GetAbove<IWearer>(includeInactive: true) is null) return;
        if (socket.FindOutermostGroup() is not { } place || place.SortingLayer != SortingLayerExtensions.Interactive) return;

        group.StandsAlone = true;
        group.SetDraggableSortingLayer();
    }

    private void PutIntoPlace(TagData entry, Socket socket)
    {
        Transform.SetParent(socket.Transform);
        Transform.LocalPosition = _place;
        TakeTurn(entry, socket);
        var scale = Vector3.One;
        if (GetEffectValue(entry, EffectModule.Type.Scale, ref scale)) Transform.LocalScale = scale;
        ReceivedBySocketEnd();
    }

    /// <summary>Whoever locks up or swallows what has arrived must not take it from a finger that has it again.</summary>
    private void EndMovement()
    {
        if (draggable.OrNull()?.sortingGroup.OrNull() is { StandsAlone: true } group)
        {
            group.StandsAlone = false;
            if (draggable is not { IsInHand: true }) group.SetInteractiveSortingLayer();
        }

        if (draggable is not { IsInHand: true }) EndArrival();
    }

    /// <summary>The item is put where it was going, if something else has ended its movement.</summary>
    private void EndArrival()
    {
        if (!draggableIsTweening || this == null) return;

        draggableIsTweening = false;
        _arrival.Kill();
        draggable!.CompleteReceivingTransforms();
        Transform.LocalPosition = _place;
        ReceivedBySocketEnd();
    }

    private void Sound(Socket socket)
    {
        if (draggable == null) return;

        var data = socket.receiveData;
        if (data.receiveSound == null)
        {
            draggable.PlayDropSound(socket.Transform, data.receiveVolume, null, force: false);
            return;
        }

        draggable.muteNextDropsound = true;
        draggable.PlayDropSound(socket.Transform, data.receiveVolume, data.receiveSound, force: true);
    }

    private void Leave(Draggable item) => DiscardFromCurrentSocket(drop: false);
}
