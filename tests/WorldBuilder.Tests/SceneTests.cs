/*
 * Builds templates, data and a scene from text and follows them into a running stage, or checks
 * what is built again and which mistakes are told. The constructor writes the common files and
 * builds the pictures once; a test then replaces some texts and calls BuildTexts, and builds the
 * pictures again if it has changed them. Names tie the layers together: a scene starts from a
 * template, which names pictures and data.
 */
using FastSerializer;
using Platform;
using WorldBuilder.Scenes;
using Object = Platform.Object;

namespace WorldBuilder.Tests;

/// <summary>Templates, data and scenes on their way from the designer's file into the game.</summary>
public sealed class SceneTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public SceneTests()
    {
        // The parts become the pictures box-plate and box-lid, which the template below takes for
        // its children; they have to be built before the texts refer to them.
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg", "parts": true } }""");
        _world.Write("things/data.json", """{ "rubber": { "PhysicsMaterial2D": { "Bounciness": 0.8 } } }""");
        _world.Write("things/boxes.templates.json", """
            {
              "box": {
                "components": { "BoxCollider2D": { "Material": "rubber" } },
                "children": [ { "picture": "box-plate" }, { "picture": "box-lid" } ]
              }
            }
            """);
        // The children are given no name and are called after their pictures, so "box-lid" finds
        // the lid.
        _world.Write("games/home/attic.scene.json", """[ { "from": "box", "at": [1, 2], "change": { "box-lid": { "turn": 45 } } } ]""");
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["attic"] }""");
        _world.BuildPictures();
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void HandedValuesAndWhatTheyNameReachTheGame()
    {
        // Starts from "rubber", keeps its Bounciness of 0.8 and adds a Friction of 0.9; both must
        // reach the game.
        _world.Write("things/more.data.json", """{ "rough": { "PhysicsMaterial2D": { "from": "rubber", "Friction": 0.9 } } }""");
        // "takes" lists what may be handed in, with the values used otherwise. A name in braces is
        // filled in inside a longer text, even in the name of a component, and where it is the
        // whole text it can stand for a list.
        _world.Write("things/crates.templates.json", """
            {
              "crate": {
                "takes": { "part": "plate", "shape": "Box", "holds": [] },
                "picture": "box-{part}", "components": { "{shape}Collider2D": { "Material": "rough" } }, "children": "{holds}"
              }
            }
            """);
        _world.Write("games/home/attic.scene.json", """[ { "from": "crate", "with": { "part": "lid", "shape": "Circle", "holds": ["box"] } } ]""");
        _world.BuildTexts();

        using var stage = new Stage { WaitsForLoads = true };
        stage.Resources.Open(_world.Output);
        stage.Scenes.StartGame("home");
        stage.RunFrame(0.1f);

        var crate = stage.Scenes.Active.Roots[0].GameObject;
        var material = crate.Get<CircleCollider2D>()!.Material!;
        // "part" as "lid" gives the picture box-lid, "shape" as "Circle" the CircleCollider2D, and
        // "holds" a child made from the template "box".
        Assert.Equal(("box-lid", "box"), (crate.Get<SpriteRenderer>()!.Sprite!.Name, crate.Transform.GetChild(0).Name));
        Assert.Equal((0.8f, 0.9f), (material.Bounciness, material.Friction));
    }

    [Fact]
    public void WhatWasBuiltIsWhatTheGameLoads()
    {
        _world.BuildTexts();

        using var stage = new Stage { WaitsForLoads = true };
        stage.Resources.Open(_world.Output);
        stage.Scenes.StartGame("home");
        stage.RunFrame(0.1f);

        var box = stage.Scenes.Active.Roots.Single();
        Assert.Equal(new Vector3(1, 2, 0), box.Position);
        Assert.Equal(0.8f, box.GameObject.Get<BoxCollider2D>()!.Material!.Bounciness);
        Assert.Equal(45, box.Find("box-lid")!.EulerAngles.z, 3);
        // It has to be the very sprite the resources hold, not an equal copy.
        Assert.Same(stage.Resources.Get<Sprite>("box-lid"), box.Find("box-lid")!.GameObject.Get<SpriteRenderer>()!.Sprite);
    }

    [Fact]
    public void EachSceneListsAllAssetsThatItsObjectsCanReferTo()
    {
        // The scene's object mentions nothing but the template "box" as its item, so the sprites,
        // the material and the collider must be found by following that template.
        _world.Write("things/makers.templates.json", """{ "box-maker": { "components": { "SimpleSpawner": { "item": "box" } } } }""");
        _world.Write("games/home/attic.scene.json", """[ { "from": "box-maker" } ]""");
        _world.BuildTexts();

        using var stage = new Stage { WaitsForLoads = true };
        stage.Resources.Open(_world.Output);
        var entries = stage.Resources.Get<ResourcesContainer>("containers/attic")!.Entries;

        Assert.Equal(NameHash.Of32("pictures/box-lid"), HashOf(stage.Resources.Get<Sprite>("box-lid")!));
        Assert.Equal(NameHash.Of32("pictures/box-lid.png"), HashOf(stage.Resources.Get<Texture2D>("box-lid")!));
        Assert.Equal(NameHash.Of32("data/rubber"), HashOf(stage.Resources.Get<PhysicsMaterial2D>("rubber")!));
        // A component is known by its template's path, a colon and its full type name; a texture
        // keeps its file ending, which tells it from its sprite.
        Assert.Equal(NameHash.Of32("templates/box:Platform.BoxCollider2D"), HashOf(stage.Resources.Get<BoxCollider2D>("templates/box")!));
        // The maker is what the object was made from, and nothing refers to it.
        Assert.DoesNotContain(entries, static entry => entry.Hash == NameHash.Of32("templates/box-maker"));
        Assert.Equal(entries.Length, entries.DistinctBy(static entry => entry.Asset).Count());

        RuntimeShaderUtilities.Setup();
        var shader = RuntimeShaderUtilities.GetData(Shader.Default)!;
        Assert.Equal(Shader.Default.Properties.Select(static property => (property.Id, (byte)property.Kind)), shader.Propertys.Zip(shader.PropertysTypes));

        // Single fails if the asset is missing or listed twice; the comparison is by reference.
        int HashOf(Object asset) => entries.Single(entry => ReferenceEquals(entry.Asset, asset)).Hash;
    }

    [Fact]
    public void OnlyWhatHasChangedIsBuiltAgain()
    {
        // The pairs are made and kept: five at first, then none anew.
        Assert.Equal((5, 0), Built());
        Assert.Equal((0, 5), Built());

        _world.Write("games/home/attic.scene.json", """[ { "from": "box" } ]""");
        Assert.Equal((1, 4), Built());

        // Whatever starts from a template may no longer fit it.
        _world.Write("things/boxes.templates.json", """{ "box": {} }""");
        Assert.Equal((5, 0), Built());

        (int, int) Built() => _world.BuildTexts() is var cache ? (cache.Made, cache.Kept) : default;
    }

    /// <summary>A change is tried, found wrong and taken back.</summary>
    [Fact]
    public void NothingIsLeftOfABuildWithMistakes()
    {
        _world.BuildTexts();
        var (attic, built) = (Path.Combine(_world.Folder, "games/home/attic.scene.json"), Path.Combine(_world.Output, "scenes/attic.json"));
        var (text, before) = (File.ReadAllText(attic), File.ReadAllText(built));
        _world.Write("games/home/attic.scene.json", """[ { "from": "box", "at": [9, 9] } ]""");
        _world.Write("things/more.templates.json", """{ "crate": { "from": "bocks" } }""");
        Assert.Throws<WorldErrors>(_world.BuildTexts);
        // The scene was right and has been written although the build failed elsewhere. The cache
        // must not take that file for the old one once the old text is back, or the last
        // comparison would fail.
        Assert.NotEqual(before, File.ReadAllText(built));

        _world.Write("games/home/attic.scene.json", text);
        _world.Delete("things/more.templates.json");
        _world.BuildTexts();
        Assert.Equal(before, File.ReadAllText(built));
    }

    [Fact]
    public void AllMistakesAreToldWithTheirPlaces()
    {
        _world.BuildTexts();
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg", "part": "plate" } }""");
        _world.Write("games/home/attic.scene.json", """
            [
              { "name": "Ball", "components": { "CircleColider2D": {} } },
              { "name": "Box", "components": { "BoxCollider2D": { "Material": "ruber" } } }
            ]
            """);
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["atic"] }""");
        // Without "parts" the box is one picture of its plate, so box-plate and box-lid vanish and
        // the unchanged template becomes wrong. The texts notice this once the pictures are built
        // again.
        _world.BuildPictures();

        var error = Assert.Throws<WorldErrors>(_world.BuildTexts);

        // Sorted by file and then by line; two mistakes in one line stay in the order they are
        // written.
        Assert.Equal(
        [
            "games/home/attic.scene.json:2: there is no component \"CircleColider2D\". Did you mean \"CircleCollider2D\"?",
            "games/home/attic.scene.json:3: there is no PhysicsMaterial2D \"ruber\". Did you mean \"rubber\"?",
            "games/home/game.json:1: there is no scene \"atic\". Did you mean \"attic\"?",
            "things/boxes.templates.json:4: there is no Sprite \"box-plate\".",
            "things/boxes.templates.json:4: there is no Sprite \"box-lid\".",
        ], error.Message.Split(Environment.NewLine));
    }

    [Fact]
    public void ATemplateTellsAllItsMistakesAtOnce()
    {
        // Each mistake has a line of its own, so the line number is enough to recognise it: 3 is
        // the unknown picture, 28 the change to a child that does not exist.
        _world.Write("things/odd.templates.json", """
            {
              "odd": {
                "picture": "box-bottom",
                "colour": "red",
                "at": [1],
                "layer": "L_FLOR",
                "components": {
                  "BoxCollider2D": {
                    "Siz": [1, 1],
                    "Offset": "left",
                    "Material": "ruber" },
                  "SimpleSpawner": {
                    "item": "bax",
                    "spawnChance": true },
                  "Clickable": {
                    "pointerTap": [
                      "./Lid: SetActive(false)",
                      ".: Jmp()" ] } },
                "children": [
                  { "from": "bix" },
                  { "from": "box",
                    "with": { "size": 2 } },
                  { "name": "Hand",
                    "sise": 2,
                    "components": {
                      "Zoen": {} } } ],
                "change": {
                  "Handle": { "turn": 2 } }
              }
            }
            """);
        var error = Assert.Throws<WorldErrors>(_world.BuildTexts);
        // A mistake begins with path, colon, line, colon, so the second piece is the line.
        var lines = error.Message.Split(Environment.NewLine).Select(static line => int.Parse(line.Split(':')[1]));
        Assert.Equal([3, 4, 5, 6, 9, 10, 11, 13, 14, 17, 18, 20, 22, 24, 26, 28], lines);
    }
}
