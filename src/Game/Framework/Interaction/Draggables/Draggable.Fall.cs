using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Falling and landing. A fall finds the surface below, hangs the item there and has it pass through all that cannot hold
/// it; the stage's physics does the rest.
/// </summary>
public sealed partial class Draggable
{
    /// <summary>Farther than any room reaches.</summary>
    private const float Unlimited = 1000;

    /// <summary>So far above a surface the search for its top begins.</summary>
    private const float Clearance = 0.05f;

    /// <summary>A foot that is no further below the top of something has come down on it.</summary>
    private const float HighestStep = 0.25f;

    /// <summary>A foot this low can no longer be seen.</summary>
    private const float OutOfSight = -1;

    /// <summary>By then, what stands on something has noticed it.</summary>
    private const float TimeToSettle = 1;

    /// <summary>A thing keeps half its longer side from the ends of the room, but no more than this, which a head needs.</summary>
    private const float WidestMargin = 0.75f;

    private Collider2D? _ground;

    /// <summary>On its way to the ground, be it still before the first step.</summary>
    internal bool IsFalling { get; private set; }

    /// <summary>
    /// No hand has let it go: it was pushed out, gets up for somebody else or has come down a slide. Where this fall ends, it hides nothing that
    /// lies there.
    /// </summary>
    internal bool ComesByItself { private get; set; }

    private bool CanFall => Enabled && !isInHand && !isRespawning && !_isUsedUp && !ignoreGravity && !IsInSocket;

    /// <summary>Left to the stage's physics. What code has stopped or parked somewhere is not caught and fetched back.</summary>
    private bool IsLoose => Body is { Type: BodyType.Dynamic, Simulated: true };

    public void BeginFall() => BeginFall(null);

    /// <summary>Lets the item fall through the given colliders and all others that cannot hold it.</summary>
    public override void BeginFall(Collider2D[]? collidersToIgnore)
    {
        startFallPosition = Transform.Position.y;
        RefreshColliders();
        if (IsFalling || !IsActiveAndEnabled || Body is not { } body || supportCollider == null) return;

        body.Type = BodyType.Dynamic;
        foreach (var collider in collidersToIgnore ?? [])
        {
            Stage.Current.Physics.Ignore(collider, supportCollider!);
            FallThrough(collider);
        }

        IsFalling = true;
        var routine = StartRoutine(CorutineExtensions.ExecuteWhile(IsHovering, FallStep, StopWhenAsleep));

        // A listener may have ended the fall in its very first step.
        if (!IsFalling)
        {
            routine.Stop();
            return;
        }

        fallingCorutine = routine;
        StartRoutine(CorutineExtensions.ExecuteWhile(() => IsFalling, StayInRoom));
    }

    public void EndFall()
    {
        ComesByItself = false;
        if (!IsFalling) return;

        IsFalling = false;
        _turnedAt = null;
        fallingCorutine?.Stop();
        fallingCorutine = null;
        foreach (var collider in ignoredColliders)
        {
            if (collider != null && supportCollider != null) Stage.Current.Physics.Ignore(collider, supportCollider!, false);
        }

        ignoredColliders = [];
        if (!GameObject.Scene.IsUnloading) InAirEnd();
    }

    /// <summary>Sets the item down on top of a surface.</summary>
    public void PlaceOnTopOfCollider(PlacementCollider placementCollider, float boxCastSize)
    {
        if (placementCollider.Ground is not { } ground) return;

        var height = Transform.Position.y;
        StandOn(ground, Clearance);
        using var hits = PooledList<CastHit>.Rent();
        var middle = new Vector2(Transform.Position.x, GetLowestPoint + boxCastSize / 2);
        Stage.Current.Physics.CastBox(middle, new Vector2(boxCastSize, boxCastSize), 0, Vector2.Down, Unlimited, QueryFilter.Plain, hits.Items);
        if (!LowerOnto(ground, hits.Items)) this.SetYPosition(height);
    }

    protected override void WhenContactBegan(Contact contact)
    {
        if (!Enabled || contact.Collider.OrNull() is not { } ground) return;

        // It stands on its foot alone. The deck of a skateboard is for others to land on.
        if (!ReferenceEquals(contact.Own, supportCollider)) return;

        // Only what moves by itself lands; what others run into stays where it is, and nothing lands on its own parts.
        if (Body is not { Type: BodyType.Dynamic } body || ground.Transform.IsChildOf(Transform)) return;

        // What it runs into from the side is no ground.
        var depth = ground.WorldBounds.Max.y - GetLowestPoint;
        if (depth > HighestStep && contact.Normal.y < 0.5f) return;

        // Nor does it land on the floor from which it jumps.
        if (contact is { Normal.y: > 0.5f, Velocity.y: < -LeastHop }) return;

        PlayDropSound(ground.Transform, -1, null, force: false);
        if (HopOn(contact, ground))
        {
            FellDown(contact);
            return;
        }

        this.SetParent(ground);

        // On a slope it stays where it came down.
        if (depth <= HighestStep) StandOn(ground);
        _ground = ground;
        var (hasHopped, comesByItself) = (_turnedAt is not null, ComesByItself);
        EndFall();
        if (kinematicWhenDown && ground.Get<Effector2D>() is not null && !IsConveyor(ground))
        {
            StopBody(simulated: body.Simulated);
            if (comesByItself) StepOffOthers(ground);
            if (hasHopped) RollOut(-contact.Velocity.x, ground);
        }

        ground.Get<PlacementCollider>()?.UpdateOrder(this);
        FellDown(contact);
    }

    /// <summary>The ground has gone away under it, unless code has hung it somewhere else.</summary>
    protected override void WhenContactEnded(Contact contact)
    {
        if (_ground is null || !ReferenceEquals(contact.Collider, _ground)) return;

        var stoodOnIt = _ground == null || ReferenceEquals(Transform.Parent, _ground.Transform);
        _ground = null;
        if (CanFall && (stoodOnIt || IsLoose)) BeginFall();
    }

    /// <summary>What a saved room left without ground under it is caught like anything else that falls.</summary>
    private void FallWithoutGround()
    {
        if (_ground is null && CanFall && IsLoose) BeginFall();
    }

    /// <summary>The surface of the first of all colliders in a direction that can hold the item; the others are passed through.</summary>
    private static PlacementCollider? TestFalling(Collider2D collider, Vector2 direction, Action<Collider2D> ignored)
    {
        var physics = Stage.Current.Physics;
        PlacementCollider? chosen = null;
        using var hits = PooledList<CastHit>.Rent();
        physics.Cast(collider, direction, Unlimited, SolidsFor(collider), hits.Items);
        foreach (var hit in hits.Items)
        {
            if (hit.Collider.Get<PlacementCollider>() is not { } surface || !surface.CanHoldCollider(collider))
            {
                physics.Ignore(hit.Collider, collider);
                ignored(hit.Collider);
            }
            else if (chosen is null && !physics.IsIgnored(hit.Collider, collider))
            {
                chosen = surface;
            }
        }

        return chosen;
    }

    /// <summary>Only a body that stays loose is carried along.</summary>
    private static bool IsConveyor(Component ground) => ground.Get<SurfaceEffector2D>() is { Enabled: true, Speed: not 0 };

    private static QueryFilter SolidsFor(Collider2D collider) =>
        new(Stage.Current.Physics.Layers.MaskOf(collider.GameObject.Layer), IncludesTriggers: false);

    /// <summary>Only things without weight look again in every frame where they would land.</summary>
    private bool IsHovering() => Enabled && ignoreGravity && Body is { Simulated: true, Type: BodyType.Dynamic, IsSleeping: false };

    private void StopWhenAsleep()
    {
        if (Body is { IsSleeping: true } body) body.Type = BodyType.Kinematic;
    }

    private void FallStep()
    {
        var surface = TestFalling(supportCollider!, Vector2.Down, FallThrough);
        if (surface is null || GetLowestPoint <= 0)
        {
            surface = TestFalling(supportCollider!, Vector2.Up, FallThrough);
            if (surface is not null) RiseTo(surface);
        }

        if (surface is null) Log.Info($"<b>{GetType().FullName} no bottom collider for {Name}</b>", this);
        else if (!this.IsChildOf(surface)) HangUnder(surface);
        InAir();
    }

    /// <summary>What misses every surface comes down on the one it was meant for.</summary>
    private void StayInRoom()
    {
        if (!IsLoose) return;

        KeepInReach();
        TurnInTheAir();
        if (Body is { IsSleeping: true }) LandWhereItLies();
        if (GetLowestPoint > OutOfSight || (GetAbove<PlacementCollider>() ?? FindNearestSurface())?.Ground is not { } ground) return;

        var bounds = ground.WorldBounds;
        this.SetXPosition(Math.Clamp(Transform.Position.x, bounds.Min.x, bounds.Max.x));
        StandOn(ground, Clearance);
        if (Body is { } body) body.Velocity = Vector2.Zero;
    }

    /// <summary>Set down so gently that no contact was noticed.</summary>
    private void LandWhereItLies()
    {
        var contacts = new List<Collider2D>();
        supportCollider.OrNull()?.GetContacts(contacts);
        if (contacts.Find(static contact => !contact.IsTrigger) is not { } ground) return;

        var foot = new Vector2(Transform.Position.x, GetLowestPoint);
        WhenContactBegan(new Contact(ground, supportCollider, foot, Vector2.Up, Vector2.Zero));
    }

    private PlacementCollider? FindNearestSurface() =>
        GameObject.Scene.GetAll<PlacementCollider>().MinBy(surface => (surface.Transform.Position - Transform.Position).Length);

    /// <summary>Nothing is thrown or put where no finger gets to, or where the end of the room cuts it in two.</summary>
    private void KeepInReach()
    {
        if (Camera.Main is null) return;

        var place = Transform.Position.x;
        var reachable = PutInReach(place);
        if (reachable == place) return;

        this.SetXPosition(reachable);
        if (Body is { } body) body.Velocity = body.Velocity with { x = 0 };
    }

    /// <summary>The same place, or the nearest one at which it can stay.</summary>
    private float PutInReach(float place)
    {
        var view = ComponentExtensions.CalculateMainCameraBounds();
        var (left, right) = GetCurrentRoom is { } room ? (room.LeftLimit, room.RightLimit) : (view.x, view.Max.x);
        var size = draggableCollider != null ? draggableCollider.WorldBounds.Size : default;
        var margin = MathF.Min(MathF.Max(size.x, size.y) / 2, WidestMargin);
        return left + margin < right - margin ? Math.Clamp(place, left + margin, right - margin) : place;
    }

    private void FallThrough(Collider2D collider) => ignoredColliders = ignoredColliders.Add(collider);

    private void HangUnder(PlacementCollider surface)
    {
        this.SetParent(surface);
        var highest = -1;
        for (var i = 0; i < surface.Transform.ChildCount; i++)
        {
            if (surface.Transform.GetChild(i).Get<SortingGroup>() is { } group) highest = Math.Max(highest, group.SortingOrder);
        }

        if (highest >= 0 && sortingGroup != null) sortingGroup.SortingOrder = highest;
    }

    /// <summary>Puts an item that has sunk into a surface, or below it, on top.</summary>
    private void RiseTo(PlacementCollider surface)
    {
        if (surface.Ground is not { } ground) return;

        var height = Transform.Position.y;
        StandOn(ground, Clearance);
        using var hits = PooledList<CastHit>.Rent();
        Stage.Current.Physics.Cast(supportCollider!, Vector2.Down, Unlimited, SolidsFor(supportCollider!), hits.Items);
        if (LowerOnto(ground, hits.Items)) return;

        this.SetYPosition(height);
        PlaceOnTopOfCollider(surface, 0.5f);
    }

    /// <summary>Sets the foot on the top of a collider, also that of a thing that has fallen turned: above the ground it would fall again.</summary>
    private void StandOn(Collider2D ground, float above = 0)
    {
        var radius = ground switch
        {
            BoxCollider2D box => box.EdgeRadius,
            EdgeCollider2D edge => edge.EdgeRadius,
            _ => 0,
        };
        var place = Transform.Position;
        Transform.Position = new Vector3(place.x, ground.WorldBounds.Max.y + place.y - supportCollider!.WorldBounds.Min.y + radius + above, 0);
    }

    private bool LowerOnto(Collider2D ground, List<CastHit> hits)
    {
        foreach (var hit in hits)
        {
            if (!ReferenceEquals(hit.Collider, ground)) continue;

            this.SetYPosition(Transform.Position.y - hit.Distance);
            return true;
        }

        return false;
    }
}
