using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>Sends wanderers after whatever is held over its socket.</summary>
[SavedLast]
public class Zorvi1MovementFollowTargetReceiver : Behaviour
{
    /// <summary>Else they go once, to where the thing came in.</summary>
    public bool repeatFollowOrder;

    public float followOrderIntervall = 0.5f;
    public Vector3 followOffset;
    public Zorvi1Movement?[] items = [];

    private Socket? socket;

    protected override void WhenStarted()
    {
        socket = GetBelow<Socket>(includeInactive: true);
        socket?.onEnteringOverSocket += StartFollow;
        socket?.onExitingFromSocket += StopFollow;
    }

    protected override void WhenDestroyed()
    {
        socket?.onEnteringOverSocket -= StartFollow;
        socket?.onExitingFromSocket -= StopFollow;
    }

    private void StartFollow(Socket over, SocketHandlerBase bait, ZoneEventData zone, DraggableEventData drag)
    {
        if (repeatFollowOrder) StartRoutine(KeepOrdering(bait.Transform));
        else Order(bait.Transform);
    }

    private void StopFollow(Socket over, SocketHandlerBase bait, ZoneEventData zone, DraggableEventData drag) => StopRoutines();

    private IEnumerator KeepOrdering(Transform bait)
    {
        while (bait != null)
        {
            yield return Wait.Seconds(followOrderIntervall);
            Order(bait);
        }
    }

    private void Order(Transform? bait)
    {
        if (bait == null) return;
        foreach (var wanderer in items) wanderer.OrNull()?.MoveTo(bait.Position + followOffset, 0);
    }
}
