using Framework.Core;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>
/// Fits the colliders of a new thing to its pictures and sets it down on what is below, so that rooms can be furnished
/// by eye. Once that is done the room remembers it.
/// </summary>
[SavedLast, RunOrder(-2)]
public class FirstPlace : Component
{
    /// <summary>Off for people, whose box would take in all that they wear and hold.</summary>
    public bool FitsTouchBox = true;

    protected override void WhenCreated()
    {
        if (Get<Draggable>() is not { } thing) return;

        thing.CalculateColliders(draggable: FitsTouchBox, support: false);

        // It may begin small, on a child's foot: pictures are measured in the room, and the box counts from the thing.
        if (FitsTouchBox && thing.draggableCollider is BoxCollider2D box && Transform.Parent?.WorldScale is { x: not 0, y: not 0 } around)
        {
            box.Size = new Vector2(box.Size.x / MathF.Abs(around.x), box.Size.y / MathF.Abs(around.y));
            box.Offset = new Vector2(box.Offset.x / around.x, box.Offset.y / around.y);
        }

        thing.CalculateColliders(draggable: false, support: true);
    }

    protected override void WhenStarted()
    {
        if (Transform.Parent?.GetAbove<Socket>(includeInactive: true) is null) Get<Draggable>()?.SettleDown();
        Destroy(this);
    }
}
