using Framework.Core;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>One end of a hoop's rim, a trigger: a ball that hits it jumps off.</summary>
[SavedLast]
public class Zorvi1BasketHoopBounce : Behaviour
{
    /// <summary>The ball's new speed.</summary>
    public Vector2 leftReflect;

    public Vector2 rightReflect;
    public BasketHoopBounceTypes type;

    /// <summary>A whole value of the ball's string holder.</summary>
    public string tagname = "";

    /// <summary>So far above and beside the ball's foot the rim still counts as hit.</summary>
    public float offsetY = 0.15f;

    public float offsetX = 0.3f;

    protected override void WhenTriggerEntered(Collider2D other)
    {
        if (other.Get<DataHolderString>()?.ValueExists(tagname) != true || other.Get<Rigidbody2D>() is not { } body) return;
        if (other.Get<Draggable>() is not { } ball || ball.supportCollider.OrNull() is not { } foot) return;
        var lowest = MathF.Min(foot.WorldBounds.Min.y, (ball.draggableCollider.OrNull() ?? foot).WorldBounds.Min.y);
        if (!IsOverLapping(foot.WorldBounds, lowest - 0.01f)) return;
        body.Velocity = type switch
        {
            BasketHoopBounceTypes.ONLYLEFT => leftReflect,
            BasketHoopBounceTypes.ONLYRIGHT => rightReflect,
            BasketHoopBounceTypes.BOTH => ball.Transform.Position.x > Transform.Position.x ? rightReflect : leftReflect,
            _ => body.Velocity,
        };
    }

    private bool IsOverLapping(Bounds box, float minY)
    {
        if (Get<Collider2D>() is not { } rim) return false;
        var (left, right, top) = (box.Min.x - offsetX, box.Max.x + offsetX, box.Max.y + offsetY);
        Vector2[] points = [new(box.center.x - offsetX, minY), new(box.center.x, minY), new(left, minY), new(right, minY), new(left, top), new(right, top)];
        return Array.Exists(points, rim.Contains);
    }
}

public enum BasketHoopBounceTypes
{
    ONLYLEFT = 0,
    ONLYRIGHT = 1,

    /// <summary>Away from the rim's middle.</summary>
    BOTH = 2,
}
