using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>Swims about in a rectangle, and flees to its far side from whatever can be carried or tapped. As drawn it faces right.</summary>
public sealed class Zorvi2Swan : Behaviour
{
    private const float CalmSpeed = 0.7f;
    private const float FleeingSpeed = 1.3f;
    private const float FirstLook = 0.1f;
    private const float BetweenLooks = 0.5f;

    public Vector2 leftBottomLimit;
    public Vector2 rightTopLimit;

    /// <summary>How near is too near.</summary>
    public float raycastRadius = 0.3f;

    public LayerMask layerMask;
    public FrameworkEvent someoneTriggeredMe = new();

    private bool triggered;
    private SortingGroup? sortingGroup;
    private SpriteRenderer? sr;

    protected override void WhenStarted()
    {
        (sortingGroup, sr) = (Get<SortingGroup>(), GetBelow<SpriteRenderer>());
        MoveBetweenLimits();
        CallRepeatedly(nameof(CheckTrigger), FirstLook, BetweenLooks);
    }

    private void MoveBetweenLimits()
    {
        triggered = false;
        Swim(Dice.Shared.Point(leftBottomLimit, rightTopLimit), CalmSpeed);
    }

    private void CheckTrigger()
    {
        if (sr != null) sortingGroup?.SortingOrder = ComponentExtensions.GetOrderByY(sr.WorldBounds.Min.y);
        if (triggered) return;

        using var near = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapCircle(Transform.Position, raycastRadius, layerMask, near.Items);
        foreach (var other in near.Items)
        {
            if (other.Get<Zorvi2Swan>() is not null || (other.Get<Draggable>() is null && other.Get<Clickable>() is null)) continue;

            triggered = true;
            Transform.KillTweens();
            someoneTriggeredMe?.Invoke();
            RunOutFromScene(toLeft: other.Transform.Position.x >= Transform.Position.x);
        }
    }

    /// <summary>Where it is at that end already, it would only be startled again: then it gets away past whoever is there.</summary>
    private void RunOutFromScene(bool toLeft)
    {
        var (end, otherEnd) = toLeft ? (leftBottomLimit.x, rightTopLimit.x) : (rightTopLimit.x, leftBottomLimit.x);
        if (MathF.Abs(end - Transform.Position.x) < raycastRadius) end = otherEnd;
        Swim(new Vector2(end, Transform.Position.y), FleeingSpeed);
    }

    private void Swim(Vector2 to, float speed)
    {
        Transform.LocalScale = new Vector3(to.x < Transform.Position.x ? -1 : 1, 1, 1);
        Transform.TweenMove(to).AtSpeed(speed).Ease(Ease.Linear).OnCompleted(MoveBetweenLimits);
    }
}
