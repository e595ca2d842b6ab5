/*
 * Saves a small tree of things and checks the text that SavedFilePrinter makes of the bytes.
 * SavedThings builds and saves the room, Print runs the printer over the file, and the assertions
 * look for single pieces, so other lines may change freely.
 */
using FastSerializer;
using static Game.Tests.Serializer.SavedThings;

namespace Game.Tests.Serializer;

public sealed class SavedFilePrinterTests : IDisposable
{
    private readonly SavedThings _things = new();

    public void Dispose() => _things.Dispose();

    [Fact]
    public void A_room_file_is_printed_as_a_tree()
    {
        Wired table = Make("table");
        table.next = Make("cup", table.Transform);
        table.row = [table.next, null];
        var lamp = new GameObject("lamp", table.Transform).Add<SampleLamp>();
        lamp.mood = SampleMood.Merry;
        // The null counts as an entry, hence 2 x SampleBulb below.
        lamp.spares = [new SampleBulb { maker = "Anna" }, null];
        byte[] file = _things.Save(table.GameObject);

        string text = Print(file, ".room");

        Assert.Contains("#1 GameObject \"table\"", text);
        Assert.Contains("note: \"cup\"", text);
        Assert.Matches("next: #[0-9]+ Wired of \"cup\"", text);
        // Each level is set in by four spaces: the cup under the table by 4, its Transform by 8.
        Assert.Matches("\n    #[0-9]+ GameObject \"cup\"\n        #[0-9]+ Transform\n", text);
        Assert.Contains("mood: Merry", text);
        Assert.Contains("spares: 2 x SampleBulb", text);
        Assert.Contains("maker: \"Anna\"", text);
        // With its last five bytes cut off, the file must still yield text with a notice, not an
        // exception.
        Assert.Contains("Damaged from here on", Print(file[..^5], ".room"));
    }

    private static string Print(byte[] file, string extension)
    {
        var output = new StringWriter();
        new SavedFilePrinter(output).Print(new SerializationReader(file, file.Length), extension);
        return output.ToString();
    }
}
