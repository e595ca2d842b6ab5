using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.UI;

/// <summary>Where somebody was, and with what, before a finger lifted them off their card.</summary>
internal sealed class Whereabouts(CharacterController character)
{
    private readonly Transform? _parent = character.Transform.Parent;
    private readonly Vector3 _place = character.Transform.LocalPosition;
    private readonly Socket? _seat = character.Get<DraggableSocketHandler>()?.CurrentSocket;
    private readonly bool _wasPutAway = !character.GameObject.IsActive;
    private readonly bool _wasFalling = character.Get<Draggable>() is { IsFalling: true };
    private readonly List<Draggable> _belongings = character.GetAllBelow<Draggable>(includeInactive: true);

    /// <summary>
    /// They live in another room, whose file still has them as they are. With what they have got here meanwhile, or without what was
    /// taken off them, they must stay: that room would not know of it.
    /// </summary>
    public bool IsElsewhere(Transform? holder) =>
        ReferenceEquals(_parent, holder) && _belongings.SequenceEqual(character.GetAllBelow<Draggable>(includeInactive: true));

    /// <summary>Brings somebody of this room back, who stays put away if the place is taken or gone.</summary>
    public void Return()
    {
        if (_wasPutAway || character == null || character.Get<DraggableSocketHandler>() is not { } handler) return;

        var holder = _seat ?? (IHoldGameObject?)_parent.OrNull()?.Get<PlacementCollider>();
        handler.Enabled = true;
        if (holder.IsGone() || !holder.CanHold(character.GameObject))
        {
            handler.Enabled = false;
            return;
        }

        character.GameObject.SetActive(true);
        character.Transform.SetParent(_parent);
        character.Transform.LocalPosition = _place;
        holder.HoldMe(character.GameObject, ReceivingSetting.DisableTweens);
        if (_wasFalling) character.Get<Draggable>()!.BeginFall();
    }
}
