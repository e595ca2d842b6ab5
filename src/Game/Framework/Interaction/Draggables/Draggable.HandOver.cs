using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Being put into a finger that came down on something else: a dispenser, a bin, the other shoe.</summary>
public sealed partial class Draggable
{
    private bool _wasHandedOver;

    /// <summary>Where the finger was then, which may press a dispenser at its edge; none before its next frame.</summary>
    private Vector2? _handedOverAt;

    /// <summary>The finger was gone again before it could have carried the item anywhere.</summary>
    private bool IsOnlyHandedOut => _wasHandedOver && Time.Now - pointerDownTime < TapBias;

    /// <summary>However long the finger was down, it has only tapped what handed the item out.</summary>
    private bool IsLeftWhereHandedOut => _wasHandedOver && (_handedOverAt is not { } place || (lastPointerPosition - place).Length < NextBeside / 2);

    /// <summary>
    /// Takes over the finger that holds something else, and is carried from now on: it neither falls out of a finger that keeps
    /// still nor hangs in the air after a tap. False when there is no such finger.
    /// </summary>
    public bool TakeFinger(IInput from, Vector3 worldPosition)
    {
        if (ManagerRunner.FindManager<InputManager>()?.SwitchInput(from, this, worldPosition) != true || !isInHand) return false;

        (_wasHandedOver, _handedOverAt) = (true, null);
        PointerDrag(worldPosition, _finger, 0, new Vector2(0, LeastMovement));
        return true;
    }
}
