using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Managers;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Something solid to pull, throw and pile up: crates, balls, a sign on its hinge, the end of a rope. A finger draws it by
/// the very point it has caught, as with a rubber band, and several fingers may pull at once.
/// </summary>
[SavedLast, Needs(typeof(SortingGroup)), Needs(typeof(Rigidbody2D)), Needs(typeof(FlatLightReceiver))]
public class Plaything : Behaviour, IInput, IBlocker
{
    /// <summary>So far a finger may slip before it pulls.</summary>
    private const float Slip = 0.1f;

    /// <summary>Slower bumps are silent, faster ones all sound at full volume.</summary>
    private const float SoftestBump = 1.2f;

    private const float HardestBump = 9;

    /// <summary>Seconds between two bumps that are heard.</summary>
    private const float BumpPause = 0.12f;

    /// <summary>So near to the edge of the view a finger moves it, by so much a second.</summary>
    private const float ViewEdge = 0.7f;

    private const float ViewSpeed = 5;

    private readonly Dictionary<int, Pull> _pulls = [];
    private float _lastBump;

    /// <summary>What fingers touch: a trigger of the same shape as the solid collider.</summary>
    public Collider2D? TouchArea;

    /// <summary>What it says when a finger comes.</summary>
    public AudioClip? Voice;

    public AudioClip? BumpSound;

    /// <summary>How fast it jumps when it is touched, and how much it turns.</summary>
    public float Hop = 2;

    public float Spin = 40;

    /// <summary>How fast it moves away from the finger to the side.</summary>
    public float Push;

    private Rigidbody2D Body => Get<Rigidbody2D>()!;

    public void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        _pulls[pointerID] = new Pull(worldPosition);
        this.Say(Voice);
        Body.WakeUp();

        // Away from the finger, as if it had been nudged there.
        var side = worldPosition.x < Transform.Position.x ? 1 : -1;
        Body.Velocity = new Vector2(Body.Velocity.x + side * Push, MathF.Max(Body.Velocity.y, Hop));
        Body.AngularVelocity -= side * Spin;
    }

    public void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (!_pulls.TryGetValue(pointerID, out var pull)) return;

        if (pull.Band is null && (worldPosition - pull.Start).Length > Slip) _pulls[pointerID] = pull = pull with { Band = Tie(pull.Start) };
        if (pull.Band.OrNull() is not { } band) return;

        band.Target = worldPosition;
        TakeViewAlong(worldPosition);
    }

    public void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded)
    {
        if (_pulls.Remove(pointerID, out var pull) && pull.Band.OrNull() is { } band) Destroy(band);
    }

    public bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) => true;

    public SortingGroup GetSortingGroup() => Get<SortingGroup>()!;

    public Collider2D? GetCollider() => TouchArea;

    public bool CanBlock(IBlocker toBlock) => true;

    public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers) => true;

    public bool IsValidBlocker() => Enabled;

    protected override void WhenDesigned() => TouchArea = GetAll<Collider2D>().Find(static collider => collider.IsTrigger);

    protected override void WhenCreated()
    {
        // The finger that held it when the game was saved is long gone.
        foreach (var band in GetAll<TargetJoint2D>()) Destroy(band);
    }

    protected override void WhenContactBegan(Contact contact)
    {
        var speed = contact.Velocity.Length;
        if (BumpSound.IsGone() || speed < SoftestBump || Time.Now - _lastBump < BumpPause) return;

        _lastBump = Time.Now;
        this.Say(BumpSound, Math.Clamp(speed / HardestBump, 0.15f, 1));
    }

    private static void TakeViewAlong(Vector2 finger)
    {
        var view = ComponentExtensions.CalculateMainCameraBounds();
        var side = finger.x > view.Max.x - ViewEdge ? 1 : finger.x < view.x + ViewEdge ? -1 : 0;
        if (side == 0) return;

        ManagerRunner.FindManager<RoomManager>()?.MoveCamera(view.Center.x + side * ViewSpeed * Time.Delta);
    }

    private TargetJoint2D Tie(Vector2 point)
    {
        var band = GameObject.Add<TargetJoint2D>();
        band.AutoTarget = false;
        band.Anchor = Transform.WorldToLocal(point);
        band.Target = point;
        band.MaxForce = 400 * Body.Mass;
        band.DampingRatio = 0.9f;
        return band;
    }

    /// <summary>Where a finger has caught it, and the band between them once it pulls.</summary>
    private readonly record struct Pull(Vector2 Start, TargetJoint2D? Band = null);
}
