using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>A table that slides together what is put on it, packs it into a new box, and hands the box back.</summary>
[SavedLast]
public sealed class Zorvi3PackingStation : Behaviour, IPutToRest
{
    private const string BoxKey = "Zorvi3PackingBox";
    private const float SecondsToBox = 1;

    /// <summary>Goods go into the box in rows of three, so that each peeps out.</summary>
    private static readonly float[] PlacesInBox = [-0.5f, 0, 0.5f];

    public float timeToMove = 0.6f;

    /// <summary>It has a socket, and the key tag by which the table refuses it.</summary>
    public GameObject? boxTemplate;

    public Socket? stationSocket;

    /// <summary>Off while it packs.</summary>
    public BoxCollider2D? collToDisable;

    public ActionSpriteAnimator? conveyorAnim;

    /// <summary>Where a new box stands, above the socket.</summary>
    public float boxY = 0.6f;

    private readonly List<SocketHandlerBase> draggablesEntered = [];
    private float startXPos;
    private bool _isPacking;
    private bool _owesBox;
    private Draggable? _box;

    /// <summary>Bags and boxes stand on the table itself, before what it has taken.</summary>
    private Draggable[] OnTable => GetBelow<PlacementCollider>()?.GetChildDraggables ?? [];

    /// <summary>Unless a finger has taken it meanwhile.</summary>
    private Draggable? BoxOnTable => _box.OrNull() is { IsInHand: false } box && box.Transform.Parent == stationSocket!.Transform ? box : null;

    public void Pack()
    {
        if (_isPacking || draggablesEntered.Count == 0 || boxTemplate == null) return;

        _isPacking = _owesBox = true;
        collToDisable.OrNull()?.Enabled = false;
        StartRoutine(PackUp());
    }

    /// <summary>Lets go of everything, unpacked.</summary>
    public void Deliver()
    {
        PutToRest();
        conveyorAnim.RunInLoop();
        ResetAll();
        foreach (var thing in OnTable) thing.BeginFall();
    }

    public void PutToRest()
    {
        if (!_isPacking) return;

        StopRoutines();
        if (_owesBox) FillBox();

        EndPacking();
    }

    protected override void WhenStarted()
    {
        stationSocket.Watch(OnReceived, OnRemoved);
        stationSocket.OrNull()?.shouldReceiveSocketHandler += StaysInSight;
    }

    protected override void WhenDestroyed()
    {
        stationSocket.StopListening(OnReceived, OnRemoved);
        stationSocket.OrNull()?.shouldReceiveSocketHandler -= StaysInSight;
    }

    private static void LeaveOnTable(Component thing)
    {
        thing.Transform.KillTweens();
        thing.Get<Draggable>()?.BeginFall();
    }

    /// <summary>What is let go close above a packed box goes into it, or comes down before it. Nothing hides behind a customer, either.</summary>
    private bool StaysInSight(SocketHandlerBase thing, ZoneEventData? zoneData, DraggableEventData? draggableData)
    {
        if (zoneData is null || thing is not DraggableSocketHandler handler || draggableData?.draggable is not { IsBeingLetGo: true } item) return true;

        var table = stationSocket!;
        Vector2 place = table.Transform.LocalToWorld(handler.GetSnappingOffset(table.receiveData, handler.GetReceivingCollider(table, zoneData), table));
        return !Array.Exists(OnTable, box => item.VanishesBehind(box, place)) && !item.IsBehindSomebody(table, item.Transform.Position.y - place.y);
    }

    private void OnReceived(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase.OrNull() is not { } thing) return;

        if (thing.Get<DataHolderKeyTag>()?.GetValue()?.Name == BoxKey) socket.TryToRemove(thing, drop: true, supressErrors: false);
        else if (!draggablesEntered.Contains(thing)) draggablesEntered.Add(thing);
    }

    private void OnRemoved(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (draggablesEntered.Remove(socketHandlerBase!) && _isPacking) socketHandlerBase.OrNull()?.Transform.KillTweens();
    }

    private IEnumerator PackUp()
    {
        conveyorAnim.RunInLoop();
        startXPos = draggablesEntered[0].Transform.Position.x;
        foreach (var thing in draggablesEntered) thing.Transform.TweenMoveX(stationSocket!.Transform.Position.x, timeToMove);
        yield return Wait.Seconds(timeToMove);

        FillBox();
        conveyorAnim.RunOut();
        yield return Wait.Seconds(SecondsToBox);

        conveyorAnim.RunInLoop();
        if (BoxOnTable is { } box && !WouldCover(box)) box.Transform.TweenMoveX(startXPos, timeToMove);
        yield return Wait.Seconds(timeToMove);

        EndPacking();
    }

    /// <summary>Something has been put down meanwhile where the box belongs.</summary>
    private bool WouldCover(Draggable box) =>
        draggablesEntered.Exists(late => MathF.Abs(late.Transform.Position.x - startXPos) < box.draggableCollider!.WorldBounds.extents.x);

    private void FillBox()
    {
        _owesBox = false;
        if (draggablesEntered.Count == 0) return;

        var table = stationSocket!;
        var box = Copy(boxTemplate!, table.Transform);
        box.Transform.LocalPosition = new Vector3(table.Transform.LocalPosition.x, boxY);
        _box = box.Get<Draggable>();
        _box?.StayWhereMade();
        _box?.onPointerDown += StopSliding;

        var inside = box.GetBelow<Socket>();
        foreach (var thing in draggablesEntered.ToArray())
        {
            if (!table.TryToRemove(thing, drop: false, supressErrors: false)) continue;

            if (inside is not null) thing.Transform.Position = thing.Transform.Position with { x = inside.Transform.Position.x + PlacesInBox[inside.Count % PlacesInBox.Length] };
            if (inside?.TryToReceive(thing, null, null, ReceivingSetting.DisableTweens) != true) LeaveOnTable(thing);
        }
    }

    private void StopSliding(DownInputData touch) => _box.OrNull()?.Transform.KillTweens();

    /// <summary>What has been put on the table meanwhile waits there for the next box.</summary>
    private void EndPacking()
    {
        conveyorAnim.RunOut();
        if (BoxOnTable is { } box) LeaveOnTable(box);

        _box?.onPointerDown -= StopSliding;
        (_box, _isPacking) = (null, false);
        collToDisable.OrNull()?.Enabled = true;
    }

    private void ResetAll()
    {
        EndPacking();
        foreach (var thing in stationSocket.OrNull()?.elements.ToArray() ?? [])
        {
            if (stationSocket!.TryToRemove(thing, drop: false, supressErrors: false)) LeaveOnTable(thing);
        }
    }
}
