using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A handle that follows a held finger: in a slot, within a circle or anywhere. It is heard while it moves, and at the side
/// of the view it pushes the view along.
/// </summary>
public class ObjectDrag : Behaviour
{
    /// <summary>A place that was set through a parent does not read back exactly.</summary>
    private const float Rounding = 0.001f;

    /// <summary>Along one axis, a finger that creeps less than this makes no sound.</summary>
    private const float LeastHeardStep = 0.07f;

    /// <summary>The corners of the slot. They are read once, so they belong on something that stays put.</summary>
    public Transform? maxPoint;

    public Transform? minPoint;
    public Clickable? click;
    public bool moveX;
    public bool moveY;

    /// <summary>It faces the finger. As drawn it looks left.</summary>
    public bool shouldFlip;

    public AudioClip? movingSound;

    /// <summary>The view is pushed by the square of this in each thirtieth of a second.</summary>
    [SavedLast]
    public float cameraSpeed = 0.4f;

    public ClmapTypes ClampSetup;
    public float RotationClampDistance;
    public Transform? Anchor;

    /// <summary>From the finger to a free handle: it stays where it was gripped, so that a tap moves nothing.</summary>
    private Vector2? _grip;

    private float cameraMovementTriggerOffset;
    private AudioController? ac;
    private float minX = float.NegativeInfinity, maxX = float.PositiveInfinity, minY = float.NegativeInfinity, maxY = float.PositiveInfinity;
    private RoomManager? roomManager;

    public enum ClmapTypes
    {
        Square = 0,
        Circle = 1,
        NoClamp = 2,
    }

    /// <summary>Pushes the view when the object touches one of its sides, and tells whether it did.</summary>
    public bool CheckCameraMovement()
    {
        if (Camera.Main is not { } camera || roomManager.OrNull()?.CurrentRoom is not { } room) return false;

        var half = camera.OrthographicSize * camera.Aspect;
        var (first, last) = (room.LeftLimit + half, room.RightLimit - half);
        var fromMiddle = this.GetXPosition() - camera.GetXPosition();
        var side = fromMiddle + cameraMovementTriggerOffset >= half ? 1 : fromMiddle - cameraMovementTriggerOffset <= -half ? -1 : 0;
        if (side == 0 || first > last) return false;

        var step = Maths.Lerp(0, side * cameraSpeed, cameraSpeed) * Time.ReferenceFrames;
        camera.SetXPosition(Math.Clamp(camera.GetXPosition() + step, first, last));
        return true;
    }

    protected override void WhenDesigned() => click = Get<Clickable>();

    protected override void WhenStarted()
    {
        roomManager = ManagerRunner.FindManager<RoomManager>();
        ac = this.KeepSound(movingSound, loops: true);
        if (click == null) return;

        click.onPointerDown += Click_onPointerDown;
        click.onPointerHold += Click_onPointerHold;
        click.onPointerUp += Click_onPointerUp;
        if (maxPoint != null) (maxX, maxY) = (maxPoint.Position.x, maxPoint.Position.y);
        if (minPoint != null) (minX, minY) = (minPoint.Position.x, minPoint.Position.y);
    }

    protected override void WhenDestroyed()
    {
        if (click is null) return;

        click.onPointerDown -= Click_onPointerDown;
        click.onPointerHold -= Click_onPointerHold;
        click.onPointerUp -= Click_onPointerUp;
    }

    /// <summary>A mouse can be dragged out of the window, and would leave a free handle where nobody can reach it.</summary>
    private static Vector2 InView(Vector2 finger) => Camera.Main?.WorldRect.Nearest(finger) ?? finger;

    private void Click_onPointerDown(DownInputData inputData)
    {
        _grip = GripOf(inputData.worldPosition);
        cameraMovementTriggerOffset = this.GetPhysicsBounds().Size.x / 2;
    }

    private Vector2 GripOf(Vector2 finger) => ClampSetup == ClmapTypes.NoClamp ? (Vector2)click!.Transform.Position - finger : Vector2.Zero;

    private void Click_onPointerHold(HoldInputData inputData)
    {
        // A press that comes too soon after the last one is not told.
        _grip ??= GripOf(inputData.worldPosition);
        var (finger, handle) = (InView(inputData.worldPosition + _grip.Value), click!.Transform);
        if (shouldFlip) Face(finger.x - this.GetXPosition());
        Sound(finger - (Vector2)handle.Position);

        var target = TargetFor(finger, handle.Position);
        handle.Position = new Vector3(target.x, target.y, handle.Position.z);
        CheckCameraMovement();
    }

    private void Click_onPointerUp(UpInputData inputData)
    {
        _grip = null;
        ac.OrNull()?.Stop();
    }

    private void Face(float ahead)
    {
        if (MathF.Abs(ahead) > Rounding) Transform.LocalScale = new Vector3(ahead < 0 ? 1 : -1, 1, 1);
    }

    private void Sound(Vector2 step)
    {
        if (ac.OrNull() is not { } player || !(moveX || moveY)) return;

        var length = MathF.Max(moveX ? MathF.Abs(step.x) : 0, moveY ? MathF.Abs(step.y) : 0);
        if (length <= Rounding) player.Stop();
        else if (!player.IsPlaying && ((moveX && moveY) || length > LeastHeardStep * Time.ReferenceFrames)) player.Play();
    }

    private Vector2 TargetFor(Vector2 finger, Vector2 present) => ClampSetup switch
    {
        ClmapTypes.Circle => Anchor.OrNull() is { } anchor ? anchor.Position + (new Vector3(finger.x, finger.y) - anchor.Position).ClampLength(RotationClampDistance) : present,
        ClmapTypes.NoClamp => finger,
        _ => new Vector2(moveX ? Maths.Limit(finger.x, minX, maxX) : present.x, moveY ? Maths.Limit(finger.y, minY, maxY) : present.y),
    };
}
