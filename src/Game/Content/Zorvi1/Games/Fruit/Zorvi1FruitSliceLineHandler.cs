namespace Framework.Custom;

/// <summary>Has a stroke follow each finger through the fruit game, and cut while it moves. So a hand that rests stops nobody.</summary>
[NotSaved]
public class Zorvi1FruitSliceLineHandler : Behaviour
{
    private const float SecondsToLinger = 0.1f;

    /// <summary>With a circle collider and a <see cref="Zorvi1FruitSliceLineCollision"/>; its name contains "line".</summary>
    public GameObject cut = null!;

    /// <summary>The way of a thirtieth of a second, times that thirtieth: 0.001 is 0.9 units a second.</summary>
    public float minCuttingVelocity = 0.001f;

    public Zorvi1FruitSliceFruitsController controller = null!;

    private readonly List<Stroke> _strokes = [];
    private readonly List<CastHit> _passed = [];
    private readonly List<Collider2D> _pressed = [];
    private Camera camera = null!;

    protected override void WhenStarted()
    {
        camera = Camera.Main!;
        controller.Stopping += StopAll;
    }

    protected override void WhenFrame()
    {
        if (!controller.playing) return;

        var touches = Stage.Current.Input.Touches;
        for (var i = 0; i < touches.Count; i++) Follow(touches[i]);
    }

    private void Follow(in Touch touch)
    {
        Vector2 place = camera.ScreenToWorld(touch.Position);
        var stroke = FindStroke(touch.Id);
        if (touch.Phase == TouchPhase.Began) Press(place);

        // A finger that was down before the game began joins in as soon as it moves.
        if (stroke is null && touch.Phase is (TouchPhase.Began or TouchPhase.Moved)) stroke = StartCutting(touch.Id, place);
        if (stroke is null) return;

        UpdateCut(stroke, place);
        if (touch.IsOver) StopCutting(stroke);
    }

    private void Press(Vector2 place)
    {
        _pressed.Clear();
        Stage.Current.Physics.OverlapPoint(place, QueryFilter.Plain, _pressed);
        foreach (var thing in _pressed) thing.Get<Zorvi1FruitSliceFruit>()?.Press();
    }

    private Stroke? FindStroke(int finger)
    {
        foreach (var stroke in _strokes)
        {
            if (stroke.Finger == finger) return stroke;
        }

        return null;
    }

    private Stroke StartCutting(int finger, Vector2 place)
    {
        var cutGo = Copy(cut, place, Quaternion.Identity, controller.Transform);
        var stroke = new Stroke(finger, cutGo.Get<Zorvi1FruitSliceLineCollision>()!, cutGo.Get<CircleCollider2D>()!) { PreviousPosition = place };
        stroke.Collider.Enabled = false;
        _strokes.Add(stroke);
        return stroke;
    }

    private void UpdateCut(Stroke stroke, Vector2 place)
    {
        var from = stroke.PreviousPosition;
        stroke.Line.Transform.Position = stroke.PreviousPosition = place;
        var way = place - from;
        stroke.Collider.Enabled = way.Length > minCuttingVelocity * Clock.ReferenceRate * Time.ReferenceFrames;

        // Before this frame's cuts: the first move of a swipe counts as a turn.
        if (stroke.Turns(way)) stroke.Line.CalculateScore();
        if (!stroke.Collider.Enabled) return;

        // All the way, or a quick swipe would jump over the fruit.
        _passed.Clear();
        Stage.Current.Physics.CastCircle(from, stroke.Collider.Radius, way / way.Length, way.Length, QueryFilter.Plain, _passed);
        foreach (var hit in _passed) stroke.Line.Meet(hit.GameObject);
    }

    private void StopCutting(Stroke stroke)
    {
        _strokes.Remove(stroke);
        stroke.Collider.Enabled = false;
        stroke.Line.CalculateScore();
        Destroy(stroke.Line.GameObject, SecondsToLinger);
    }

    private void StopAll()
    {
        while (_strokes is [.., var last]) StopCutting(last);
    }

    private sealed class Stroke(int finger, Zorvi1FruitSliceLineCollision line, CircleCollider2D collider)
    {
        private float _oldDirection;
        private float _restedFrames;

        public int Finger => finger;

        public Zorvi1FruitSliceLineCollision Line => line;

        public CircleCollider2D Collider => collider;

        public Vector2 PreviousPosition { get; set; }

        /// <summary>It goes back, goes on after a rest, or does not move sideways.</summary>
        public bool Turns(Vector2 way)
        {
            if (way == Vector2.Zero)
            {
                // On a fast screen not every frame brings news of the finger; that is no rest yet.
                _restedFrames += Time.ReferenceFrames;
                if (_restedFrames >= 1) _oldDirection = 0;
                return false;
            }

            var turns = _oldDirection * way.x <= 0;
            (_oldDirection, _restedFrames) = (way.x, 0);
            return turns;
        }
    }
}
