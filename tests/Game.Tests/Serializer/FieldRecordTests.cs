/*
 * Holds the byte layout of keyed fields, and the limits of the buffer under them, to literal
 * values. A record is a four-byte little-endian key, a four-byte payload length and the payload,
 * with -1 as the length of null. Records checks the bytes that SerializationWriter makes, Values
 * sends values through writer and reader in turn, and Damage gives SerializationReader payloads it
 * must refuse. The remaining tests cover growth, skipping, filling in and stepping over unknown
 * records. The reading methods for fields start behind the key, so a caller takes the key with
 * ReadInt first.
 */
using System.Reflection;
using FastSerializer;

namespace Game.Tests.Serializer;

public class FieldRecordTests
{
    /// <summary>
    /// Four different bytes, so a wrong byte order shows: little-endian they come out as 0D0C0B0A.
    /// </summary>
    private const int Key = 0x0A0B0C0D;

    /// <summary>
    /// Starts at 2, so the expected bytes show that the numeric value is written and not the
    /// position of the member.
    /// </summary>
    private enum Age
    {
        Child = 2,
        Adult = 3,
    }

    /// <summary>Bytes behind the key, as they stand in the files of players.</summary>
    public static TheoryData<string, Action<SerializationWriter>, string> Records => new()
    {
        { "null text", w => w.WriteStringField(Key, null), "FFFFFFFF" },
        { "empty text", w => w.WriteStringField(Key, ""), "00000000" },
        { "accent", w => w.WriteStringField(Key, "é"), "02000000 C3A9" },
        { "half a surrogate pair", w => w.WriteStringField(Key, "\uD83D"), "03000000 EFBFBD" },
        { "bools", w => w.WriteBoolArrayField(Key, [true, false, true]), "03000000 010001" },
        { "empty bool list", w => w.WriteBoolListField(Key, []), "00000000" },
        { "null bool list", w => w.WriteBoolListField(Key, null), "FFFFFFFF" },
        { "colour, alpha first", w => w.WriteColorField(Key, new Color(1, 0, 0, 0.5f)), "10000000 0000003F 0000803F 00000000 00000000" },
        { "colour of bytes", w => w.WriteColor32Field(Key, new Color32(1, 2, 3, 4)), "04000000 01020304" },
        { "decimal -1.5", w => w.WriteDecimalField(Key, -1.5m), "10000000 0F000000 00000000 00000000 00000180" },
        { "one empty text", w => w.WriteStringArrayField(Key, [""]), "08000000 01000000 00000000" },
        { "null among texts", w => w.WriteStringArrayField(Key, [null]), "08000000 01000000 00000000" },
        { "texts", w => w.WriteStringListField(Key, ["ab"]), "0A000000 01000000 02000000 6162" },
        { "no texts", w => w.WriteStringArrayField(Key, []), "00000000" },
        { "enums", w => w.WriteEnumArrayField(Key, [Age.Child, Age.Adult]), "08000000 02000000 03000000" },
        { "no object", w => w.WriteIntZeroField(Key), "04000000 00000000" },
        { "empty nested object", w => w.EndObject(Key, w.BeginObject()), "00000000" },
    };

    /// <summary>One value per kind; its array and list follow from it.</summary>
    public static TheoryData<object> Values => new()
    {
        true, (byte)200, (sbyte)-3, 'ß', (short)-300, (ushort)60000, -5, 4_000_000_000u, long.MinValue, ulong.MaxValue, -0.0f,
        double.Epsilon, -79228162514264337593543950335m, new Vector2(1, -2), new Vector2Int(3, -4), new Vector3(1, 2, 3),
        new Vector3Int(4, 5, 6), new Vector4(1, 2, 3, 4), new Quaternion(0.1f, 0.2f, 0.3f, 0.4f), new Color(0.1f, 0.2f, 0.3f, 7),
        new Color32(1, 2, 3, 4), new Rect(1, 2, 3, 4), new RectInt(5, 6, 7, 8), "Müsli 🥣",
    };

    [Theory]
    [MemberData(nameof(Records))]
    public void Writes_the_bytes_of_the_format(string what, Action<SerializationWriter> write, string expected)
    {
        // Capacity 0 still gives a buffer that can be written to.
        var writer = new SerializationWriter(0);
        write(writer);

        // The buffer is larger than the output, so only the first Length bytes are compared.
        // Spaces in the expected text merely part the length from the payload and are taken out.
        Assert.Equal(("0D0C0B0A" + expected).Replace(" ", ""), Convert.ToHexString(writer.GetBuffer().AsSpan(0, writer.Length)));
        // The text only labels the case in the test run.
        Assert.NotEmpty(what);
    }

    [Theory]
    [MemberData(nameof(Values))]
    public void Every_kind_comes_back(object value)
    {
        // Element 1 keeps the default of its type, so a zero value between two others is covered
        // too.
        Array array = Array.CreateInstance(value.GetType(), 3);
        array.SetValue(value, 0);
        array.SetValue(value, 2);
        // A null text within an array is written like an empty one and would come back as "", so
        // the gap is filled with "" to keep the comparison equal.
        if (value is string) array.SetValue("", 1);
        object list = Activator.CreateInstance(typeof(List<>).MakeGenericType(value.GetType()), array)!;

        foreach (object written in new[] { value, array, list })
        {
            var writer = new SerializationWriter(0);
            // Writer and reader methods are looked up by runtime type, so this also checks that a
            // value, its array and its list each have a pair of them.
            MethodInfo write = SerializationWriter.GetWriterMethod(written.GetType())!;
            write.Invoke(writer, [Key, written]);
            // A mark behind the field: it reads back as 77 only if the reader consumed exactly the
            // payload, neither less nor more.
            writer.WriteInt(77);

            SerializationReader reader = writer.GetReader();
            Assert.Equal(Key, reader.ReadInt());
            object? read = SerializationReader.GetReaderMethod(written.GetType())!.Invoke(reader, null);

            Assert.Equal(written, read);
            Assert.Equal(77, reader.ReadInt());
        }
    }

    [Fact]
    public void Array_and_list_of_the_same_values_give_the_same_bytes()
    {
        var array = new SerializationWriter(0);
        var list = new SerializationWriter(0);
        array.WriteVector3ArrayField(Key, [new Vector3(1, 2, 3), default]);
        list.WriteVector3ListField(Key, [new Vector3(1, 2, 3), default]);

        // Compares the whole buffers with their unwritten ends, so both must have grown to the
        // same size as well.
        Assert.Equal(array.GetBuffer(), list.GetBuffer());
    }

    /// <summary>
    /// The size is at least 256. Above that it is the larger of 512 and the capacity asked for: 257
    /// gives 512, while 1000 is taken as it is.
    /// </summary>
    [Theory]
    [InlineData(0, 256)]
    [InlineData(256, 256)]
    [InlineData(257, 512)]
    [InlineData(1000, 1000)]
    public void Starts_with_room_for_small_things(int capacity, int size) =>
        Assert.Equal(size, new SerializationWriter(capacity).GetBuffer().Length);

    [Fact]
    public void Grows_by_doubling_or_to_the_size_asked_for()
    {
        var writer = new SerializationWriter(0);
        writer.WriteInt(5);

        // The sizes are asked of the same writer in turn, each starting from the last result: 256
        // doubles to 512 for 300, twice 512 is too little for 1200, and 1201 doubles 1200 to 2400.
        Assert.Equal([512, 1200, 2400], new[] { 300, 1200, 1201 }.Select(size =>
        {
            writer.EnsureSize(size, setLength: false);
            return writer.GetBuffer().Length;
        }));
        // What was written before must be carried over into each larger buffer.
        Assert.Equal(5, writer.GetReader().ReadInt());
    }

    [Fact]
    public void Refuses_negative_sizes_and_changes_nothing()
    {
        var writer = new SerializationWriter(0);
        writer.WriteInt(5);

        Assert.StartsWith("Capacity cannot be negative", Assert.ThrowsAny<ArgumentException>(() => new SerializationWriter(-1)).Message);
        // From position 4 this would lead to -1. The check must come before the move, as position
        // and length are still 4 afterwards.
        Assert.ThrowsAny<ArgumentException>(() => writer.OffsetPosition(-5));
        Assert.Equal((4, 4), (writer.GetPosition(), writer.Length));
    }

    [Fact]
    public void Skipped_bytes_are_zero_also_in_a_used_buffer()
    {
        var writer = new SerializationWriter(0);
        // Leaves 23 used bytes (key, length and 15 letters), more than the 12 looked at below.
        // Without zeroing, the skipped 8 would show this text.
        writer.WriteStringField(1, "an earlier save");
        writer.Clear();

        writer.OffsetPosition(8);
        writer.WriteInt(1);

        Assert.Equal("000000000000000001000000", Convert.ToHexString(writer.GetBuffer().AsSpan(0, writer.Length)));
    }

    [Fact]
    public void Fills_in_numbers_only_within_its_output()
    {
        var writer = new SerializationWriter(0);
        writer.WriteInt(1);
        writer.WriteInt(2);

        // With 8 bytes written, 4 is the last offset where an int fits. Offset 5 would reach one
        // byte beyond Length, though the buffer itself has room there.
        writer.WriteIntAt(4, 9);
        Assert.ThrowsAny<ArgumentException>(() => writer.WriteIntAt(5, 7));
        Assert.ThrowsAny<ArgumentException>(() => writer.WriteIntAt(-1, 7));
        Assert.Equal([1, 9], new[] { writer.GetReader().ReadInt(), BitConverter.ToInt32(writer.GetBuffer(), 4) });
    }

    [Fact]
    public void Reads_records_in_any_order_and_skips_what_it_does_not_know()
    {
        var writer = new SerializationWriter(0);
        writer.WriteNullField(99);
        writer.WriteStringField(2, "two");
        writer.WriteVector3Field(98, default);
        writer.WriteIntField(1, 1);

        SerializationReader reader = writer.GetReader();
        var found = new List<object?>();
        // Each round must consume a whole record. A key left without reading or ignoring its field
        // would make the next round take a payload length for a key.
        while (reader.InObject(reader.Length))
        {
            switch (reader.ReadInt())
            {
                case 1: found.Add(reader.ReadIntField()); break;
                case 2: found.Add(reader.ReadStringField()); break;
                // Has to step over a null field (99) as well as one with a payload (98).
                default: reader.IgnoreField(); break;
            }
        }

        // The results stand in the order of the file, not in that of the keys.
        Assert.Equal(["two", 1], found);
    }

    [Fact]
    public void Only_the_byte_one_is_true()
    {
        // A length of 3 and the bytes 0, 1 and 2, without a key. The 2 must read as false.
        byte[] bytes = [3, 0, 0, 0, 0, 1, 2];

        Assert.Equal([false, true, false], new SerializationReader(bytes, bytes.Length).ReadBoolArrayField()!);
    }

    /// <summary>Payloads that no game wrote. Each must be refused before anything of that size is made.</summary>
    public static TheoryData<string, Func<SerializationReader, object?>> Damage => new()
    {
        { "FEFFFFFF", r => r.ReadStringField() },
        { "05000000 61626364", r => r.ReadStringField() },
        { "02000000 C328", r => r.ReadStringField() },
        { "FFFFFF7F", r => r.ReadIntArrayField() },
        { "F0FFFF7F 01000000", r => r.ReadColorListField() },
        { "08000000 FFFFFF0F 00000000", r => r.ReadStringArrayField() },
        { "08000000 01000000 04000000 61626364", r => r.ReadStringListField() },
        { "10000000 00000000 00000000 00000000 00001D00", r => r.ReadDecimalField() },
        { "0C000000 00000000", r => r.ReadVector3Field() },
        { "FFFFFF7F", r => r.GetEndOfObject() },
        { "000000", r => r.ReadInt() },
    };

    /// <summary>
    /// The hex starts at the payload length. FEFFFFFF is -2, negative but not the -1 of null;
    /// 05000000 promises five bytes where four follow; C328 is not valid UTF-8; 1D is a decimal
    /// scale of 29, where 28 is the highest.
    /// </summary>
    [Theory]
    [MemberData(nameof(Damage))]
    public void Refuses_damaged_data(string hex, Func<SerializationReader, object?> read)
    {
        byte[] bytes = Convert.FromHexString(hex.Replace(" ", ""));

        // Assert.Throws wants exactly this type, so an IndexOutOfRangeException or a failed
        // allocation does not pass.
        Assert.Throws<DamagedDataException>(() => read(new SerializationReader(bytes, bytes.Length)));
    }

    [Fact]
    public void A_field_ends_within_its_object()
    {
        var writer = new SerializationWriter(0);
        writer.WriteIntField(1, 5);
        // Puts more data behind the first record, so the refusal below comes from the limit given
        // and not from the end of the data.
        writer.WriteIntField(2, 6);
        SerializationReader reader = writer.GetReader();
        reader.ReadInt();

        // Key, length and payload take 4 bytes each, so the field ends at 12. Asking leaves the
        // position behind the key, and a limit of 11 is one byte too short.
        Assert.Equal(12, reader.GetEndOfField(12));
        Assert.Equal(4, reader.GetPosition());
        Assert.Throws<DamagedDataException>(() => reader.GetEndOfField(11));
    }
}
