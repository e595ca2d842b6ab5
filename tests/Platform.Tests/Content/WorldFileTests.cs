/*
 * Checks the path from JSON text to a running scene: objects, templates with changes, component
 * fields, references and the messages for mistakes. The constructor registers the cup template and
 * two drinks. Most tests pass text to Load, which adds it as the scene "kitchen", starts loading
 * and runs one frame to finish it. The nested components record or look up things in their hooks,
 * so that tests can tell when those hooks ran.
 */
namespace Platform.Tests.Content;

/// <summary>What designers write becomes what they meant, or a message that helps them.</summary>
public sealed class WorldFileTests : IDisposable
{
    /// <summary>
    /// With this set, a single RunFrame is enough to finish a load, which Load relies on.
    /// </summary>
    private readonly Stage _stage = new() { WaitsForLoads = true };

    public WorldFileTests()
    {
        _stage.Resources.AddTemplate("templates/cup", WorldNode.Parse("""
            {
              "components": { "Mug": { "Colour": "#ff0000", "Lid": "./Lid/Knob" } },
              "children": [ { "name": "Lid", "at": [0, 1], "children": [ { "name": "Knob" } ] } ]
            }
            """, "cup.json"));
        // The two drinks name each other, so reading must cope with a circle of references.
        _stage.Resources.AddData("data/tea", typeof(Drink), WorldNode.Parse("""{ "Warmth": 60, "Next": "coffee" }""", "tea.json"));
        _stage.Resources.AddData("data/coffee", typeof(Drink), WorldNode.Parse("""{ "Warmth": 70, "Next": "tea" }""", "coffee.json"));
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_scene_is_built_from_objects_templates_and_changes_to_them()
    {
        // The text also has a comment and a comma after the last item; the parser has to accept
        // both.
        var scene = Load("""
            [
              // The table stands first; the cups name it all the same.
              { "name": "Table", "at": [2, 1], "turn": 90, "size": [2, 1], "layer": 3, "label": "Wood", "static": true },
              {
                "from": "cup", "name": "Blue cup", "at": [1, 0.5, -1],
                "components": { "Mug": { "Colour": "white", "Sizes": [1, 2.5], "Drink": "tea", "Kind": "Large", "Place": "/Table" } },
                "change": { "Lid/Knob": { "active": false, "at": [0, 0.2] } },
                "children": [ { "name": "Spoon", "components": { "Mug": {}, "Mug#2": { "Amount": 2 } } } ]
              },
              { "from": "cup" },
            ]
            """);

        var table = scene.Roots[0];
        Assert.Equal(("Table", 3, "Wood", true), (table.Name, table.GameObject.Layer, table.GameObject.Label, table.GameObject.IsStatic));
        // Two numbers for the size leave z at 1.
        Assert.Equal(new Vector3(2, 1, 1), table.LocalScale);
        Assert.Equal(90, table.EulerAngles.z, 3);

        var mug = scene.Roots[1].GameObject.Get<Mug>()!;
        Assert.Equal("Blue cup", mug.Name);
        Assert.Equal(new Vector3(1, 0.5f, -1), mug.Transform.LocalPosition);
        Assert.Equal(Color.White, mug.Colour);
        Assert.Equal([1, 2.5f], mug.Sizes!);
        Assert.Equal(MugKind.Large, mug.Kind);
        Assert.Same(table, mug.Place);
        // The path written in the template is resolved within the copy, so Lid is this cup's own
        // Knob. The next check shows that "change" reached the same object.
        Assert.Same(mug.Transform.Find("Lid/Knob"), mug.Lid);
        Assert.False(mug.Lid!.GameObject.IsActive);
        Assert.Equal((60, "tea"), (mug.Drink!.Warmth, mug.Drink.Name));
        // From tea to coffee and back must end at the same instance, not at a second copy of tea.
        Assert.Same(mug.Drink, mug.Drink.Next!.Next);
        // Fields that the text leaves out are not left null here: the string becomes empty and the
        // Grip exists with its Length of 0.
        Assert.Equal("", mug.Writing);
        Assert.Equal(0, mug.Handle.Length);

        // "Mug#2" adds a second component of the same kind; the order in the text is kept.
        Assert.Equal([0, 2], mug.Transform.Find("Spoon")!.GameObject.GetAll<Mug>().Select(static mug => mug.Amount));
        Assert.Equal("cup", scene.Roots[2].Name);
        // Switching off the Knob in the blue cup must not reach the template, or this later cup
        // would have it off as well.
        Assert.True(scene.Roots[2].Find("Lid/Knob")!.GameObject.IsActive);
    }

    [Fact]
    public void Hooks_run_once_all_records_are_read_and_never_for_the_template()
    {
        // The list is static and so outlives a test; lines from other tests have to go first.
        Mug.Created.Clear();
        Load("""[ { "name": "Shelf", "components": { "Mug": { "Drink": "tea" } }, "children": [ { "from": "cup" } ] } ]""");

        // The child count and the drink are already there when the hook runs, and the parent comes
        // before its child. A line more would mean that the template had run its hook too.
        Assert.Equal(["Shelf (1, tea)", "cup (1, -)"], Mug.Created);
    }

    [Fact]
    public void A_component_added_by_designers_finds_its_partners_unless_they_say_otherwise()
    {
        var scene = Load("""
            [
              { "name": "Left alone", "components": { "Finder": {}, "BoxCollider2D": {}, "BoxCollider2D#2": { "IsTrigger": true } } },
              { "name": "Told", "components": { "BoxCollider2D": { "IsTrigger": true }, "Finder": { "Touch": "./Other" } },
                "children": [ { "name": "Other", "components": { "BoxCollider2D": {} } } ] },
              { "from": "cup", "components": { "Mug": null } }
            ]
            """);

        var alone = scene.Roots[0].GameObject;
        // Finder is written before both colliders and still finds the second, the only trigger, so
        // its hook has to run after all components are added.
        Assert.Same(alone.GetAll<BoxCollider2D>()[1], alone.Get<Finder>()!.Touch);
        // Here the object's own collider is a trigger and would be found, but the Touch given in
        // the text wins.
        Assert.Equal("Other", scene.Roots[1].GameObject.Get<Finder>()!.Touch!.Name);
        // Null in place of settings removes a component that came from the template.
        Assert.Null(scene.Roots[2].GameObject.Get<Mug>());
    }

    [Fact]
    public void Values_have_a_short_notation()
    {
        var scene = Load("""
            [
              {
                "name": "Curve",
                "components": {
                  "Notes": {
                    "Area": [1, 2, 3, 4], "Tint": "#ff000080", "Turn": 90, "Mask": [3, 5], "Curve": [[0, 0], [1, 2]],
                    "One": 2, "Range": [1, 3], "Place": [1, 2], "Either": null, "Letter": "x"
                  }
                }
              }
            ]
            """);

        var notes = scene.Get<Notes>()!;
        Assert.Equal(new Rect(1, 2, 3, 4), notes.Area);
        // The last two digits are the alpha: hexadecimal 80 is 128.
        Assert.Equal(new Color32(255, 0, 0, 128), notes.Tint);
        Assert.Equal(90, notes.Turn.EulerAngles.z, 3);
        Assert.Equal(LayerMask.Of(3, 5), notes.Mask);
        Assert.Equal(2, notes.Curve.Evaluate(1));
        // A single number stands for a range of one value, a pair for its two ends.
        Assert.Equal((new ParticleRange(2), new ParticleRange(1, 3)), (notes.One, notes.Range));
        Assert.Equal(new Vector3(1, 2, 0), notes.Place);
        Assert.Equal('x', notes.Letter);
    }

    [Theory]
    [InlineData("""{ "name": "A", "components": { "Mgu": {} } }""", "there is no component \"Mgu\". Did you mean \"Mug\"?")]
    [InlineData("""{ "name": "A", "components": { "Mug": { "Size": 1 } } }""", "Mug has no \"Size\". Did you mean \"Sizes\"?")]
    [InlineData("""{ "name": "A", "components": { "Mug": { "Kind": "Big" } } }""", "MugKind has no \"Big\". It has Small, Large.")]
    [InlineData("""{ "name": "A", "components": { "Mug": { "Amount": 1.5 } } }""", "a whole number is needed here")]
    [InlineData("""{ "name": "A", "components": { "Camera": { "Viewport": [1] } } }""", "Rect is written as a list: x, y, width, height")]
    [InlineData("""{ "name": "A", "components": { "Mug": { "Drink": "tee" } } }""", "there is no Drink \"tee\". Did you mean \"tea\"?")]
    [InlineData("""{ "name": "A", "components": { "Mug": { "Place": "/Tabel" } } }""", "there is no \"Tabel\" among the roots.")]
    [InlineData("""{ "from": "cup", "change": { "lid": {} } }""", "\"cup\" has nothing called \"lid\" below it. Did you mean \"Lid\"?")]
    [InlineData("""{ "name": "A", "pos": [1, 2] }""", "there is no field \"pos\" here.")]
    [InlineData("""{ "at": [1, 2] }""", "an object needs a \"name\", a \"picture\" or a template to start \"from\"")]
    public void A_mistake_is_told_with_its_place_and_the_right_name(string wrong, string message)
    {
        var mistakes = new List<string>();
        _stage.Resources.WhenMistaken = mistake => mistakes.Add(mistake.Message);

        // The wrong object stands on the third line, which the expected "kitchen.json:3" depends
        // on.
        var scene = Load($"[\n{{ \"name\": \"First\" }},\n{wrong},\n{{ \"name\": \"Last\" }} ]");

        // The prefix "kitchen.json:3: " is 16 characters long. Cutting there plus the message's
        // length ignores any further advice, while a second mistake would still fail the
        // comparison.
        Assert.Equal([$"kitchen.json:3: {message}"], mistakes.Select(mistake => mistake[..Math.Min(mistake.Length, 16 + message.Length)]));
        // One mistake must not stop the objects after it from being built.
        Assert.Equal("Last", scene.Roots[^1].Name);
    }

    [Fact]
    public void A_scene_arrives_between_frames_and_the_first_waits_to_be_let_in()
    {
        _stage.Resources.AddScene("scenes/kitchen", WorldNode.Parse("""[ { "name": "Stove" } ]""", "kitchen.json"));
        _stage.Resources.Games = [new GameFile { Name = "home", Scenes = ["kitchen"] }];
        // Creating an object gives access to the scene that is active before the game starts.
        var old = new GameObject("old").Scene;

        var boot = _stage.Scenes.StartGame("home");
        boot.MayActivate = false;
        // However many frames pass, the load stays at Ready and the old scene stays valid until
        // MayActivate is set.
        for (var i = 0; i < 3; i++) _stage.RunFrame(0.1f);
        Assert.Equal((SceneLoad.Ready, false), (boot.Progress, boot.IsDone));
        Assert.True(old.IsValid);

        // All is read. In play, where no frame waits for that, it arrives as well.
        _stage.WaitsForLoads = false;
        boot.MayActivate = true;
        _stage.RunFrame(0.1f);
        Assert.Equal((1, true), (boot.Progress, boot.IsDone));
        Assert.False(old.IsValid);
        Assert.Equal("Stove", _stage.Scenes.Active.Roots.Single().Name);

        _stage.WaitsForLoads = true;
        var second = _stage.Scenes.LoadLater("kitchen");
        Scene? reported = null;
        // The callback is the only place that sets the variable, so a value in it proves that the
        // callback ran.
        second.WhenDone(() => reported = second.Scene);
        _stage.RunFrame(0.1f);
        Assert.NotNull(reported);
        // Loading the same name again gives a scene of its own beside the first.
        Assert.NotSame(boot.Scene, reported);

        var unload = _stage.Scenes.UnloadLater(reported);
        // Both scenes are called "kitchen". Once one is due to be unloaded, the name must lead to
        // the other, even before the frame that completes the unloading.
        Assert.Same(boot.Scene, _stage.Scenes.Find("kitchen"));
        _stage.RunFrame(0.1f);
        Assert.True(unload.IsDone);
        Assert.False(reported.IsValid);
    }

    /// <summary>
    /// Loads the text as a scene and returns it finished. The assertion stops a test early if one
    /// frame was not enough.
    /// </summary>
    private Scene Load(string text)
    {
        _stage.Resources.AddScene("scenes/kitchen", WorldNode.Parse(text, "kitchen.json"));
        var load = _stage.Scenes.LoadLater("kitchen");
        _stage.RunFrame(0.1f);
        Assert.True(load.IsDone);
        return load.Scene!;
    }

    public class Finder : Component
    {
        public Collider2D? Touch;

        /// <summary>
        /// Takes the first trigger on the same object, or null if there is none.
        /// </summary>
        protected override void WhenDesigned() => Touch = GetAll<Collider2D>().Find(static collider => collider.IsTrigger);
    }

    public class Notes : Component
    {
        public Rect Area;
        public Color32 Tint;
        public Quaternion Turn;
        public LayerMask Mask;
        public AnimationCurve Curve = null!;
        public ParticleRange One;
        public ParticleRange Range;
        public Vector3 Place;
        public Drink? Either;
        public char Letter;
    }

    public enum MugKind
    {
        Small,
        Large,
    }

    public class Drink : DataAsset
    {
        public int Warmth;
        public Drink? Next;
    }

    /// <summary>
    /// A plain class and not a component, used to check that a nested value is created without
    /// being mentioned.
    /// </summary>
    [Serializable]
    public class Grip
    {
        public int Length;
    }

    public class Mug : Component
    {
        public static readonly List<string> Created = [];

        public Color Colour;
        public float[]? Sizes;
        public MugKind Kind;
        public int Amount;
        public Drink? Drink;
        public Transform? Place;
        public Transform? Lid;
        public string? Writing;
        public Grip Handle = null!;

        /// <summary>
        /// Records the child count and drink as they are at this moment, which shows whether the
        /// object was complete when the hook ran.
        /// </summary>
        protected override void WhenCreated() =>
            Created.Add($"{Name} ({Transform.ChildCount}, {(Drink is null ? "-" : Drink.Name)})");
    }
}
