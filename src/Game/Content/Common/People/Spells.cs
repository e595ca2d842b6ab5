using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>What a seed does to somebody: it comes on, stays and wears off, each for so many seconds. Making one casts it.</summary>
internal abstract class Spell(float comes, float stays, float goes)
{
    private readonly float _stay = stays;
    private float _end = comes + stays;
    private float _strength;

    /// <summary>Seconds since it has come on fully; below 0 before that.</summary>
    protected float Stayed => Age - comes;

    private float Age { get; set; }

    public void Prolong() => _end += _stay;

    /// <summary>False once it has worn off.</summary>
    public bool Step(float seconds)
    {
        Age += seconds;
        if (Age < _end) _strength = MathF.Min(_strength + seconds / comes, 1);
        else if (goes == 0 || (_strength -= seconds / goes) <= 0) return false;

        Show(_strength);
        return true;
    }

    /// <summary>Takes back, at any moment, all that it has changed.</summary>
    public abstract void Undo();

    protected abstract void Show(float strength);
}

/// <summary>Up into the air, head over heels, and down with a bump.</summary>
internal sealed class Floating : Spell
{
    private const float Height = 2;
    private const float SecondsATurn = 5;

    private readonly CharacterController _character;
    private readonly Draggable _draggable;
    private readonly Vector3 _ground;
    private Vector3 _upright;

    public Floating(CharacterController character) : base(comes: 1, stays: SecondsATurn, goes: 0)
    {
        (_character, _draggable) = (character, character.Get<Draggable>()!);
        ManagerRunner.FindManager<InputManager>()?.DropInput(_draggable);
        _draggable.ComeToRest();
        _ground = _upright = character.Transform.Position;
        SetLoose(false);
        character.ChangeRightHandState(true);
        character.ChangeLeftHandState(true);
    }

    public override void Undo()
    {
        (_character.Transform.Position, _character.Transform.LocalRotation) = (_upright, Quaternion.Identity);
        SetLoose(true);
        _character.SetHandsToDefault();
        _draggable.BeginFall();
    }

    protected override void Show(float strength)
    {
        // About the belly: about the feet, the head would sweep the floor.
        var turn = Quaternion.AboutZ(-360 * MathF.Max(Stayed, 0) / SecondsATurn);
        Vector3 belly = _draggable.draggableCollider!.Offset;
        _upright = _ground + new Vector3(0, Height * strength);
        (_character.Transform.Position, _character.Transform.LocalRotation) = (_upright + belly - turn * belly, turn);
    }

    private void SetLoose(bool isLoose)
    {
        _character.LimbsSetActive(isLoose, setToDefault: false);
        _draggable.draggableRigidbody2D!.Simulated = isLoose;
        _draggable.draggableCollider!.Enabled = isLoose;
    }
}

/// <summary>Small as a mouse. A body has its origin between the feet, so it stays on the ground.</summary>
internal sealed class Shrinking : Spell
{
    private const float Small = 0.2f;

    /// <summary>A finger must still find him.</summary>
    private const float LeastTouchSize = 0.5f;

    private readonly Transform _body;
    private readonly DraggableSocketHandler _handler;
    private readonly List<Socket> _sockets;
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
        var size = Maths.Lerp(1, Small, strength);
        _body.LocalScale = Vector3.One * size;
        _shadow.Picture?.LocalScale = _shadow.Size * size;
        _touch.Box.Size = new Vector2(MathF.Max(_touch.Size.x * size, LeastTouchSize), MathF.Max(_touch.Size.y * size, LeastTouchSize));
        _touch.Box.Offset = _touch.Offset * size;
    }

    private static bool Refuse(SocketHandlerBase thing, ZoneEventData? zone, DraggableEventData? draggable) => false;
}

/// <summary>Another colour of skin. The one that he has of his own is never touched.</summary>
internal sealed class Tinting(CharacterController character, Color tint) : Spell(comes: 1, stays: 6, goes: 1)
{
    public override void Undo() => character.ResetSkinColor();

    protected override void Show(float strength) => character.SetSkinColor(Color.Lerp(character.skinColor, tint, strength), save: false);
}
