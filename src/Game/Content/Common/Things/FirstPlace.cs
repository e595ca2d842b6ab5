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
        // Measured as it will be in the hand, though it may begin small on a child's foot, or askew.
        var (size, turn, outer) = (Transform.LocalScale, Transform.LocalRotation, Transform.Parent);
        if (outer is { WorldScale: { x: not 0, y: not 0 } around })
        {
            Transform.LocalScale = new Vector3(1 / around.x, 1 / around.y, 1);
            Transform.Rotation = Quaternion.Identity;
        }

        Get<Draggable>()?.CalculateColliders(draggable: FitsTouchBox, support: true);
        (Transform.LocalScale, Transform.LocalRotation) = (size, turn);
    }

    protected override void WhenStarted()
    {
        if (GetAbove<Socket>(includeInactive: true) is null) Get<Draggable>()?.SettleDown();
        Destroy(this);
    }
}
