/*
 * Checks that references to assets shipped with the game survive saves, even by a sister game that
 * lacks those assets. SavedThings calls Enter on every load, after making the new stage and
 * database; Enter locks the shared identifier file and, unless _isSister is set, registers the
 * assets. A test therefore chooses the kind of game by setting _isSister before Load. Resources
 * are fetched anew after a load, since each stage has its own.
 */
using Desktop;
using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>Assets that no room lists, as this game and a sister without them find them in a save.</summary>
public sealed class ShippedAssetTests : IDisposable
{
    /// <summary>
    /// Two colliders of one kind, of which the second alone has a radius of 2, so a test can tell
    /// which one a reference found.
    /// </summary>
    private const string Star = """{ "components": { "CircleCollider2D": {}, "CircleCollider2D#2": { "Radius": 2 }, "Wired": { "note": "star" } } }""";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-shipped").FullName;
    private readonly SavedThings _things = new();
    private RuntimeAssetDatabase? _open;
    private bool _isSister;

    /// <summary>
    /// Load calls the hook, but the first stage exists before any load, so it is also run once
    /// here.
    /// </summary>
    public ShippedAssetTests() => (_things.WhenEntered = Enter)();

    public static TheoryData<string> Names => ["templates/star", "templates/star:Game.Tests.Serializer.Wired", "data/dance", "texts/song"];

    public void Dispose()
    {
        // The file is released before its folder is deleted.
        _open?.UnlockDatabaseFile();
        _things.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void ItIsFoundAgainAlsoAfterASisterHasSaved(string name)
    {
        var wand = SavedThings.Make("wand");
        wand.any = Stage.Current.Resources.Get<Object>(name);
        byte[] file = _things.Save(wand.GameObject);

        // The reference has to pass through two sister saves in a row and then be found again.
        // Each round saves a copy of the loaded wand, so copying must keep the unresolved
        // reference as well.
        foreach (bool isSister in (bool[])[false, true, true, false])
        {
            _isSister = isSister;
            wand = _things.Load(file)[0]!.Get<Wired>()!;
            if (isSister) Assert.True(wand.any == null);
            else Assert.Same(Stage.Current.Resources.Get<Object>(name), wand.any);
            file = _things.Save(Object.Copy(wand.GameObject));
        }
    }

    [Fact]
    public void ThePictureOfAMaterialIsFoundAgain()
    {
        // Added behind Enter, and handlers run in the order they were added, so the database is
        // locked before the folder is opened. Calling the pair at once prepares the present stage
        // too, which runs Enter a second time.
        _things.WhenEntered += static () =>
        {
            Stage.Current.Resources.Open(WorldFolder.Find());
            RuntimeShaderUtilities.Setup();
        };
        _things.WhenEntered();
        var thing = new GameObject("kite");
        thing.Add<SpriteRenderer>().Material = new Material(Shader.Default) { MainTexture = Stage.Current.Resources.Get<Texture2D>("kite") };

        GameObject loaded = _things.Load(_things.Save(thing))[0]!;
        Assert.Same(Stage.Current.Resources.Get<Texture2D>("kite"), loaded.Get<SpriteRenderer>()!.Material!.MainTexture);
    }

    [Fact]
    public void AReferenceThatCannotBeKeptIsLogged()
    {
        var wand = SavedThings.Make("wand");
        // The second collider is meant, and the radius of 2 shows that the load did not settle for
        // the first.
        wand.any = Stage.Current.Resources.Get<GameObject>("star")!.GetAll<CircleCollider2D>()[1];
        byte[] file = _things.Save(wand.GameObject);
        Assert.Equal(2, Assert.IsType<CircleCollider2D>(_things.Load(file)[0]!.Get<Wired>()!.any).Radius);

        // Set before Load, as Enter reads it there; the same file is then read by a game without
        // the star.
        _isSister = true;
        Complaints.Expect("is dropped: there is no such part");
        Assert.Null(_things.Load(file)[0]!.Get<Wired>()!.any);
    }

    /// <summary>The order of a template's parts tells its next copy which collider is the first, and saves which part is meant.</summary>
    [Fact]
    public void ATemplateStaysAsItIsWhenARoomThatRefersToItIsLoaded()
    {
        var wand = SavedThings.Make("wand");
        wand.any = Star().Get<CircleCollider2D>();
        var other = SavedThings.Make("other", wand.Transform);
        other.any = Star().GetAll<CircleCollider2D>()[1];

        wand = _things.Load(_things.Save(wand.GameObject))[0]!.Get<Wired>()!;
        // Loading the references must neither add parts to the template nor reorder them.
        Assert.Equal([typeof(Transform), typeof(CircleCollider2D), typeof(CircleCollider2D), typeof(Wired)], Star().Components.Select(static part => part.GetType()));
        Assert.Equal(2, Star().GetAll<CircleCollider2D>()[1].Radius);

        // A second save and load shows that the first left both references pointing at the right
        // parts.
        wand = _things.Load(_things.Save(wand.GameObject))[0]!.Get<Wired>()!;
        Assert.Same(Star().Get<CircleCollider2D>(), wand.any);
        Assert.Same(Star().GetAll<CircleCollider2D>()[1], wand.Transform.GetChild(0).GameObject.Get<Wired>()!.any);

        // Looks the template up at each call, so after a load it is the one of the new stage.
        static GameObject Star() => Stage.Current.Resources.Get<GameObject>("star")!;
    }

    private void Enter()
    {
        // Load has already replaced _things.Database, so the old one is kept in _open and unlocked
        // first: both use the same file.
        _open?.UnlockDatabaseFile();
        (_open = _things.Database).LockDatabaseFile(Path.Combine(_folder, "IdentifierManager.bin"));
        // A sister has the identifier file but none of the assets.
        if (_isSister) return;

        Stage.Current.Resources.AddTemplate("templates/star", WorldNode.Parse(Star, "star"));
        Stage.Current.Resources.AddData("data/dance", typeof(AnimatorController), WorldNode.Parse("{}", "dance"));
        Stage.Current.Resources.AddText("texts/song", WorldNode.Parse("{}", "song"));
    }
}
