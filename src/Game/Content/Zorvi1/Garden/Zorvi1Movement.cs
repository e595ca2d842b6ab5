/*
 * Moves a creature by routines that take over from one another. Wander is the usual one: it turns,
 * walks a random distance, rests and begins again, and goes back first if it stands outside its
 * zone. A tap leads through Scare to RunFrom, and MoveTo leads to GoTo; both end by starting
 * Wander. Whoever starts a routine from outside stops the running one first, or two would move the
 * same transform. The flag isMoving tells Scare whether there is a walk to break off.
 */
using System.Collections;
using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A small creature that wanders about the collider of its parent and runs from a tap. It turns as a whole, so it is drawn from
/// above, head up.
/// </summary>
[SavedLast]
public sealed class Zorvi1Movement : Behaviour, IPutToRest
{
    /// <summary>So many seconds after a scare it can not be scared again.</summary>
    private const float Calm = 2;

    private const float Arrived = 0.01f;

    public Vector2 speedInterval = Vector2.One;
    public Vector2 moveDistanceInterval;
    public Vector2 stopDurationInterval;
    public bool moveOnStart;

    /// <summary>Its whole picture must be in the area; else it is enough that one of its colliders touches that.</summary>
    public bool checkBounds;

    public bool useTurnBackDistance;
    public float turnBackDistance;
    public bool flipX;
    public bool flipY;

    /// <summary>The headings, from 0 to 360, at which its picture is mirrored.</summary>
    public Vector2 flipRotationIntervall;

    public Clickable? scareClickable;
    public Vector2 scareDurationInterval;
    public Vector2 scareSpeedInterval = Vector2.One;
    public Collider2D?[] myColliders = [];
    public Collider2D? zoneCollider;

    private SpriteRenderer? spriteRenderer;
    private bool isMoving;
    private Vector2 lastPosition;
    private PolygonCollider2D? polyColl;
    /// <summary>
    /// When the last flight ended. Starting at -2 puts the end of the calm at time 0, so a tap
    /// after that can scare it.
    /// </summary>
    private float lastTime = -Calm;

    private Vector2 Place => Transform.Position;

    private bool IsTouchingZone => zoneCollider.Holds(Transform, myColliders, checkBounds ? spriteRenderer : null);

    public void StartMove()
    {
        StopRoutines();
        StartRoutine(Wander());
    }

    public void StopMove()
    {
        // Without this a tap would still make a stopped creature run, as Scare asks for it.
        isMoving = false;
        StopRoutines();
    }

    /// <summary>Walks there, as far as its area reaches, and then wanders on.</summary>
    public void MoveTo(Vector3 position, float delay)
    {
        StopMove();
        StartRoutine(GoTo(position, delay));
    }

    public void AddToCollider2D(Collider2D? collider)
    {
        if (collider == null) return;
        zoneCollider = collider;
        Transform.SetParent(collider.Transform);
    }

    public void AddToCollider2D(Collider2D? collider, Vector2 position)
    {
        AddToCollider2D(collider);
        // The position is meant within the new parent, so it is set after the change of parent.
        if (collider != null) Transform.LocalPosition = position;
    }

    public void PutToRest() => polyColl.OrNull()?.Enabled = true;

    protected override void WhenStarted()
    {
        polyColl = scareClickable.OrNull()?.Get<PolygonCollider2D>();
        spriteRenderer = GetBelow<SpriteRenderer>(includeInactive: true);
        lastPosition = Place;
        if (Transform.Parent is { } parent) zoneCollider = parent.GetAbove<Collider2D>();
        if (zoneCollider == null) Log.Warning(Name + " has no Collider2D in parents to move on it.", this);
        if (moveOnStart)
        {
            // Makes the zone its direct parent, even if it was found further up. Without a zone
            // this does nothing, and Wander ends at once.
            AddToCollider2D(zoneCollider);
            StartMove();
        }

        scareClickable?.onPointerTap += Scare;
    }

    protected override void WhenDestroyed() => scareClickable?.onPointerTap -= Scare;

    private IEnumerator Wander()
    {
        if (zoneCollider == null || myColliders.Length == 0) yield break;
        for (isMoving = true; isMoving && zoneCollider != null;)
        {
            var (start, distance, speed) = (Place, Dice.Shared.Float(moveDistanceInterval), Dice.Shared.Float(speedInterval));
            if (IsTouchingZone)
            {
                Turn(Dice.Shared.Int(359));
            }
            else
            {
                if (useTurnBackDistance) distance = turnBackDistance;

                // Its last place inside may not be enough to get back in, and after a load it knows none.
                foreach (var goal in new[] { lastPosition, (Vector2)zoneCollider.WorldBounds.center })
                {
                    // Once the first goal has brought it back into the zone, the second is passed
                    // over without a turn or a step.
                    if (!IsTouchingZone) Turn((goal - Place).Heading);
                    while (!IsTouchingZone && StepTowards(goal, speed)) yield return null;
                }
            }

            // The distance is measured in a straight line from start, which was taken before any
            // way back, so that way counts too.
            while (IsTouchingZone && (Place - start).Length < distance)
            {
                // Asks for its middle to be inside, while IsTouchingZone may be content with a
                // collider at the edge; so it remembers a place further in.
                if (zoneCollider.Contains(Place)) lastPosition = Place;
                Advance(speed * Time.Delta);
                yield return null;
            }

            yield return Wait.Seconds(Dice.Shared.Float(stopDurationInterval));
            // Scare had switched it off; it comes back only after a walk and a rest.
            polyColl.OrNull()?.Enabled = true;
        }
    }

    private void Scare(UpInputData tap)
    {
        // The calm counts from the end of the flight, not from the tap: if that ended at 10, taps
        // up to 12 are ignored.
        if (Time.Now <= lastTime + Calm) return;
        polyColl.OrNull()?.Enabled = false;
        StopRoutines();
        if (isMoving) StartRoutine(RunFrom(tap.worldPosition));
    }

    private IEnumerator RunFrom(Vector2 finger)
    {
        // The heading to the finger, turned half round: with the finger at 90 it runs towards 270.
        Turn((finger - Place).Heading + 180);
        var (end, speed) = (Time.Now + Dice.Shared.Float(scareDurationInterval), Dice.Shared.Float(scareSpeedInterval));
        // The edge of the zone ends the flight early, and Wander then leads it back in.
        while (IsTouchingZone && Time.Now < end)
        {
            Advance(speed * Time.Delta);
            yield return null;
        }

        lastTime = Time.Now;
        StartRoutine(Wander());
    }

    private IEnumerator GoTo(Vector2 goal, float delay)
    {
        yield return Wait.Seconds(delay);
        isMoving = true;
        var speed = Dice.Shared.Float(speedInterval);
        Turn((goal - Place).Heading);
        while (IsTouchingZone && StepTowards(goal, speed)) yield return null;
        // It wanders on whether it has arrived, has met the edge or was outside from the
        // beginning.
        StartRoutine(Wander());
    }

    /// <summary>False when it is there. It faces the goal already.</summary>
    private bool StepTowards(Vector2 goal, float speed)
    {
        var left = (goal - Place).Length;
        if (left <= Arrived) return false;
        // The last step is cut to what is left: with 0.03 to go and a step of 0.05 it moves 0.03
        // and does not overshoot.
        Advance(MathF.Min(speed * Time.Delta, left));
        return true;
    }

    /// <summary>
    /// Goes along its own up axis, so a Turn has to come before a walk in a new direction.
    /// </summary>
    private void Advance(float distance) => Transform.Move(Transform.Up * distance);

    private void Turn(float degrees)
    {
        this.SetRotation(degrees);
        if (spriteRenderer.OrNull() is not { } picture) return;
        // The flip interval is compared with the rotation within the parent, not with the degrees
        // passed in.
        var heading = this.GetLocalRotation();
        var isFlipped = heading >= flipRotationIntervall.x && heading <= flipRotationIntervall.y;
        if (flipX) picture.FlipX = isFlipped;
        if (flipY) picture.FlipY = isFlipped;
    }
}
