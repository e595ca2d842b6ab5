/*
 * Throws random events at a crowd of things for 1500 frames and checks that the survivors still
 * have finite places. Each round clears out the destroyed, tops up the crowd through Make, lets
 * Disturb do one of eighteen things to a random pair and runs a frame. Meddler calls the same
 * Disturb from inside contact and trigger callbacks, so things are also destroyed, moved or joined
 * in the middle of a step. One Random serves the test and the Meddlers, so each draw shifts what
 * comes after it.
 */
namespace Platform.Tests.Physics;

public sealed class ChaosTests : IDisposable
{
    private readonly PhysicsRoom _room = new();
    private readonly List<GameObject> _things = [];

    public void Dispose() => _room.Dispose();

    /// <summary>Everything a room may do to its things, in any order; the steps go on and no place is lost.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void No_order_of_events_breaks_the_steps(int seed)
    {
        // The two picks in a round may hit the same thing, so a joint can get its own body as
        // partner; that complaint is expected.
        Complaints.Expect("thing is joined to itself");
        var dice = new Random(seed);
        _room.Floor();
        for (var round = 0; round < 1500; round++)
        {
            // A destroyed thing equals null though its reference is still in the list. Clearing
            // first and adding after keeps between 1 and 40 things, so the draws below have
            // something to pick.
            _things.RemoveAll(thing => thing == null);
            if (_things.Count < 40) _things.Add(Make(dice));
            Disturb(_things[dice.Next(_things.Count)], _things[dice.Next(_things.Count)], dice);
            _room.Stage.RunFrame(dice.NextSingle() * 0.05f);
        }

        // The sum is not finite as soon as one of the two is NaN or infinite. The last frame may
        // have destroyed things, hence the filter.
        Assert.All(_things.Where(thing => thing != null), thing => Assert.True(float.IsFinite(thing.Transform.Position.x + thing.Transform.Position.y)));
    }

    private GameObject Make(Random dice)
    {
        var thing = _room.Thing("thing", dice.Next(-6, 6), dice.Next(0, 8));
        var collider = (Collider2D)thing.Add(dice.Next(5) switch
        {
            0 => typeof(CircleCollider2D),
            1 => typeof(CapsuleCollider2D),
            2 => typeof(PolygonCollider2D),
            3 => typeof(EdgeCollider2D),
            _ => typeof(BoxCollider2D),
        });
        collider.IsTrigger = dice.Next(4) == 0;
        collider.UsedByEffector = dice.Next(4) == 0;
        if (dice.Next(3) > 0) thing.Add<Rigidbody2D>().Detection = (CollisionDetection)dice.Next(2);
        if (dice.Next(5) == 0) thing.Add<AreaEffector2D>().ForceMagnitude = 5;
        if (dice.Next(5) == 0) thing.Add<SurfaceEffector2D>();
        // Dice must be set before the next frame, as the first touch already draws from it.
        thing.Add<Meddler>().Dice = dice;
        return thing;
    }

    private static void Disturb(GameObject thing, GameObject other, Random dice)
    {
        var body = thing.Get<Rigidbody2D>();
        var collider = thing.Get<Collider2D>();
        switch (dice.Next(18))
        {
            case 0: Object.Destroy(thing); break;
            case 1: Object.DestroyNow(thing); break;
            case 2: Object.DestroyNow(body); break;
            case 3: Object.DestroyNow(collider); break;
            case 4: thing.SetActive(!thing.IsActive); break;
            case 5: if (collider is not null) collider.Enabled = !collider.Enabled; break;
            // Without the check a thing could be hung below its own descendant, which would close
            // a loop.
            case 6: if (!other.Transform.IsChildOf(thing.Transform)) thing.Transform.SetParent(other.Transform); break;
            case 7: thing.Transform.SetParent(null); break;
            // Draws whole numbers from -2 to 2, so mirrored and zero scales come up too.
            case 8: thing.Transform.LocalScale = new Vector3(dice.Next(-2, 3), dice.Next(-2, 3), 1); break;
            case 9: if (body is not null) body.Simulated = !body.Simulated; break;
            case 10: if (body is not null) body.Type = (BodyType)dice.Next(3); break;
            case 11: body?.AddForce(new Vector2(dice.Next(-500, 500), dice.Next(0, 500))); break;
            case 12: if (collider is not null && other.Get<Collider2D>() is { } second) Stage.Current.Physics.Ignore(collider, second, dice.Next(2) == 0); break;
            case 13: thing.Add<HingeJoint2D>().ConnectedBody = other.Get<Rigidbody2D>(); break;
            case 14: thing.Add<DistanceJoint2D>().ConnectedBody = other.Get<Rigidbody2D>(); break;
            case 15: thing.Add<TargetJoint2D>(); break;
            case 16: thing.Transform.Position = new Vector3(dice.Next(-6, 6), dice.Next(0, 8)); break;
            default: thing.GetOrAdd<Rigidbody2D>().Constraints = (BodyConstraints)dice.Next(8); break;
        }
    }

    /// <summary>Does something drastic when it is touched.</summary>
    private sealed class Meddler : Behaviour
    {
        public Random Dice = null!;

        protected override void WhenContactBegan(Contact contact) => Disturb(GameObject, contact.GameObject!, Dice);

        protected override void WhenTriggerEntered(Collider2D other) => Disturb(other.GameObject, GameObject, Dice);
    }
}
