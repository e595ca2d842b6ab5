using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>A tail in place of legs. Its wearer floats and bobs, and its fins wave.</summary>
public partial class CharacterFishTail : Behaviour
{
    /// <summary>The share of the way to its height that the body goes in a sixtieth of a second.</summary>
    private const float Following = 0.1f;

    /// <summary>So high the body of a standing wearer floats at least.</summary>
    public float baseOffset = 0.35f;

    /// <summary>Of bobbing and waving, in radians a second.</summary>
    public float hoverSpeed = 0.5f;

    public float hoverHeight = 0.25f;
    public SpriteRenderer? mainRenderer;

    /// <summary>For standing, and for sitting.</summary>
    public Sprite? mainSpriteZero, mainSpriteOne;

    public SpriteLayer[] layers = [];

    /// <summary>A finger is carrying the wearer, who sinks to where the feet are.</summary>
    public bool skipUpdate;

    private bool inited;
    private OrlanneManager? _orlanneManager;
    private CharacterController? _character;
    private Draggable? _draggable;
    private bool _isHovering;
    private bool _equiped;

    /// <summary>The wearer's body, which floats while the feet stay on the ground.</summary>
    private Transform? _target;

    public void Init(OrlanneManager manager) => (_orlanneManager, inited) = (manager, true);

    public bool Equiped() => _equiped;

    /// <param name="forced">Also while it is switched off.</param>
    public void Equip(bool forced)
    {
        KeepOutOfSaves();
        if (_equiped || !(Enabled || forced) || GetAbove<CharacterController>(includeInactive: true) is not { } character) return;

        (_character, _draggable, _target) = (character, character.Get<Draggable>(), character.Transform.GetChild(0));
        character.onBodyStateChanged += BodyStateChange;
        _draggable?.onPointerDrag += PointerDrag;
        _draggable?.onPointerUp += PointerUp;
        _draggable?.placedOnGround += Placed;
        _draggable?.fellDown += Fell;

        Transform.LocalScale = _target.GetChild(1).LocalScale;
        Transform.LocalPosition = Vector3.Up * (character.age == CharacterAge.Baby ? 0 : 0.1f);
        Transform.LocalRotation = Quaternion.Identity;
        _equiped = true;
        BodyStateChange(character, character.state);
        if (IsActiveAndEnabled) ChangeWearer();
    }

    /// <summary>Gives the legs back, and is gone.</summary>
    public void UnEquip()
    {
        if (!Enabled || _character == null) return;

        _equiped = false;
        RestoreWearer();
        StopListening();
        GameObject.SetActive(false);
        Destroy(GameObject);
    }

    protected override void WhenCreated()
    {
        KeepOutOfSaves();

        // It may have been copied along with its wearer.
        if (_equiped || ManagerRunner.FindManager<OrlanneManager>() is not { } manager) return;

        Init(manager);
        Equip(forced: true);
    }

    protected override void WhenFrame()
    {
        if (!_equiped) return;

        var time = Time.Now * hoverSpeed;
        var height = _isHovering ? (2 - MathF.Cos(time)) * hoverHeight : 0;

        // Neither does anybody rise on the way from the hand to a seat.
        if (!skipUpdate && _character!.state == CharacterState.Standing && _draggable?.Get<DraggableSocketHandler>() is not { IsArriving: true }) height += baseOffset;
        _target!.LocalPosition = Vector3.Lerp(_target.LocalPosition, Vector3.Up * height, 1 - MathF.Pow(1 - Following, Time.Delta * 60));
        foreach (var layer in layers) layer.Wave(time / MathF.Tau % 1);
    }

    protected override void WhenDestroyed() => StopListening();

    /// <summary>Under somebody who is switched off it is not created for a long time, so putting it on does this too.</summary>
    private void KeepOutOfSaves()
    {
        HideFlags = DoNotSave;
        foreach (var part in GetAllBelow<Transform>(includeInactive: true)) part.GameObject.HideFlags = DoNotSave;
    }

    private void StopListening()
    {
        _character?.onBodyStateChanged -= BodyStateChange;
        _draggable?.onPointerDrag -= PointerDrag;
        _draggable?.onPointerUp -= PointerUp;
        _draggable?.placedOnGround -= Placed;
        _draggable?.fellDown -= Fell;
    }

    private void BodyStateChange(CharacterBase character, CharacterState state)
    {
        if (!Enabled) return;

        var sits = state == CharacterState.Sitting;
        GameObject.SetActive(state != CharacterState.Sleeping);
        mainRenderer?.Sprite = sits ? mainSpriteOne : mainSpriteZero;
        foreach (var layer in layers) layer.LayerSetChange(sits);
        _isHovering = state == CharacterState.Standing;
        if (!_isHovering) _target!.LocalPosition = Vector3.Zero;
    }

    private void PointerDrag(DragInputData inputData)
    {
        if (Enabled && inited) (_isHovering, skipUpdate) = (false, true);
    }

    private void PointerUp(UpInputData inputData) => skipUpdate = false;

    private void Placed(PlacementCollider placement) => FellOrPlaced();

    private void Fell(Contact collision, DraggableBase draggable) => FellOrPlaced();

    private void FellOrPlaced() => _isHovering |= Enabled && _character!.state == CharacterState.Standing;

    /// <summary>A fin. "Zero" is for standing and "One" for sitting.</summary>
    [Serializable]
    public class SpriteLayer
    {
        public SpriteRenderer? renderer;
        public Vector2 offsetZero, offsetOne;

        /// <summary>The angle that it waves about.</summary>
        public float rotationZero, rotationOne;

        /// <summary>One wave, from 0 to 1.</summary>
        public AnimationCurve? pattern;

        /// <summary>In degrees.</summary>
        public float strength, strengthOne;

        private bool isOne;

        public void LayerSetChange(bool one)
        {
            isOne = one;
            renderer?.Transform.LocalPosition = one ? offsetOne : offsetZero;
        }

        public void Wave(float phase)
        {
            var (about, degrees) = isOne ? (rotationOne, strengthOne) : (rotationZero, strength);
            renderer?.Transform.LocalRotation = Quaternion.AboutZ(about + (pattern?.Evaluate(phase) ?? 0) * degrees);
        }
    }
}
