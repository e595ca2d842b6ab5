using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.DraggableActions;

/// <summary>
/// An effect on a thing that can be carried. It executes when something happens to the thing (a touch, a tap, a zone, a
/// socket) and reverts when that is over.
/// </summary>
public abstract class DraggableActionBase : DraggableEventSubscriber
{
    [Saved]
    protected Transform? _target;

    public TriggerType triggerType;

    /// <summary>When there are any, only sockets with one of these tags count.</summary>
    public SocketTag[] triggeringSocketTags = [];

    public bool isOn;

    /// <summary>The thing is in the state that executes.</summary>
    public bool isActivated;

    public bool ignoreConditions;

    /// <summary>The thing is the source; the zone, socket or anchor the target.</summary>
    public RawConditions.Block? rawConditions = new();

    /// <summary>Gets the zone, socket or anchor just before the effect starts.</summary>
    public FrameworkEventTransform SendDynamicTarget = new();

    /// <summary>What the thing leans to while that keeps the effect on.</summary>
    private Transform? _anchor;

    public enum TriggerType
    {
        /// <summary>On while it is held.</summary>
        PointerDownUp = 0,

        /// <summary>Each tap turns it over.</summary>
        TapToggle = 10,

        /// <summary>Each tap executes; nothing reverts.</summary>
        SimpleTap = 15,
        ZoneEnterExit = 20,

        /// <summary>On while it is held over a socket.</summary>
        SocketEnterExit = 30,

        /// <summary>On while it leans towards a socket.</summary>
        SocketSnapUnsnap = 35,

        /// <summary>On while it is in a socket.</summary>
        SocketReceiveRemove = 40,
    }

    /// <summary>What the effect acts on: the first part of the thing itself, or the object that the action sits on.</summary>
    public Transform Target
    {
        get
        {
            if (_target != null) return _target!;

            var isOnItem = Owner is { } item && item.GameObject == GameObject;
            return _target = isOnItem && Transform.ChildCount > 0 ? Transform.GetChild(0) : Transform;
        }
        set => _target = value;
    }

    public virtual void Execute() => isOn = true;

    public virtual void Revert() => isOn = false;

    protected override void OnPointerDown(DownInputData inputData)
    {
        if (triggerType != TriggerType.PointerDownUp) return;

        isActivated = true;
        Execute();
    }

    protected override void OnPointerUp(UpInputData inputData)
    {
        isActivated = false;
        if (triggerType == TriggerType.PointerDownUp) Revert();
    }

    protected override void OnPointerTap(UpInputData inputData)
    {
        isActivated = false;
        if (!inputData.isTap) return;

        if (triggerType == TriggerType.SimpleTap)
        {
            Execute();
            isOn = false;
        }
        else if (triggerType == TriggerType.TapToggle)
        {
            if (isOn) Revert();
            else Execute();
        }
    }

    protected override void OnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (triggerType == TriggerType.ZoneEnterExit) ExecuteFor(zoneEventData.Zone);
    }

    protected override void OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        isActivated = false;
        if (triggerType == TriggerType.ZoneEnterExit) RevertFor(zoneEventData.Zone);
    }

    protected override void OnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (triggerType == TriggerType.SocketEnterExit && HasTag(socket)) ExecuteFor(socket);
    }

    protected override void OnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // It may lean to the next place already.
        if (_anchor != null && !ReferenceEquals(_anchor, socket.receiveData.snapTransform)) return;

        _anchor = null;
        isActivated = false;
        if (triggerType is TriggerType.SocketEnterExit or TriggerType.SocketSnapUnsnap && HasTag(socket)) RevertFor(socket);
    }

    protected override void OnSocketReceived(Socket socket)
    {
        if (triggerType == TriggerType.SocketReceiveRemove && HasTag(socket)) ExecuteFor(socket);
    }

    protected override void OnSocketRemove(Socket socket)
    {
        isActivated = false;
        if (triggerType == TriggerType.SocketReceiveRemove && HasTag(socket)) RevertFor(socket);
    }

    protected override void OnSnappedToSocket(Transform anchor)
    {
        if (triggerType != TriggerType.SocketSnapUnsnap) return;
        if (anchor.TryGet<Socket>(out var socket) && !HasTag(socket)) return;

        if (ExecuteFor(anchor)) _anchor = anchor;
    }

    private bool HasTag(Socket socket) => triggeringSocketTags.Length == 0 || socket.HasTag(triggeringSocketTags);

    private bool ExecuteFor(Component? place)
    {
        if (place == null || !ConditionsHold(place!)) return false;

        isActivated = true;
        SendDynamicTarget?.Invoke(place.Transform);
        Execute();
        return true;
    }

    private void RevertFor(Component? place)
    {
        if (place == null || !ConditionsHold(place!)) return;

        SendDynamicTarget?.Invoke(place.Transform);
        Revert();
    }

    private bool ConditionsHold(Component place) => rawConditions?.Check(Owner?.GameObject, place.GameObject) ?? true;
}
