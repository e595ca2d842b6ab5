using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A second view, above the room. Near it a button fades in that leads up, and up there another one leads down.</summary>
[NotSaved]
public sealed class RoomVerticalSlider : Behaviour, IPutToRest
{
    private const float tweenDuration = 1;
    private const float fadeDuration = 0.5f;
    private const float centerTriggerOffset = 5;
    private const float NearEnough = 0.001f;

    /// <summary>The way down stays this far inside the view.</summary>
    private const float ButtonMargin = 1;

    /// <summary>Otherwise a wide window shows nothing beside the room, wherever the second view lies.</summary>
    public bool ignoreRoomLimits = true;

    /// <summary>Up there, fingers do not slide the view.</summary>
    public bool disableSlideOnToggle = true;

    /// <summary>0 leaves the view's x as it is, both ways.</summary>
    public float gotoX;

    public float originalX;

    /// <summary>0 leaves the view's y as it is, both ways. Nothing moves when this is below 0.</summary>
    public float goToY;

    public float originalY;
    public Position position;
    public float xTrigger;

    /// <summary>Has a clickable and one picture.</summary>
    public GameObject? upButton;

    /// <inheritdoc cref="upButton"/>
    public GameObject? downButton;

    private RoomManager? _roomManager;
    private Camera? _gameCamera;
    private ModuleCameraMovement _movementModule = new();
    private FadingButton? _up;
    private FadingButton? _down;
    private Vector3 _downPlace;
    private bool _originalDisableSlideValue;
    private bool _isUp;

    /// <summary>Where the view is bound for, until it has been seen there.</summary>
    private float? _heightToReach;

    /// <summary>Where, seen from the trigger, the view has to be for the way up to show.</summary>
    public enum Position
    {
        Left = 0,
        Center = 1,
        Right = 2,
    }

    public void ToggleCamera(float duration)
    {
        if (_movementModule.IsMoving) return;

        _isUp = !_isUp;
        MoveView(duration);
        if (disableSlideOnToggle && _roomManager?.CurrentRoom is { } room)
        {
            if (_isUp) _originalDisableSlideValue = room.disableSlide;
            room.disableSlide = _isUp || _originalDisableSlideValue;
        }

        _up?.Fade(!_isUp, fadeDuration);
        _down?.Fade(_isUp, fadeDuration);
    }

    /// <summary>Comes down at once. A view that is down stays where it is.</summary>
    public void PutToRest()
    {
        _movementModule.Finish();
        if (!_isUp) return;

        ToggleCamera(tweenDuration);
        _movementModule.Finish();
    }

    protected override void WhenStarted()
    {
        (_roomManager, _gameCamera) = (ManagerRunner.FindManager<RoomManager>(), Camera.Main);
        _movementModule = new ModuleCameraMovement(_roomManager, _gameCamera, ignoreRoomLimits);
        (_up, _down) = (Adopt(upButton), Adopt(downButton));
        if (downButton != null) _downPlace = downButton.Transform.Position;
    }

    /// <summary>It looks for itself, since things that are carried to the edge take the view along without a word.</summary>
    protected override void WhenLateFrame()
    {
        if (_gameCamera.OrNull() is not { } camera) return;

        // While the drawer is open, neither button could move the view.
        var isFree = _roomManager is not { KeepsCameraHeight: true };
        if (isFree) GoOnIfCutShort(camera.Transform.Position.y);
        _down?.Fade(isFree && _isUp, fadeDuration);
        if (_isUp) KeepWayDownIn(camera.WorldRect);
        else if (_up is { IsFading: false }) _up.Fade(isFree && IsInRegion(camera.Transform.Position.x), fadeDuration);
    }

    private void MoveView(float duration)
    {
        var (x, y) = _isUp ? (gotoX, goToY) : (originalX, originalY);
        _heightToReach = duration > 0 && goToY > 0 ? y : null;
        if (gotoX != 0 && goToY > 0) _movementModule.MoveCameraXY(WithinRoom(x), y, duration);
        else if (gotoX != 0 && goToY == 0) _movementModule.MoveCameraX(WithinRoom(x), duration);
        else if (goToY > 0) _movementModule.MoveCameraY(y, duration);
    }

    private float WithinRoom(float x) => !ignoreRoomLimits && _roomManager?.CurrentRoom is { } room && _gameCamera.OrNull()?.WorldRect.width / 2 is { } half
        ? Maths.Limit(x, room.LeftLimit + half, room.RightLimit - half)
        : x;

    /// <summary>No finger can bring down a view that was left in the air, and the way up is out of sight from there.</summary>
    private void GoOnIfCutShort(float height)
    {
        if (_heightToReach is not { } goal || _movementModule.IsMoving) return;

        if (MathF.Abs(height - goal) < NearEnough) _heightToReach = null;
        else MoveView(tweenDuration);
    }

    private FadingButton? Adopt(GameObject? button)
    {
        if (button.OrNull()?.GetBelow<Clickable>() is not { } clickable) return null;

        var adopted = new FadingButton(clickable, button!.GetBelow<SpriteRenderer>());
        clickable.shouldIgnoreBackground = false;
        clickable.onPointerTap += _ =>
        {
            if (this != null && adopted.IsShown) ToggleCamera(tweenDuration);
        };
        return adopted;
    }

    private bool IsInRegion(float x) => position switch
    {
        Position.Left => (int)x <= (int)xTrigger,
        Position.Right => (int)x >= (int)xTrigger,
        _ => MathF.Abs(xTrigger - x) < centerTriggerOffset,
    };

    private void KeepWayDownIn(Rect view)
    {
        if (downButton.OrNull()?.Transform is not { } button) return;

        var x = Maths.Limit(_downPlace.x, view.x + ButtonMargin, view.Max.x - ButtonMargin);
        if (button.Position.x != x) button.SetXPosition(x);
    }

    /// <summary>Begins unseen. Fingers pass through it then.</summary>
    private sealed class FadingButton
    {
        private readonly Clickable _clickable;
        private readonly SpriteRenderer? _picture;
        private Tween _fade;

        public FadingButton(Clickable clickable, SpriteRenderer? picture)
        {
            (_clickable, _picture) = (clickable, picture);
            clickable.GetCollider()?.Enabled = false;
            picture?.Color = picture.Color with { a = 0 };
        }

        public bool IsShown { get; private set; }

        public bool IsFading => _fade.IsRunning;

        public void Fade(bool show, float seconds)
        {
            if (show == IsShown || _clickable == null) return;

            IsShown = show;
            _clickable.GetCollider()?.Enabled = show;
            _fade.Kill();
            _fade = _picture.OrNull()?.TweenAlpha(show ? 1 : 0, seconds) ?? default;
        }
    }
}
