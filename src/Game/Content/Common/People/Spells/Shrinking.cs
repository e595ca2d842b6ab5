/*
 * Shrinks a character to a fifth of his size for a while. The constructor notes the full sizes,
 * switches off his socket handler and makes his sockets, except mouths, refuse things. The
 * inherited Step then calls Show with a strength between 0 and 1, and Undo lifts the refusals.
 */
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>Small as a mouse. A body has its origin between the feet, so it stays on the ground.</summary>
internal sealed class Shrinking : Spell
{
    private const float Small = 0.2f;

    /// <summary>A finger must still find him.</summary>
    private const float LeastTouchSize = 0.5f;

    private readonly Transform _body;
    private readonly DraggableSocketHandler _handler;
    /// <summary>
    /// Kept so that Undo unhooks the very sockets that were hooked, whatever hangs below the body
    /// by then.
    /// </summary>
    private readonly List<Socket> _sockets;
    /// <summary>
    /// Show scales these noted values, not the current ones, or the shrinking would multiply with
    /// each frame.
    /// </summary>
    private readonly (BoxCollider2D Box, Vector2 Size, Vector2 Offset) _touch;
    private readonly (Transform? Picture, Vector3 Size) _shadow;

    public Shrinking(CharacterController character) : base(comes: 0.2f, stays: 5, goes: 0.2f)
    {
        var (box, shadow) = ((BoxCollider2D)character.Get<Draggable>()!.draggableCollider!, character.Transform.Find("Shadow"));
        (_touch, _shadow) = ((box, box.Size, box.Offset), (shadow, shadow?.LocalScale ?? default));
        (_body, _handler) = (character.Transform.GetChild(0), character.Get<DraggableSocketHandler>()!);
        _handler.Enabled = false;

        // What he took now would grow with him, to five times its size.
        _sockets = _body.GetAllBelow<Socket>(includeInactive: true).FindAll(static socket => !socket.IsMouth());
        foreach (var socket in _sockets) socket.shouldReceiveSocketHandler += Refuse;
    }

    public override void Undo()
    {
        Show(0);
        _handler.Enabled = true;
        foreach (var socket in _sockets) socket.shouldReceiveSocketHandler -= Refuse;
    }

    protected override void Show(float strength)
    {
        // Strength 0 gives 1, 0.5 gives 0.6, and 1 gives 0.2.
        var size = Maths.Lerp(1, Small, strength);
        _body.LocalScale = Vector3.One * size;
        _shadow.Picture?.LocalScale = _shadow.Size * size;
        // Each side has its own floor: at full strength 3 becomes 0.6, but 2 stops at 0.5, not
        // 0.4.
        _touch.Box.Size = new Vector2(MathF.Max(_touch.Size.x * size, LeastTouchSize), MathF.Max(_touch.Size.y * size, LeastTouchSize));
        _touch.Box.Offset = _touch.Offset * size;
    }

    private static bool Refuse(SocketHandlerBase thing, ZoneEventData? zone, DraggableEventData? draggable) => false;
}
