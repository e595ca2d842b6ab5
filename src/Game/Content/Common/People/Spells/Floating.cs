/*
 * Raises a character by 2 units in one second, then turns him over in the air. The constructor
 * takes him from the finger and from physics, Show places him for each step of the spell, and Undo
 * stands him upright at his present height and lets him fall.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>Up into the air, head over heels, and down with a bump.</summary>
internal sealed class Floating : Spell
{
    private const float Height = 2;
    private const float SecondsATurn = 5;

    private readonly CharacterController _character;
    private readonly Draggable _draggable;
    private readonly Vector3 _ground;
    /// <summary>
    /// Where his feet would be without the turn. Undo needs it because the real position circles
    /// the belly.
    /// </summary>
    private Vector3 _upright;

    /// <summary>
    /// He stays for exactly one turn, and Prolong adds another whole one, so he ends upright. With
    /// goes at 0 there is no wearing off: the fall brings him down.
    /// </summary>
    public Floating(CharacterController character) : base(comes: 1, stays: SecondsATurn, goes: 0)
    {
        (_character, _draggable) = (character, character.Get<Draggable>()!);
        ManagerRunner.FindManager<InputManager>()?.DropInput(_draggable);
        _draggable.ComeToRest();
        // Read after he has come to rest, as each later height is counted from here.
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
        // With the belly at (0, 1) and half a turn, turn * belly is (0, -1), so the feet go 2
        // above _upright and the belly stays where it was.
        _upright = _ground + new Vector3(0, Height * strength);
        (_character.Transform.Position, _character.Transform.LocalRotation) = (_upright + belly - turn * belly, turn);
    }

    /// <summary>
    /// While this is off, Show alone moves him, and gravity does not pull against it.
    /// </summary>
    private void SetLoose(bool isLoose)
    {
        _character.LimbsSetActive(isLoose, setToDefault: false);
        _draggable.draggableRigidbody2D!.Simulated = isLoose;
        _draggable.draggableCollider!.Enabled = isLoose;
    }
}
