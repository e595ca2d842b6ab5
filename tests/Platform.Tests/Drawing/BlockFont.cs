using System.Buffers.Binary;

namespace Platform.Tests.Drawing;

/// <summary>
/// A font made on the spot: each letter is a block from the baseline up, with a known width. Sizes are thousandths of
/// the font size; lines are 1,000 high, 800 of that above the baseline.
/// </summary>
public static class BlockFont
{
    /// <param name="width">Of every letter and of the blank.</param>
    /// <param name="height">Of the blocks.</param>
    /// <param name="first">The first character it has, besides the blank.</param>
    /// <param name="last">The last one.</param>
    public static Font Make(short width, short height, char first, char last) => Font.FromFile("Blocks", Bytes(width, height, first, last));

    private static byte[] Bytes(short width, short height, int first, int last)
    {
        // Glyphs: 0 missing and 1 blank, both empty, then 2, the block.
        byte[] block = [.. Words(1, 0, 0, width, height, 3, 0), 1, 1, 1, 1, .. Words(0, 0, width, 0, 0, height, 0, (short)-height)];
        (string Tag, byte[] Data)[] tables =
        [
            // A last-resort map: whole ranges of characters share one glyph.
            ("cmap", [.. Words(0, 1, 3, 10), .. Longs(12), .. Words(13, 0), .. Longs(40, 0, 2, ' ', ' ', 1, first, last, 2)]),
            ("glyf", block),
            ("head", [.. Longs(0x10000, 0x10000, 0, 0x5F0F3CF5), .. Words(0, 1000), .. new byte[16], .. Words(0, 0, width, height, 0, 8, 2, 1, 0)]),
            ("hhea", [.. Longs(0x10000), .. Words(800, -200, 0, width, 0, 0, width, 1, 0, 0, 0, 0, 0, 0, 0, 3)]),
            ("hmtx", Words(width, 0, width, 0, width, 0)),
            ("loca", Longs(0, 0, 0, block.Length)),
            ("maxp", [.. Longs(0x10000), .. Words(3, 4, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0)]),
        ];

        var directory = new List<byte>([.. Longs(0x10000), .. Words((short)tables.Length, 64, 2, 48)]);
        var data = new List<byte>();
        foreach (var (tag, content) in tables)
        {
            var start = 12 + 16 * tables.Length + data.Count;
            directory.AddRange([.. tag.Select(letter => (byte)letter), .. Longs(0, start, content.Length)]);
            data.AddRange(content);
            while (data.Count % 4 != 0) data.Add(0);
        }

        return [.. directory, .. data];
    }

    private static byte[] Words(params short[] values) => values.SelectMany(static value =>
    {
        var bytes = new byte[2];
        BinaryPrimitives.WriteInt16BigEndian(bytes, value);
        return bytes;
    }).ToArray();

    private static byte[] Longs(params int[] values) => values.SelectMany(static value =>
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(bytes, value);
        return bytes;
    }).ToArray();
}
