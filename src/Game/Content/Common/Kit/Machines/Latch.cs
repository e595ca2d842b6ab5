using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>Keeps the thing beside it where it is until somebody opens it.</summary>
[SavedLast]
public class Latch : Behaviour
{
    public bool IsShut = true;

    /// <summary>A finger has tried to take the thing meanwhile.</summary>
    public FrameworkEvent Refused = new();

    public void Shut() => IsShut = true;

    public void Open() => IsShut = false;

    protected override void WhenStarted()
    {
        if (Get<Draggable>() is not { } thing) return;

        thing.shouldFollowPointer += (_, _) => !IsShut;
        thing.onPointerDown += _ =>
        {
            if (IsShut) Refused.Invoke();
        };
    }
}
