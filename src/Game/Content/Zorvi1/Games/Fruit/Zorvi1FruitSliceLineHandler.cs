namespace Framework.Custom;

/// <summary>Has a stroke follow the first finger through the fruit game, and cut while it moves.</summary>
[NotSaved]
public class Zorvi1FruitSliceLineHandler : Behaviour
{
    private const float SecondsToLinger = 0.1f;

    /// <summary>With a circle collider and a <see cref="Zorvi1FruitSliceLineCollision"/>; its name contains "line".</summary>
    public GameObject cut = null!;

    /// <summary>The way of a thirtieth of a second, times that thirtieth: 0.001 is 0.9 units a second.</summary>
    public float minCuttingVelocity = 0.001f;

    public Zorvi1FruitSliceFruitsController controller = null!;

    private readonly List<CastHit> _passed = [];
    private Camera camera = null!;
    private Zorvi1FruitSliceLineCollision? _stroke;
    private CircleCollider2D coll = null!;
    private Vector2 previousPosition;
    private float oldDirection;
    private float _restedFrames;

    private Vector2 Pointer => camera.ScreenToWorld(Stage.Current.Input.PointerPosition);

    protected override void WhenStarted()
    {
        camera = Camera.Main!;
        controller.Stopping += StopCutting;
    }

    protected override void WhenFrame()
    {
        if (!controller.playing) return;

        var input = Stage.Current.Input;
        if (input.PointerWentDown) StartCutting();
        if (_stroke is not null) UpdateCut(_stroke);
        if (input.PointerWentUp) StopCutting();
    }

    private void StartCutting()
    {
        previousPosition = Pointer;
        oldDirection = 0;
        var cutGo = Copy(cut, previousPosition, Quaternion.Identity, controller.Transform);
        _stroke = cutGo.Get<Zorvi1FruitSliceLineCollision>();
        coll = cutGo.Get<CircleCollider2D>()!;
        coll.Enabled = false;
    }

    private void UpdateCut(Zorvi1FruitSliceLineCollision stroke)
    {
        var from = previousPosition;
        stroke.Transform.Position = previousPosition = Pointer;
        var way = previousPosition - from;
        coll.Enabled = way.Length > minCuttingVelocity * Clock.ReferenceRate * Time.ReferenceFrames;

        // Before this frame's cuts: the first move of a swipe counts as a turn.
        if (Turns(way)) stroke.CalculateScore();
        if (!coll.Enabled) return;

        // All the way, or a quick swipe would jump over the fruit.
        _passed.Clear();
        Stage.Current.Physics.CastCircle(from, coll.Radius, way / way.Length, way.Length, QueryFilter.Plain, _passed);
        foreach (var hit in _passed) stroke.Meet(hit.GameObject);
    }

    /// <summary>It goes back, goes on after a rest, or does not move sideways.</summary>
    private bool Turns(Vector2 way)
    {
        if (way == Vector2.Zero)
        {
            // On a fast screen not every frame brings news of the finger; that is no rest yet.
            _restedFrames += Time.ReferenceFrames;
            if (_restedFrames >= 1) oldDirection = 0;
            return false;
        }

        var turns = oldDirection * way.x <= 0;
        (oldDirection, _restedFrames) = (way.x, 0);
        return turns;
    }

    private void StopCutting()
    {
        if (_stroke is not { } stroke) return;

        _stroke = null;
        coll.Enabled = false;
        stroke.CalculateScore();
        Destroy(stroke.GameObject, SecondsToLinger);
    }
}
