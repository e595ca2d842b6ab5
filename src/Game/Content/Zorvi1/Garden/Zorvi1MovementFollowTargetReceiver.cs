/*
 * Turns what happens at a socket into orders for the wanderers. Without repeatFollowOrder each
 * entry sends them off once; with it, the things are kept in _baits and one routine repeats the
 * order at an interval until the list is empty.
 */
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

    /// <summary>What is held there, of which the last one counts.</summary>
    private readonly List<Transform> _baits = [];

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
        if (!repeatFollowOrder)
        {
            Order(bait.Transform);
            return;
        }

        _baits.Add(bait.Transform);
        // Only the first bait starts the routine. A second one just joins the list, where the
        // running routine finds it as the last.
        if (_baits.Count == 1) StartRoutine(KeepOrdering());
    }

    private void StopFollow(Socket over, SocketHandlerBase bait, ZoneEventData zone, DraggableEventData drag)
    {
        _baits.Remove(bait.Transform);
        if (_baits.Count == 0) StopRoutines();
    }

    private IEnumerator KeepOrdering()
    {
        while (true)
        {
            yield return Wait.Seconds(followOrderIntervall);
            // A bait may be destroyed without leaving the socket first, so dead ones go before the
            // last is taken.
            _baits.RemoveAll(static bait => bait == null);
            if (_baits.Count == 0) yield break;

            Order(_baits[^1]);
        }
    }

    private void Order(Transform bait)
    {
        // MoveTo breaks off what a wanderer is doing, so each order sets it on a new way to where
        // the bait is now.
        foreach (var wanderer in items) wanderer.OrNull()?.MoveTo(bait.Position + followOffset, 0);
    }
}
