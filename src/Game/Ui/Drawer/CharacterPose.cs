using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.UI;

/// <summary>
/// Has somebody stand upright, far from the room, to be photographed, and puts all back as it was. Seats and hands are not
/// told, so they keep what they hold.
/// </summary>
internal sealed class CharacterPose
{
    /// <summary>Texels for one unit of the canvas.</summary>
    private const int Sharpness = 2;

    private static readonly Vector3 s_studio = new(0, -999, 0);

    private readonly CharacterController _character;
    private readonly Transform? _parent;
    private readonly int _siblingIndex;
    private readonly (Vector3 Position, Quaternion Rotation, Vector3 Scale) _place;
    private readonly bool _wasActive;
    private readonly bool _wasFalling;
    private readonly CharacterState _state;

    public CharacterPose(CharacterController character)
    {
        var root = character.Transform;
        (_character, _parent, _siblingIndex) = (character, root.Parent, root.SiblingIndex);
        (_place, _wasActive, _state) = ((root.LocalPosition, root.LocalRotation, root.LocalScale), character.GameObject.IsActive, character.state);
        if (character.Get<Draggable>() is { } draggable)
        {
            // Without ground under the feet a fall would start.
            _wasFalling = draggable.IsFalling;
            draggable.ComeToRest();
        }

        root.SetParent(null);
        (root.Position, root.Rotation, root.LocalScale) = (s_studio, Quaternion.Identity, Vector3.One);
        character.GameObject.SetActive(true);
        if (_state != CharacterState.Standing) character.ChangeBodyState(CharacterState.Standing);
        character.SetHandsToDefault();
        foreach (var ring in character.GetAllBelow<ContextMenu>(includeInactive: true)) ring.Close(0, force: true, silent: true);
        foreach (var drink in character.GetAllBelow<LiquidItem>()) drink.Update();
    }

    /// <summary>With limbs at rest, eyes open, and the colours of daylight. The caller frees the picture.</summary>
    /// <param name="scale">Units of the canvas for one of the world.</param>
    /// <param name="width">Of the person, in units of the canvas.</param>
    /// <param name="height">Likewise.</param>
    public Sprite Photograph(float scale, out int width, out int height)
    {
        var lights = _character.GetAllBelow<Renderer>().ConvertAll(static picture => (Picture: picture, picture.Light));
        foreach (var (picture, _) in lights) picture.Light = Color.White;
        var limbs = _character.GetAllBelow<Limbs>();
        foreach (var limb in limbs) limb.SetToDefaults(capturePose: true);
        var face = _character.GetBelow<CharacterFace>();
        var blinks = face?.visualData.eyes is { } eyes && eyes.Sprite == face.visualData.eyesClose;
        if (blinks) face!.EyesOpen();

        var size = GameObjectCapture.CalculateSpritesView(_character.GameObject).Size * scale;
        (width, height) = (Fit(size.x), Fit(size.y));
        var photograph = GameObjectCapture.Capture(Sharpness * width, Sharpness * height, _character.GameObject);

        if (blinks) face!.EyesClose();
        foreach (var limb in limbs) limb.SetFromCapture();
        foreach (var (picture, light) in lights) picture.Light = light;
        return Sprite.Create(photograph);

        static int Fit(float length) => Math.Clamp((int)length, 1, Texture2D.LargestSide / Sharpness);
    }

    public void End()
    {
        if (_character.IsLeaving) return;

        var root = _character.Transform;
        if (!_wasActive) _character.GameObject.SetActive(false);

        // In place before the floor puts everybody on it in order.
        (root.LocalPosition, root.LocalRotation, root.LocalScale) = _place;
        root.SetParent(_parent.OrNull(), keepWorld: false);
        root.SiblingIndex = _siblingIndex;
        if (_state != CharacterState.Standing) _character.ChangeBodyState(_state);
        if (_wasFalling) _character.Get<Draggable>()!.BeginFall();
    }
}
