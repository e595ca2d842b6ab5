using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Takes along whatever is let go on the zone beside it: up a ladder, down a slide.</summary>
[SavedLast, Needs(typeof(Zone))]
public class Ride : Behaviour, IPutToRest
{
    /// <summary>From one step to the next, in world units.</summary>
    private const float Step = 0.7f;

    private readonly List<Draggable> _riders = [];

    /// <summary>The points that the middle of a rider passes after the one where it got on, seen from here.</summary>
    public Vector2[] Way = [];

    /// <summary>World units a second.</summary>
    public float Speed = 3;

    /// <summary>Degrees by which riders lean from side to side as they go.</summary>
    public float Sway;

    /// <summary>Degrees a second: things go head over heels. People, who are taller than a tube is wide, slide feet first.</summary>
    public float Spin;

    /// <summary>Heard at each step.</summary>
    public AudioClip? StepSound;

    /// <summary>How riders are sorted meanwhile, among all that is in the room.</summary>
    public int SortingOrder;

    /// <summary>How fast they come out.</summary>
    public Vector2 Push;

    public FrameworkEvent Started = new();

    public FrameworkEvent Arrived = new();

    /// <summary>A room is saved with everybody at the end of the way, not in the middle.</summary>
    void IPutToRest.PutToRest()
    {
        foreach (var rider in _riders.ToArray()) EndRide(rider);
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (leaving.Get<Draggable>() is { } rider) EndRide(rider);
    }

    protected override void WhenStarted() => Get<Zone>()!.onDraggableDrop += (_, data) => Board(data.draggable);

    private void Board(DraggableBase thing)
    {
        if (thing is Draggable rider && !IsRiding(rider) && IsOn(rider)) StartRoutine(Carry(rider));
    }

    private IEnumerator Carry(Draggable rider)
    {
        // The finger has to let go first, and somebody else may have taken it then: where two ways meet, the nearer one.
        yield return null;
        if (Way.Length == 0 || IsTaken(rider) || IsRiding(rider)) yield break;

        _riders.Add(rider);
        rider.ComeToRest();
        rider.SetNullParent();
        if (rider.sortingGroup.OrNull() is { } group) group.SortingOrder = SortingOrder;
        Started.Invoke();

        var spin = rider.Get<CharacterBase>() is null ? Spin : 0;
        float travelled = 0, time = 0;
        foreach (var point in Way)
        {
            for (var isThere = false; !isThere;)
            {
                yield return null;

                // Touched on the way it waits, and whoever pulls it out may have it.
                while (!IsTaken(rider) && rider.IsInHand) yield return null;
                if (IsTaken(rider)) _riders.Remove(rider);
                if (!_riders.Contains(rider)) yield break;

                var ahead = (Vector2)Transform.LocalToWorld(point) - MiddleOf(rider);
                var way = Speed * Time.Delta;
                isThere = ahead.Length <= way;
                var goal = MiddleOf(rider) + ahead.ClampLength(way);

                if ((int)((travelled + way) / Step) > (int)(travelled / Step)) this.Say(StepSound);
                travelled += way;
                time += Time.Delta;
                rider.Transform.Rotation = Quaternion.AboutZ(spin * time + Sway * MathF.Sin(travelled / Step * MathF.PI));
                MoveMiddle(rider, goal);
            }
        }

        _riders.Remove(rider);
        LetGo(rider);
        Arrived.Invoke();
    }

    /// <summary>People also stand before it.</summary>
    private bool IsOn(Draggable rider) => rider.Get<CharacterBase>() is not { } somebody || Get<Zone>()!.zoneCollider!.Contains(somebody.Hips);

    private static bool IsRiding(Draggable rider) => Stage.Current.Scenes.GetAll<Ride>().Exists(ride => ride._riders.Contains(rider));

    private static bool IsTaken(Draggable rider) =>
        rider == null || rider.IsCarried || rider.IsRespawning || rider.Get<SocketHandlerBase>() is { InSocket: true };

    /// <summary>People stand on their pivots, and things turn about theirs.</summary>
    private static Vector2 MiddleOf(Draggable rider) => rider.draggableCollider.OrNull()?.WorldBounds.center ?? rider.Transform.Position;

    private static void MoveMiddle(Draggable rider, Vector2 place) => rider.Transform.Position += (Vector3)(place - MiddleOf(rider));

    private void LetGo(Draggable rider)
    {
        rider.Transform.Rotation = Quaternion.Identity;
        MoveMiddle(rider, Transform.LocalToWorld(Way[^1]));
        rider.BeginFall();
        rider.ComesByItself = true;
        if (rider.draggableRigidbody2D.OrNull() is { } body) body.Velocity = Push;
    }

    private void EndRide(Draggable rider)
    {
        if (_riders.Remove(rider) && !IsTaken(rider)) LetGo(rider);
    }
}
