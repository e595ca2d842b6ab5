/*
 * Sets up a stage for the physics tests, with helpers that build on one another: Crate uses Box,
 * and Box and Floor use Thing. Tests make the room first, place their things, then call Run to let
 * time pass. Listener is put on an object to record in order what it is told, so that a test can
 * compare whole sequences.
 */
namespace Platform.Tests.Physics;

/// <summary>A stage with short ways to put bodies and colliders on it.</summary>
public sealed class PhysicsRoom : IDisposable
{
    public Stage Stage { get; } = new();

    public PhysicsWorld World => Stage.Physics;

    public void Dispose() => Stage.Dispose();

    public void Run(float seconds)
    {
        // Taking off half a frame rounds to the nearest count, so float error adds no frame: 0.1 /
        // 0.02 is about 5, and i < 4.5 gives five.
        for (var i = 0; i < seconds / 0.02f - 0.5f; i++) Stage.RunFrame(0.02f);
    }

    public GameObject Thing(string name, float x = 0, float y = 0)
    {
        var thing = new GameObject(name);
        thing.Transform.Position = new Vector3(x, y);
        return thing;
    }

    public EdgeCollider2D Floor(float y = 0)
    {
        var floor = Thing("floor", 0, y).Add<EdgeCollider2D>();
        // A line without thickness, so whatever gets beyond 20 units to either side falls past it.
        floor.Points = [new(-20, 0), new(20, 0)];
        return floor;
    }

    public BoxCollider2D Box(string name, float x, float y, float width = 1, float height = 1, bool isTrigger = false)
    {
        var box = Thing(name, x, y).Add<BoxCollider2D>();
        box.Size = new Vector2(width, height);
        box.IsTrigger = isTrigger;
        return box;
    }

    public Rigidbody2D Crate(float x, float y, float size = 1, BodyType type = BodyType.Dynamic)
    {
        var body = Box("crate", x, y, size, size).GameObject.Add<Rigidbody2D>();
        body.Type = type;
        return body;
    }

    public List<Collider2D> At(float x, float y)
    {
        var found = new List<Collider2D>();
        World.OverlapPoint(new Vector2(x, y), QueryFilter.Plain, found);
        return found;
    }
}

/// <summary>Writes down what it hears of contacts and triggers.</summary>
public sealed class Listener : Behaviour
{
    public List<string> Heard { get; } = [];

    protected override void WhenContactBegan(Contact contact) => Heard.Add("+" + contact.GameObject?.Name);

    protected override void WhenContactEnded(Contact contact) => Heard.Add("-" + contact.GameObject?.Name);

    protected override void WhenTriggerEntered(Collider2D other) => Heard.Add("in " + other.Name);

    /// <summary>
    /// The other may already be destroyed, and then only "out " is written.
    /// </summary>
    protected override void WhenTriggerLeft(Collider2D other) => Heard.Add("out " + (other == null ? "" : other.Name));
}
