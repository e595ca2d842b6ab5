/*
 * A GUID stored in a template leads to the living object that carries it. The tests follow it
 * through ObjectIdentity.Find and CrossSceneReference while scenes load and unload and copies come
 * and go.
 */
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class ObjectIdentityTests : IDisposable
{
    private readonly Stage _stage = new() { WaitsForLoads = true };

    public ObjectIdentityTests()
    {
        _stage.AddShaders();
        _stage.Resources.AddTemplate("templates/key", WorldNode.Parse(
            """{ "components": { "ObjectIdentity": { "serializedGuid": "0123456789abcdef0123456789abcdef" } } }""", "key.json"));
        _stage.Resources.AddScene("scenes/attic", WorldNode.Parse("""[ { "from": "key", "active": false } ]""", "attic.json"));
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_reference_finds_its_object_while_its_scene_is_loaded()
    {
        // The bytes are taken in the order they are written; Guid.Parse would order the first
        // three groups differently and give another identifier.
        var reference = new CrossSceneReference { Id = new Guid(Convert.FromHexString("0123456789abcdef0123456789abcdef")) };
        Assert.NotNull(_stage.Resources.Get<GameObject>("key"));
        // The template carries the identifier too, but fetching it does not make it a target.
        Assert.Null(reference.Target);

        var load = _stage.Scenes.LoadLater("attic");
        _stage.RunFrame(0.1f);
        var key = load.Scene!.Roots[0].GameObject;
        // The scene sets the object inactive, and it is found all the same.
        Assert.Same(key, reference.Target);

        _stage.Scenes.Unload(load.Scene);
        Assert.Null(reference.Target);
    }

    [Fact]
    public void The_latest_of_two_with_the_same_identifier_wins_and_only_its_own_end_clears_it()
    {
        var template = _stage.Resources.Get<GameObject>("key")!;
        var first = Object.Copy(template);
        Complaints.Expect("has the same identifier");
        var second = Object.Copy(template);
        var id = first.Get<ObjectIdentity>()!.Id;

        Assert.Same(second, ObjectIdentity.Find(id));
        // The first no longer holds the entry, so its end must leave the second one's alone.
        Object.DestroyNow(first);
        Assert.Same(second, ObjectIdentity.Find(id));
        Object.DestroyNow(second);
        Assert.Null(ObjectIdentity.Find(id));
    }
}
