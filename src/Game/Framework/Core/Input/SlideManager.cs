namespace Framework.Core.Managers;

/// <summary>A finger on the background slides the view, which glides on a little when it is let go.</summary>
[Manager(isUnique: true)]
public class SlideManager : ManagerBase
{
    /// <summary>A slower glide has ended.</summary>
    private const float velocityMinLimit = 0.01f;

    private const float VelocityRise = 1;
    private const float VelocitySlow = 1;

    /// <summary>Velocities count for frames of this length, however long they are.</summary>
    private const float ReferenceFrame = 1 / 30f;

    /// <summary>Where the fingers on the background are in this frame.</summary>
    private readonly OrderedDictionary<int, Vector2> _positions = [];

    private RoomManager? _roomManager;
    private int _lastId = -1;
    private Vector2 _lastPosition;
    private Vector2 _velocity;

    public override int Order => ManagerOrder.SLIDE_MANAGER;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        runner.FillManager(ref _roomManager);
        if (runner.GetManager<InputManager>() is { } input) input.pointerBackground += PointerDrag;
    }

    public override void HandleUpdate(ManagerRunner runner)
    {
        base.HandleUpdate(runner);
        if (_roomManager is null || Camera.Main is not { } camera) return;

        var frames = Stage.Current.Clock.Delta / ReferenceFrame;
        if (_positions.Count == 0 || _roomManager.CurrentRoom is { disableSlide: true }) Glide(camera, frames);
        else Slide(camera, frames);
        _positions.Clear();
    }

    public void PointerDrag(Vector2 worldPosition, int pointerId, int pointerIndex)
    {
        if (worldPosition.y > 0) _positions[pointerId] = worldPosition;
    }

    private void Glide(Camera camera, float frames)
    {
        _lastPosition = Vector2.Zero;
        if (MathF.Abs(_velocity.x) <= velocityMinLimit && MathF.Abs(_velocity.y) <= velocityMinLimit) return;

        Move(camera, _velocity * frames);
        Approach(Vector2.Zero, VelocitySlow);
    }

    private void Slide(Camera camera, float frames)
    {
        if (!_positions.TryGetValue(_lastId, out var position))
        {
            (_lastId, position) = _positions.GetAt(0);
            _lastPosition = Vector2.Zero;
        }

        if (_lastPosition == Vector2.Zero)
        {
            _lastPosition = position;
            _velocity = Vector2.Zero;
        }

        // Against the finger, so that the room follows it.
        var delta = _lastPosition - position;
        Move(camera, delta);
        _lastPosition = position + delta;
        if (frames > 0) Approach(delta / frames, VelocityRise);
    }

    private void Move(Camera camera, Vector2 way)
    {
        Vector2 target = (Vector2)camera.Transform.Position + way;
        _roomManager!.MoveCamera(target.x, target.y);
    }

    /// <summary>Changes the velocity by so much a second at most.</summary>
    private void Approach(Vector2 wanted, float rate)
    {
        var most = rate * Stage.Current.Clock.Delta;
        _velocity.x += Math.Clamp(wanted.x - _velocity.x, -most, most);
        _velocity.y += Math.Clamp(wanted.y - _velocity.y, -most, most);
    }
}
