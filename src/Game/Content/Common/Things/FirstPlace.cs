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
    protected override void WhenCreated() => Get<Draggable>()?.CalculateColliders(draggable: true, support: true);

    protected override void WhenStarted()
    {
        if (GetAbove<Socket>(includeInactive: true) is null) Get<Draggable>()?.SettleDown();
        Destroy(this);
    }
}
