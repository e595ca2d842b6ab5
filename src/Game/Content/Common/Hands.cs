namespace Content.Common;

/// <summary>
/// The player's fingers in the room. A short touch taps a thing, a longer one carries it about; where there is nothing to
/// carry, it slides the view along.
/// </summary>
[SavedLast]
public class Hands : Behaviour
{
    /// <summary>A finger is wider than the point that the screen reports.</summary>
    private const float FingerWidth = 0.12f;

    /// <summary>So far a finger may slip and still tap.</summary>
    private const float TapSlip = 0.15f;

    private readonly Dictionary<int, Grip> _grips = [];

    public float LeftEdge;

    public float RightEdge;

    protected override void WhenFrame()
    {
        if (Camera.Main is not { } camera) return;

        foreach (var touch in Stage.Current.Input.Touches)
        {
            Vector2 point = camera.ScreenToWorld(touch.Position);
            if (touch.Phase == TouchPhase.Began && !Stage.Current.Ui.IsPointerOver(touch.Id)) _grips[touch.Id] = new Grip(Find(point), point);
            if (!_grips.TryGetValue(touch.Id, out var grip)) continue;

            grip.Follow(point);
            if (grip.IsSliding) Slide(camera, grip.Start.x - point.x);

            if (!touch.IsOver) continue;

            grip.End(wasLost: touch.Phase == TouchPhase.Cancelled);
            _grips.Remove(touch.Id);
        }
    }

    private void Slide(Camera camera, float way)
    {
        var half = camera.OrthographicSize * camera.Aspect;
        var place = camera.Transform.Position;
        var (left, right) = (LeftEdge + half, RightEdge - half);
        place.x = left < right ? Math.Clamp(place.x + way, left, right) : (LeftEdge + RightEdge) / 2;
        camera.Transform.Position = place;
    }

    /// <summary>The foremost thing under the finger.</summary>
    private Touchable? Find(Vector2 point)
    {
        Touchable? best = null;
        foreach (var thing in GameObject.Scene.GetAll<Touchable>())
        {
            var area = thing.Area;
            var isNear = point.x > area.x - FingerWidth && point.x < area.Max.x + FingerWidth && point.y > area.y - FingerWidth && point.y < area.Max.y + FingerWidth;
            if (isNear && (best is null || Framework.Utility.SortingGroupExtensions.IsInFront(thing.Group, best.Group))) best = thing;
        }

        return best;
    }

    /// <summary>What one finger is doing.</summary>
    private sealed class Grip(Touchable? thing, Vector2 start)
    {
        private readonly Vector2 _hold = thing is null ? default : (Vector2)thing.Transform.Position - start;
        private bool _hasMoved;

        public Vector2 Start => start;

        public bool IsSliding => _hasMoved && thing.OrNull() is not Toy;

        public void Follow(Vector2 point)
        {
            var toy = thing.OrNull() as Toy;
            if (!_hasMoved && (point - start).Length > TapSlip)
            {
                _hasMoved = true;
                toy?.Lift();
            }

            if (_hasMoved) toy?.CarryTowards(point + _hold);
        }

        public void End(bool wasLost)
        {
            if (thing.IsGone()) return;

            if (!_hasMoved && !wasLost) thing.Tap();
            else if (_hasMoved && thing is Toy toy) toy.Drop();
        }
    }
}
