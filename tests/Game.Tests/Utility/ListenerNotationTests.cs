/*
 * Checks the short notation that ties an event to a call: a target, a method or property, and
 * values. Build puts one such line into a template, copies it and returns the box; raising its
 * event then makes the Flap on the child "Lid" write down what it hears. Wrong lines are reported
 * while the box is built, so those tests never raise the event.
 */
using Framework;
using Framework.Utility;

namespace Game.Tests.Utility;

/// <summary>Listeners as designers write them in a scene.</summary>
public sealed class ListenerNotationTests : IDisposable
{
    private readonly Stage _stage = new();

    /// <summary>
    /// Runs after the stage was made and before any template is read.
    /// </summary>
    public ListenerNotationTests() => GameSetup.Apply();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The values choose among the methods of one name: none, a number with a text, or a list as a
    /// place. The comma inside the quotes does not split the text, and "event" stands for what the
    /// event passes on.
    /// </summary>
    [Theory]
    [InlineData("./Lid: Open", "open")]
    [InlineData("./Lid: Open(0.5, 'a, b')", "open 0.5 a, b")]
    [InlineData("/Box/Lid.Flap: Open([1, 2])", "open at (1, 2)")]
    [InlineData("./Lid: Tint = #ff0000", "tint (1, 0, 0, 1)")]
    [InlineData("./Lid: Follow(event)", "follow Box")]
    [InlineData("./Lid: Follow(./Lid)", "follow Lid")]
    [InlineData("./Lid: Picture = null", "picture none")]
    public void A_line_becomes_a_call(string line, string heard)
    {
        var box = Build(line);
        // Passes the box's own transform, which is why Follow(event) hears "Box".
        box.Opened.Invoke(box.Transform);
        Assert.Equal([heard], box.GetBelow<Flap>()!.Heard);
    }

    [Theory]
    [InlineData("./Lid: Opne(1)", "Did you mean \"Open\"?")]
    [InlineData("./Lid: Open(1, 2, 3)", "does not take 3 values")]
    [InlineData("./Lid.Flop: Open", "Did you mean \"Flap\"?")]
    [InlineData("./Lit: Open", "Did you mean \"Lid\"?")]
    [InlineData("./Lid: Follow(null)", "only a property")]
    [InlineData("open the lid", "target: Method(values)")]
    public void A_mistake_is_told_with_its_place(string line, string hint)
    {
        // Must be set up before the build, since the complaint comes during it.
        var told = Complaints.Expect(hint);
        Build(line);
        // The listener stands in the second line of the template, and the report has to point
        // there.
        Assert.Contains("box.json:2", Assert.Single(told));
    }

    [Fact]
    public void A_component_is_heard_and_found_at_the_moment_of_the_call()
    {
        // The extra component is inserted behind the box's own, so the text starts with a comma.
        var box = Build("./Lid: Open", """
            , "EventListener": { "targetObject": "./Lid.Flap", "eventName": "OnOpened", "eventCalled": [{ "targetObject": "./Lid.DynamicGetComponent", "methodName": "Close" }] }
            """);
        // Listening has to begin before the event is raised, or the "close" would not be heard.
        box.Get<EventListener>()!.StartListen();
        box.Opened.Invoke(box.Transform);
        Assert.Equal(["open", "close"], box.GetBelow<Flap>()!.Heard);
    }

    private Box Build(string line, string others = "")
    {
        // With two dollar signs only doubled braces insert a value, so the single ones stay part
        // of the JSON. The plus sign joins a nested class to its outer one.
        _stage.Resources.AddTemplate("templates/Box", WorldNode.Parse($$"""
            {
              "components": { "Game.Tests.Utility.ListenerNotationTests+Box": { "Opened": "{{line}}" }{{others}} },
              "children": [ { "name": "Lid", "components": { "Game.Tests.Utility.ListenerNotationTests+Flap": {}, "DynamicGetComponent": { "target": ".", "serializableType": "Flap" } } } ]
            }
            """, "box.json"));
        var box = Object.Copy(_stage.Resources.Get<GameObject>("Box")!);
        // The path "/Box/Lid" and the expected "follow Box" depend on this name.
        box.Name = "Box";
        return box.Get<Box>()!;
    }

    public class Box : Behaviour
    {
        /// <summary>
        /// Filled from the line in the template.
        /// </summary>
        public FrameworkEventTransform Opened = new();
    }

    /// <summary>
    /// Each member leaves one text in Heard, so a test can tell which overload was chosen and with
    /// what values.
    /// </summary>
    public class Flap : Behaviour
    {
        [NotSaved]
        public readonly List<string> Heard = [];

        public Sprite? Picture
        {
            // An empty picture is written as "none", so null can be seen in the list.
            set => Heard.Add($"picture {value?.Name ?? "none"}");
        }

        public Color Tint
        {
            set => Heard.Add($"tint {value}");
        }

        public event Action? OnOpened;

        public void Open()
        {
            Heard.Add("open");
            // Raised after the note, so that "open" stands before whatever a listener adds.
            OnOpened?.Invoke();
        }

        public void Close() => Heard.Add("close");

        public void Open(Vector2 place) => Heard.Add($"open at {place}");

        /// <summary>
        /// Independent of the machine's language, so 0.5 is written with a point.
        /// </summary>
        public void Open(float width, string manner) => Heard.Add(FormattableString.Invariant($"open {width} {manner}"));

        public void Follow(Transform target) => Heard.Add($"follow {target.Name}");
    }
}
