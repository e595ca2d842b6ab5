using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Core.Managers;

/// <summary>Moves the view within the limits of the room.</summary>
public partial class RoomManager
{
    /// <summary>Between whoever has come along and the edge of the first view.</summary>
    private const float RoomForCompanion = 0.6f;

    private Tween _cameraTween;

    public delegate void MoveDelegate(float xPosition);

    /// <summary>The view moves, or starts to move, to this place.</summary>
    public event MoveDelegate? CameraMoved;

    /// <summary>Width of the view, in world units.</summary>
    public float CameraSize => GameCamera is { } camera ? 2 * camera.OrthographicSize * camera.Aspect : 0;

    /// <summary>Added to each move within limits while it is not zero.</summary>
    public Vector2 CameraMovementOffset { get; set; }

    /// <summary>Somebody has the view at a height of their own, maybe beyond the room's limits: it only goes sideways.</summary>
    public bool KeepsCameraHeight
    {
        get;
        set
        {
            if (value) _cameraTween.Kill();
            field = value;
        }
    }

    /// <summary>Whether the view goes up and down just now.</summary>
    public bool SlidesVertically => _currentRoom is { enableVerticalSlide: true } && !KeepsCameraHeight;

    /// <summary>The middle of the view when the player comes into the present room, known while that still loads.</summary>
    public float StartOfView { get; private set; }

    private Camera? GameCamera => _gameCamera.OrNull() ?? (_gameCamera = Camera.Main);

    public void MoveCamera(float worldXTarget, bool sendEvents = true, bool ignoreRoomLimits = false)
    {
        if (GameCamera is { } camera) MoveCamera(worldXTarget, camera.Transform.Position.y, sendEvents, ignoreRoomLimits);
    }

    public void MoveCamera(float worldXTarget, float worldYTarget, bool sendEvents = true, bool ignoreRoomLimits = false)
    {
        if (GameCamera is not { } camera) return;

        var target = Clamp(new Vector2(worldXTarget, worldYTarget), camera, ignoreRoomLimits);
        camera.Transform.Position = PlaceFor(target, camera);
        if (sendEvents) CameraMoved?.Invoke(target.x);
    }

    /// <summary>Puts the view wherever it is wanted, and tells nobody.</summary>
    public void FreeMoveCamera(float worldXTarget, float worldYTarget)
    {
        if (GameCamera is { } camera) camera.Transform.Position = new Vector3(worldXTarget, worldYTarget, camera.Transform.Position.z);
    }

    public Tween TweenCamera(float worldXTarget, bool sendEvents = true, float duration = 2, bool ignoreRoomLimits = false) =>
        TweenCamera(worldXTarget, GameCamera?.Transform.Position.y ?? 0, sendEvents, duration, ignoreRoomLimits);

    public Tween TweenCamera(float worldXTarget, float worldYTarget, bool sendEvents = true, float duration = 2, bool ignoreRoomLimits = false)
    {
        if (GameCamera is not { } camera) return default;

        var target = Clamp(new Vector2(worldXTarget, worldYTarget), camera, ignoreRoomLimits);
        var slide = Slide(camera, PlaceFor(target, camera), duration);
        if (sendEvents) CameraMoved?.Invoke(target.x);
        return slide;
    }

    /// <summary>Like <see cref="FreeMoveCamera"/>, but on the way.</summary>
    public Tween FreeTweenCamera(float worldXTarget, float worldYTarget, float duration) => GameCamera is { } camera
        ? Slide(camera, new Vector3(worldXTarget, worldYTarget, camera.Transform.Position.z), duration)
        : default;

    /// <summary>On a screen wider than the room, the view becomes a band in its middle.</summary>
    public void RecalculateAspectForRoom(Room room)
    {
        if (GameCamera is not { } camera) return;

        var screen = Stage.Current.Screen;
        var share = (room.RightLimit - room.LeftLimit) / (2 * camera.OrthographicSize) / (screen.Width / (float)screen.Height);
        if (share > 1) camera.Viewport = new Rect(0, 0, 1, 1);
        else if (share is < 1 and > 0) camera.Viewport = new Rect((1 - share) / 2, 0, share, 1);
    }

    /// <summary>How the whole room is drawn just now, beside its place. Menus stay.</summary>
    internal void ShiftRoom(in Matrix3x2? by)
    {
        if (_currentRoom is not { } room) return;

        room.SaveScene?.DrawnShift = by;
        if (room.StaticHierarchy.IsAssigned) room.StaticHierarchy.Find()?.DrawnShift = by;
    }

    /// <summary>One at a time: two would pull the view back and forth.</summary>
    private Tween Slide(Camera camera, Vector3 place, float duration)
    {
        _cameraTween.Kill();
        return _cameraTween = KeepsCameraHeight ? camera.Transform.TweenMoveX(place.x, duration) : camera.Transform.TweenMove(place, duration);
    }

    /// <summary>Shows a room from where the player comes in. The more of it is there, the better a narrow window knows where to begin.</summary>
    internal void PlaceCamera(Room room)
    {
        _cameraTween.Kill();
        RecalculateAspectForRoom(room);
        if (GameCamera is not { } camera) return;

        StartOfView = FindStart(room, camera);
        camera.Transform.Position = new Vector3(StartOfView, camera.OrthographicSize, camera.Transform.Position.z);
    }

    private float FindStart(Room room, Camera camera)
    {
        var screen = Stage.Current.Screen;
        var height = 2 * camera.OrthographicSize;
        var length = room.RightLimit - room.LeftLimit;
        var width = MathF.Min(height * screen.Width / screen.Height, length);
        var wanted = Maths.Lerp(room.LeftLimit, room.RightLimit, _startLocationPercentage >= 0 ? _startLocationPercentage : room.CameraPositionInRoom);
        var start = Clamp(wanted, room.LeftLimit, room.RightLimit, width / 2);
        if (furnishedWidth <= 0 || room.disableSlide || room.SaveScene is not { } things) return start;

        var usualWidth = MathF.Min(furnishedWidth, length);
        if (width < usualWidth - 0.01f && !_knowsPlace)
        {
            var sights = new FirstSight();
            sights.Add(things, height);
            if (room.StaticHierarchy.IsAssigned && room.StaticHierarchy.Find() is { } walls) sights.Add(walls, height);

            // No farther than the usual view shows.
            var (usual, reach) = (Clamp(wanted, room.LeftLimit, room.RightLimit, usualWidth / 2), (usualWidth - width) / 2);
            start = sights.Choose(start, usual - reach, usual + reach, width);
        }

        // Some doors lead to one end of a room, and their mat lies at the other.
        return things.Get<GoToSpawnPoint>()?.Transform.Position.x is { } companion && MathF.Abs(companion - start) > width / 2 - RoomForCompanion
            ? Clamp(companion, room.LeftLimit, room.RightLimit, width / 2)
            : start;
    }

    /// <summary>The window has another size: the view stays where it is as far as the room allows.</summary>
    private void FitCamera()
    {
        if (_isChanging || _currentRoom is not { } room || GameCamera is not { } camera) return;

        RecalculateAspectForRoom(room);
        Vector2 place = camera.Transform.Position;
        var fitting = Clamp(place, camera, ignoreRoomLimits: false);
        FreeMoveCamera(fitting.x, SlidesVertically ? fitting.y : place.y);
    }

    private Vector2 Clamp(Vector2 target, Camera camera, bool ignoreRoomLimits)
    {
        if (ignoreRoomLimits || _currentRoom is not { } room) return target;

        return new Vector2(
            Clamp(target.x, room.LeftLimit, room.RightLimit, CameraSize / 2),
            Clamp(target.y, room.LowerLimit, room.UpperLimit, camera.OrthographicSize));
    }

    /// <summary>In a room smaller than the view there is one place, at the lower limit.</summary>
    private static float Clamp(float target, float lower, float upper, float half) =>
        MathF.Max(lower + half, MathF.Min(target, upper - half));

    private Vector3 PlaceFor(Vector2 target, Camera camera)
    {
        var present = camera.Transform.Position;
        var y = SlidesVertically ? target.y : present.y;
        return new Vector3(target.x + CameraMovementOffset.x, y + CameraMovementOffset.y, present.z);
    }
}
