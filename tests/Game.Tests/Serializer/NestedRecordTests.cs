/*
 * Checks rows of nested records, which ClassSerialization and StructSerialization write and read
 * through a tree around a writer or reader. A row is a payload length, a count and then the
 * records, each with a length of its own. A callback handles the inside of a record, while the
 * lengths around it decide where the next one starts. The writing side puts a key in front, which
 * the caller must read before it asks for the row.
 */
using FastSerializer;

namespace Game.Tests.Serializer;

public class NestedRecordTests
{
    private const int Key = 7;

    private static readonly RuntimeAssetDatabase Database = new();

    /// <summary>
    /// In the last case 12 bytes hold the count 2, a record of length -1, which stays null, and one
    /// of length 0, for which the callback still makes an object.
    /// </summary>
    [Theory]
    [InlineData("FFFFFFFF", null)]
    [InlineData("00000000", "")]
    [InlineData("04000000 00000000", "")]
    [InlineData("0C000000 02000000 FFFFFFFF 00000000", "none,new")]
    public void Rows_of_records_tell_null_empty_and_default_apart(string hex, string? expected)
    {
        byte[] bytes = Convert.FromHexString(hex.Replace(" ", ""));
        var tree = new DeserializationTree(new SerializationReader(bytes, bytes.Length), Database);

        SampleBulb?[]? bulbs = ClassSerialization<SampleBulb>.DeserializeArray(tree, static (_, _) => new SampleBulb { maker = "new" });

        Assert.Equal(expected, bulbs is null ? null : string.Join(",", bulbs.Select(bulb => bulb?.maker ?? "none")));
        Assert.Equal(bytes.Length, tree.reader.GetPosition());
    }

    [Fact]
    public void An_empty_row_is_written_with_its_count()
    {
        var tree = new SerializationTree(new SerializationWriter(0), Database);

        StructSerialization<SamplePlug>.SerializeList(Key, [], tree, static (_, _) => { });

        // Key 7, length 4, count 0. Plain arrays differ: an empty one has length 0 and no count.
        Assert.Equal("070000000400000000000000", Convert.ToHexString(tree.writer.GetBuffer().AsSpan(0, tree.writer.Length)));
    }

    [Fact]
    public void A_record_read_only_in_part_leaves_the_next_one_whole()
    {
        var writing = new SerializationTree(new SerializationWriter(0), Database);
        ClassSerialization<SampleBulb>.SerializeArray(Key, [new SampleBulb { watts = 1 }, new SampleBulb { watts = 2 }], writing, static (bulb, tree) =>
        {
            // The callback below reads only this number, so the reader must use the length of the
            // record to get past the text.
            tree.writer.WriteInt(bulb.watts);
            tree.writer.WriteString("the reader does not care for this");
        });
        var reading = new DeserializationTree(writing.writer.GetReader(), Database);
        reading.reader.ReadInt();

        SampleBulb[]? bulbs = ClassSerialization<SampleBulb>.DeserializeArray(reading, static (tree, _) => new SampleBulb { watts = tree.reader.ReadInt() });

        Assert.Equal([1, 2], bulbs!.Select(bulb => bulb.watts));
    }

    /// <summary>Such a file must not end the program, as a full stack would.</summary>
    [Fact]
    public void Records_nested_without_end_are_refused()
    {
        const int Depth = 1 << 20;
        var writer = new SerializationWriter(0);
        for (int i = Depth; i > 0; i--)
        {
            // Each number is the length of a record that holds all numbers behind it: the last is
            // 0, the one before it 4, and so on outwards.
            writer.WriteInt(sizeof(int) * (i - 1));
        }

        var tree = new DeserializationTree(writer.GetReader(), Database);

        Assert.Throws<InsufficientExecutionStackException>(() => ReadOneInAnother(tree, 0));

        // Hands itself on as the callback, so each length read goes one call deeper.
        static SampleBulb ReadOneInAnother(DeserializationTree tree, int end) => ClassSerialization<SampleBulb>.Deserialize(tree, ReadOneInAnother)!;
    }
}
