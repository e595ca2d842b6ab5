using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Actions;

/// <summary>Lets one action work on whatever is carried into a zone or out of it.</summary>
public class ZoneActionTransmiter : Behaviour
{
    public Zone? zone;

    /// <summary>When there are any, the thing must fit sockets of one of them.</summary>
    public SocketTag[] tags = [];

    /// <summary>A thing that is taken out of a socket inside the zone has not come into it.</summary>
    public bool ignoreAfterRemovedFromSocket = true;

    public FrameworkEvent OnZoneEnter = new();
    public FrameworkEvent OnZoneExit = new();

    private readonly HashSet<DraggableSocketHandler> _watched = [];
    private bool _removingFromSocket;

    protected override void WhenStarted()
    {
        if (zone == null) zone = Get<Zone>();
        if (zone == null)
        {
            Log.Error($"{GetType().FullName} required zone missing from {Name}", this);
            return;
        }

        zone.onDraggableEnter += TellEnter;
        zone.onDraggableExit += TellExit;
    }

    protected override void WhenDestroyed()
    {
        foreach (var item in _watched) item.onRemovedFromSocket -= WhenRemovedFromSocket;
        if (zone == null) return;

        zone.onDraggableEnter -= TellEnter;
        zone.onDraggableExit -= TellExit;
    }

    private void TellEnter(ZoneEventData zoneData, DraggableEventData data)
    {
        var item = data.draggable.Get<DraggableSocketHandler>();

        // The finger that takes it out is noticed while it still lies there.
        if (!Enabled || (ignoreAfterRemovedFromSocket && (_removingFromSocket || item is { InSocket: true }))) return;
        if (!PointAt(OnZoneEnter, item)) return;

        if (ignoreAfterRemovedFromSocket) Watch(item!);
        OnZoneEnter.Invoke();
    }

    private void TellExit(ZoneEventData zoneData, DraggableEventData data)
    {
        if (!Enabled) return;

        _removingFromSocket = false;
        if (PointAt(OnZoneExit, data.draggable.Get<DraggableSocketHandler>())) OnZoneExit.Invoke();
    }

    private bool PointAt(FrameworkEvent wired, DraggableSocketHandler? item) =>
        wired.PointAt(item, () => tags.Length == 0 || item!.HasTag(tags) is not null);

    /// <summary>Listens to each thing once, however often it comes.</summary>
    private void Watch(DraggableSocketHandler item)
    {
        _watched.RemoveWhere(static known => known == null);
        if (_watched.Add(item)) item.onRemovedFromSocket += WhenRemovedFromSocket;
    }

    private void WhenRemovedFromSocket(Socket socket) => _removingFromSocket = true;
}
