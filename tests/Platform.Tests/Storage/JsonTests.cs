/*
 * Pins down how Json turns objects into text and back. Small private types at the end hold one
 * field for each kind of case, and the tests compare the exact text or the values left after
 * reading. Write and Read make a round trip, while ReadInto changes an object that already exists.
 * Names shows the hooks: its entries pass through two arrays that are filled before writing and
 * emptied into the dictionary after reading.
 */
using System.Text.Json;

namespace Platform.Tests.Storage;

public sealed class JsonTests
{
    private enum Mood
    {
        Calm,
        Merry = 7,
    }

    [Fact]
    public void Fields_are_written_in_declared_order_and_nothing_is_missing()
    {
        // Expected text: the inherited id comes first, NaN becomes 0, and null becomes an empty
        // text, list or record. The fields skipped, action, thing and _own are absent, but the
        // private _kept appears because it is marked Saved.
        var house = new House { date = long.MinValue, height = 0.1f, tags = ["é", null!], rooms = [new Room { name = "kitchen" }] };

        const string text = """{"id":0,"date":-9223372036854775808,"height":0.1,"ratio":0,"mood":7,"owner":"","tags":["é",""],"main":{"name":"","size":{"x":0,"y":0}},"rooms":[{"name":"kitchen","size":{"x":0,"y":0}}],"empty":[],"_kept":1}""";
        Assert.Equal(text, Json.Write(house));
        Assert.Equal(text, Json.Write(Json.Read<House>(text)));
        Assert.Contains("\n", Json.Write(house, indented: true));
    }

    [Fact]
    public void Reading_changes_only_what_the_text_has_and_the_record_can_hold()
    {
        var house = new House { id = 1, owner = "Mia", date = 5, main = new Room { name = "hall", size = new Vector2(1, 2) } };

        // A text for id and a number beyond long for date leave 1 and 5 standing. The object main
        // is merged, not replaced: y becomes 3 while x and the name stay.
        Json.ReadInto("""{"owner":null,"id":"text","date":1e99,"unknown":[{}],"main":{"size":{"y":3}},"tags":["a"],"skipped":4}""", house);

        Assert.Equal((1, "", 5L, "hall", new Vector2(1, 3), 0), (house.id, house.owner, house.date, house.main.name, house.main.size, house.skipped));
        Assert.Equal(["a"], house.tags!);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("[]")]
    public void What_is_no_record_fails(string text)
    {
        var house = new House { id = 1 };

        Assert.ThrowsAny<JsonException>(() => Json.ReadInto(text, house));
        Assert.Equal(1, house.id);
    }

    [Fact]
    public void Lists_can_stand_alone_and_records_get_their_hooks()
    {
        Assert.Equal(["a", "b"], Json.Read<Room[]>("""[{"name":"a"},{"name":"b"}]""").Select(room => room.name));

        var names = new Names { ["Mia"] = "blue" };
        Assert.Equal("""{"m_keys":["Mia"],"m_values":["blue"]}""", Json.Write(names));
        Json.ReadInto("""{"m_keys":["Tom"],"m_values":["red"]}""", names);
        Assert.Equal("red", Assert.Single(names).Value);
    }

#pragma warning disable CS0649, CS0414 // Fields are reached by their names alone.
    private class Place
    {
        public int id;
    }

    private sealed class House : Place
    {
        public long date;
        public float height;
        public double ratio = double.NaN;
        public Mood mood = Mood.Merry;
        public string? owner;
        public string[]? tags;
        public Room? main;
        public List<Room>? rooms;
        public int[]? empty;
        [NotSaved] public int skipped;
        public Action? action;
        public GameObject? thing;
        [Saved] private int _kept = 1;
        private int _own = 2;
    }

    private sealed class Room
    {
        public string? name;
        public Vector2 size;
    }

    private sealed class Names : Dictionary<string, string>, IStoreHooks
    {
        [Saved] private string[] m_keys = [];
        [Saved] private string[] m_values = [];

        public void OnBeforeSerialize() => (m_keys, m_values) = ([.. Keys], [.. Values]);

        /// <summary>
        /// Clearing first drops entries the text lacks, so Mia is gone once Tom is read.
        /// </summary>
        public void OnAfterDeserialize()
        {
            Clear();
            foreach (var (key, value) in m_keys.Zip(m_values)) this[key] = value;
        }
    }
}
