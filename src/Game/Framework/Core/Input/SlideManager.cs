namespace Framework.Core.Managers;

/// <summary>A finger on the background slides the view, which glides on a little when it is let go.</summary>
[Manager(isUnique: true)]
public class SlideManager : ManagerBase
{
    /// <summary>A slower glide has ended.</summary>
    private const float velocityMinLimit = 0.01f;

    /// <summary>A way this short is none.</summary>
    private const float Rounding = 1e-3f;

    private const float VelocityRise = 1;
    private const float VelocitySlow = 1;

    /// <summary>Velocities count for frames of this length, however long they are.</summary>
    private const float ReferenceFrame = 1 / 30f;

    /// <summary>A palm on the wall trembles by so much, in world units.</summary>
    private const float Tremble = 0.05f;

    /// <summary>A finger that has been still for so many seconds leaves the view to another one.</summary>
    private const float Patience = 0.1f;

    /// <summary>Where the fingers on the background are in this frame.</summary>
    private readonly OrderedDictionary<int, Vector2> _positions = [];

    /// <summary>Where in the view each of them was when it last moved, and when that was.</summary>
    private readonly Dictionary<int, (Vector2 Place, float Time)> _moves = [];

    private readonly RoomEnds _ends = new();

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
        NoteMoves(camera);
        if (_positions.Count == 0 || _roomManager.CurrentRoom is { disableSlide: true }) Glide(camera, frames);
        else Slide(camera, frames);
        _ends.Run(_roomManager);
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

        var beyond = Move(camera, _velocity * frames);
        _ends.Meet(_velocity / ReferenceFrame, beyond);
        Approach(Vector2.Zero, VelocitySlow);
        Stop(beyond);
    }

    private void Slide(Camera camera, float frames)
    {
        var finger = ChooseFinger();
        if (finger != _lastId) (_lastId, _lastPosition) = (finger, Vector2.Zero);
        var position = _positions[finger];

        if (_lastPosition == Vector2.Zero)
        {
            _lastPosition = position;
            _velocity = Vector2.Zero;
        }

        // Against the finger, so that the room follows it.
        var delta = _lastPosition - position;
        var beyond = Move(camera, delta);
        _ends.Pull(beyond);
        _lastPosition = position + delta;
        if (frames > 0) Approach(delta / frames, VelocityRise);
        Stop(beyond);
    }

    private void NoteMoves(Camera camera)
    {
        if (_positions.Count < 2)
        {
            _moves.Clear();
            return;
        }

        foreach (var (finger, position) in _positions)
        {
            var place = position - (Vector2)camera.Transform.Position;
            if (!_moves.TryGetValue(finger, out var last)) _moves[finger] = (place, float.NegativeInfinity);
            else if ((place - last.Place).Length > Tremble) _moves[finger] = (place, Time.Now);
        }
    }

    /// <summary>The one that has the view keeps it, until it rests and another one moves.</summary>
    private int ChooseFinger()
    {
        var present = _positions.ContainsKey(_lastId) ? _lastId : _positions.GetAt(0).Key;
        if (_positions.Count < 2 || IsMoving(present)) return present;

        foreach (var (finger, _) in _positions)
        {
            if (IsMoving(finger)) return finger;
        }

        return present;
    }

    private bool IsMoving(int finger) => Time.Now - _moves[finger].Time < Patience;

    /// <returns>The part of the way that an end of the room has kept it from.</returns>
    private Vector2 Move(Camera camera, Vector2 way)
    {
        Vector2 target = (Vector2)camera.Transform.Position + way;
        _roomManager!.MoveCamera(target.x, target.y);
        var beyond = target + _roomManager.CameraMovementOffset - (Vector2)camera.Transform.Position;
        return new Vector2(MathF.Abs(beyond.x) < Rounding ? 0 : beyond.x, MathF.Abs(beyond.y) < Rounding || !_roomManager.SlidesVertically ? 0 : beyond.y);
    }

    private void Stop(Vector2 beyond)
    {
        if (beyond.x != 0) _velocity.x = 0;
        if (beyond.y != 0) _velocity.y = 0;
    }

    /// <summary>Changes the velocity by so much a second at most.</summary>
    private void Approach(Vector2 wanted, float rate)
    {
        var most = rate * Stage.Current.Clock.Delta;
        _velocity.x += Math.Clamp(wanted.x - _velocity.x, -most, most);
        _velocity.y += Math.Clamp(wanted.y - _velocity.y, -most, most);
    }
}
