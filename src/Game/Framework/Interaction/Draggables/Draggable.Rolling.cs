using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// What springy things do when they land: they hop on, lower each time, and roll a little way before they rest. How springy one
/// is tells the material of its touch collider, for its foot is only a peg.
/// </summary>
public sealed partial class Draggable
{
    /// <summary>A jump that begins more slowly than this is none.</summary>
    private const float LeastHop = 1.2f;

    /// <summary>So fast it strays to the side when it has come straight down.</summary>
    private const float Straying = 0.7f;

    /// <summary>And no faster, however it was thrown, so that it stays where the play is.</summary>
    private const float QuickestStraying = 1.5f;

    /// <summary>What strays needs so much room, or hops on the spot.</summary>
    private const float RoomToStray = 1.2f;

    /// <summary>The share of its speed to the side that a hop leaves.</summary>
    private const float KeptSpeed = 0.65f;

    /// <summary>How much speed it loses in a second of rolling.</summary>
    private const float RollingDrag = 0.7f;

    private const float LongestRoll = 0.8f;

    private Tween _roll;

    /// <summary>Where its picture was last turned; none before the first hop.</summary>
    private float? _turnedAt;

    private float RollingRadius => draggableCollider!.WorldBounds.extents.y;

    private float Springiness => draggableCollider.OrNull()?.Material.OrNull()?.Bounciness ?? 0;

    /// <summary>False when it is too slow by now, and lands.</summary>
    private bool HopOn(Contact contact, Collider2D ground)
    {
        var speed = contact.Velocity.y * Springiness;
        if (speed < LeastHop || Body is not { } body) return false;

        var height = speed * speed / (2 * -Stage.Current.Physics.Gravity.y * body.GravityScale);
        startFallPosition = Transform.Position.y + height;
        PassThroughAbove(ground, height);
        var aside = _turnedAt is null && MathF.Abs(contact.Velocity.x) < Straying ? FindSide(ground) * Straying : -contact.Velocity.x * KeptSpeed;
        body.Velocity = new Vector2(Math.Clamp(aside, -QuickestStraying, QuickestStraying), speed);
        _turnedAt ??= Transform.Position.x;
        return true;
    }

    /// <summary>As far as its speed takes it, and the ground and the room go.</summary>
    private void RollOut(float speed, Collider2D ground)
    {
        if (speed == 0) return;

        var (place, half, bounds) = (Transform.Position.x, MathF.Min(RollingRadius, ground.WorldBounds.extents.x), ground.WorldBounds);
        var way = MathF.CopySign(MathF.Min(speed * speed / (2 * RollingDrag), LongestRoll), speed);
        way = PutInReach(Math.Clamp(place + way, MathF.Min(bounds.Min.x + half, place), MathF.Max(bounds.Max.x - half, place))) - place;
        var rolled = 0f;
        _roll = this.TweenNumber(0, way, 2 * MathF.Abs(way / speed), to =>
        {
            this.SetXPosition(Transform.Position.x + to - rolled);
            TurnLook(to - rolled);
            rolled = to;
        });
    }

    /// <summary>In the air after a hop it turns as it will on the ground.</summary>
    private void TurnInTheAir()
    {
        if (_turnedAt is not { } last) return;

        _turnedAt = Transform.Position.x;
        TurnLook(Transform.Position.x - last);
    }

    private void TurnLook(float way)
    {
        if (Transform.ChildCount > 0) Transform.GetChild(0).LocalRotation *= Quaternion.AboutZ(float.RadiansToDegrees(-way / RollingRadius));
    }

    /// <summary>To where it was last carried, if there is room.</summary>
    private float FindSide(Collider2D ground)
    {
        var (place, bounds) = (Transform.Position.x, ground.WorldBounds);
        var side = smoothedDelta.x < 0 ? -1 : 1;
        if (HasRoom(side)) return side;
        return HasRoom(-side) ? -side : 0;

        bool HasRoom(int to) => place + to * RoomToStray is var end && end > bounds.Min.x && end < bounds.Max.x && PutInReach(end) == end;
    }

    /// <summary>It is in front of the boards above, which would hold its foot down.</summary>
    private void PassThroughAbove(Collider2D ground, float height)
    {
        using var hits = PooledList<CastHit>.Rent();
        Stage.Current.Physics.Cast(supportCollider!, Vector2.Up, height + HighestStep, SolidsFor(supportCollider!), hits.Items);
        foreach (var hit in hits.Items)
        {
            if (ReferenceEquals(hit.Collider, ground) || Stage.Current.Physics.IsIgnored(hit.Collider, supportCollider!)) continue;

            Stage.Current.Physics.Ignore(hit.Collider, supportCollider!);
            FallThrough(hit.Collider);
        }
    }
}
