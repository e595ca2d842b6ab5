/*
 * Checks how values given under "with" fill the {placeholders} that templates and data declare
 * under "takes", also when one starts from another that itself starts from a third. The
 * constructor registers a small shared stock and gathers reported mistakes in _mistakes. A test
 * then builds one use inside a room, or adds one more data asset, and compares the finished object
 * or the single message. xUnit makes a new instance for each case, so stage and list start empty.
 */
namespace Platform.Tests.Content;

/// <summary>Templates and data that differ only in a few values are written once.</summary>
public sealed class HandedValueTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly List<string> _mistakes = [];

    public HandedValueTests()
    {
        _stage.Resources.WhenMistaken = mistake => _mistakes.Add(mistake.Message);
        AddTemplate("spoon", "{}");
        // A placeholder alone in its text keeps the kind of its value, so "{litres}" can fill a
        // float; within a longer text it is written out. The default label is itself made from two
        // other values, and "holds" may bring no child, one or a list.
        AddTemplate("jug", """
            {
              "takes": { "drink": "tea", "litres": 1, "label": "{litres} l of {drink}", "holds": null },
              "components": { "Jug": { "Litres": "{litres}", "Label": "{label}", "Card": "{drink}", "Lid": "./Lid" } },
              "children": [ { "name": "Lid" }, "{holds}" ]
            }
            """);
        // The 3 replaces jug's default of 1 but still gives way to a user's own value: with
        // "litres": 5 the label says 5 l. The new child may use {drink}, although only jug
        // declares it.
        AddTemplate("big-jug", """{ "from": "jug", "with": { "litres": 3 }, "children": [ { "name": "Tap for {drink}" } ] }""");
        // The template to start from is a value too, so a use can pick big-jug and hand "drink" on
        // through it to jug.
        AddTemplate("corked", """{ "from": "{vessel}", "takes": { "vessel": "jug" }, "children": [ { "name": "Cork" } ] }""");
        AddData("tea", """{ "takes": { "small": 2 }, "Warmth": 60, "Prices": { "small": "{small}", "large": 4 }, "LatePrices": { "from": "Prices", "large": 5 } }""");
        AddData("iced-tea", """{ "from": "tea", "with": { "small": 3 }, "Warmth": 5, "Prices": { "large": 6, "huge": 9 } }""");
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The last row shows a null inside a longer text: "{holds} inside" gives an empty label, not "
    /// inside". In the corked row, children come in the order of the line: Lid from jug, Tap from
    /// big-jug, then Cork.
    /// </summary>
    [Theory]
    [InlineData("""{ "from": "jug" }""", "jug: 1 l of tea, 1, tea, Lid")]
    [InlineData("""{ "from": "jug", "with": { "drink": "iced-tea", "holds": "spoon" } }""", "jug: 1 l of iced-tea, 1, iced-tea, Lid+spoon")]
    [InlineData("""{ "from": "jug", "with": { "label": "Mine", "holds": ["spoon", { "from": "jug", "with": { "litres": 2 } }] } }""", "jug: Mine, 1, tea, Lid+spoon+jug")]
    [InlineData("""{ "from": "big-jug" }""", "big-jug: 3 l of tea, 3, tea, Lid+Tap for tea")]
    [InlineData("""{ "from": "big-jug", "with": { "drink": "iced-tea", "litres": 5 } }""", "big-jug: 5 l of iced-tea, 5, iced-tea, Lid+Tap for iced-tea")]
    [InlineData("""{ "from": "corked", "with": { "vessel": "big-jug", "drink": "iced-tea" } }""", "corked: 3 l of iced-tea, 3, iced-tea, Lid+Tap for iced-tea+Cork")]
    [InlineData("""{ "from": "jug", "with": { "litres": 2, "label": "{holds} inside" } }""", "jug: , 2, tea, Lid")]
    public void Values_reach_every_template_of_the_line(string use, string expected)
    {
        var jug = Make(use)!.Get<Jug>()!;

        var children = Enumerable.Range(0, jug.Transform.ChildCount).Select(i => jug.Transform.GetChild(i).Name);
        Assert.Equal(expected, $"{jug.Name}: {jug.Label}, {jug.Litres}, {jug.Card!.Name}, {string.Join('+', children)}");
        // "./Lid" must lead to the child of this copy, not to the one in the template.
        Assert.Same(jug.Transform, jug.Lid!.Parent);
        Assert.Empty(_mistakes);
    }

    [Fact]
    public void Data_starts_from_other_data_and_leaves_it_as_it_is()
    {
        // The derived card is fetched first, so that anything it changed in tea would show in the
        // second.
        var (iced, tea) = (_stage.Resources.Get<Card>("iced-tea")!, _stage.Resources.Get<Card>("tea")!);

        // LatePrices starts from the Prices of tea with small set to 3, not from iced-tea's own
        // Prices; otherwise "huge 9" would appear in it as well.
        Assert.Equal((5, "small 3, large 6, huge 9", "small 3, large 5"), Told(iced));
        Assert.Equal((60, "small 2, large 4", "small 2, large 5"), Told(tea));

        static (int, string, string) Told(Card card) => (card.Warmth, Rows(card.PricesKeys, card.PricesValues), Rows(card.LatePricesKeys, card.LatePricesValues));
        static string Rows(string[] keys, int[] values) => string.Join(", ", keys.Zip(values, static (key, value) => $"{key} {value}"));
    }

    [Theory]
    [InlineData("""{ "from": "big-jug", "with": { "liters": 2 } }""", "nothing takes \"liters\" here. Did you mean \"litres\"?")]
    [InlineData("""{ "from": "spoon", "with": { "litres": 2 } }""", "nothing takes \"litres\" here.")]
    [InlineData("""{ "from": "jug", "with": { "label": "{drnk}" } }""", "there is no value \"drnk\" here. Did you mean \"drink\"?")]
    [InlineData("""{ "from": "jug", "with": { "label": "My {label}" } }""", "the value \"label\" is made from itself")]
    [InlineData("""{ "from": "jug", "with": { "drink": "tee" } }""", "there is no Card \"tee\". Did you mean \"tea\"?")]
    [InlineData("""{ "from": "jug", "with": { "litres": "two" } }""", "a number is needed here")]
    public void A_mistake_is_told_where_the_value_stands(string use, string expected)
    {
        Make(use);

        // Single also fails when one slip is reported twice. StartsWith leaves room for further
        // words after the expected ones.
        Assert.StartsWith($"room.json:1: {expected}", Assert.Single(_mistakes));
    }

    /// <summary>
    /// The asset is registered as "odd", so the first row names itself. In the second, jug exists,
    /// but as a template and not as a Card.
    /// </summary>
    [Theory]
    [InlineData("""{ "from": "odd" }""", "\"odd\" starts from itself")]
    [InlineData("""{ "from": "jug" }""", "there is no Card \"jug\".")]
    [InlineData("""{ "Price": {} }""", "Card has no \"Price\". Did you mean \"Prices\"?")]
    [InlineData("""{ "LatePrices": { "from": "Prizes" } }""", "there is no table \"Prizes\". Did you mean \"Prices\"?")]
    public void A_mistake_in_data_is_told(string data, string expected)
    {
        AddData("odd", data);
        _stage.Resources.Get<Card>("odd");

        Assert.StartsWith($"odd.json:1: {expected}", Assert.Single(_mistakes));
    }

    private GameObject? Make(string use)
    {
        // The use stands on the first line as the room's only child, which is why mistakes read
        // "room.json:1". Null comes back when no child was built from it.
        _stage.Resources.AddTemplate("templates/room", WorldNode.Parse($$"""{ "children": [ {{use}} ] }""", "room.json"));
        return _stage.Resources.Get<GameObject>("room")!.Transform is { ChildCount: 1 } room ? room.GetChild(0).GameObject : null;
    }

    private void AddTemplate(string name, string text) => _stage.Resources.AddTemplate("templates/" + name, WorldNode.Parse(text, name + ".json"));

    private void AddData(string name, string text) => _stage.Resources.AddData("data/" + name, typeof(Card), WorldNode.Parse(text, name + ".json"));

    public class Jug : Component
    {
        public float Litres;
        public string? Label;
        public Card? Card;
        public Transform? Lid;
    }

    public class Card : DataAsset
    {
        public int Warmth;
        /// <summary>
        /// The table "Prices" is read into this pair of arrays: a key and its value share an index.
        /// </summary>
        public string[] PricesKeys = [];
        public int[] PricesValues = [];
        public string[] LatePricesKeys = [];
        public int[] LatePricesValues = [];
    }
}
