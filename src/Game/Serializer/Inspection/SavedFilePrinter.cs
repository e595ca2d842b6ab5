/*
 * Chooses by file extension how the bytes are to be read and writes the result as text. Print with
 * a path loads the file and passes a reader on to the other Print, which shows what comes ahead of
 * the objects and leaves the object stream to ObjectStreamPrinter. Each part begins where the one
 * before stopped reading, so they must be read in the order in which they are stored.
 */
namespace FastSerializer;

/// <summary>Prints a saved file as a readable tree. A damaged one is shown as far as it can be read.</summary>
public sealed class SavedFilePrinter(TextWriter output)
{
    /// <summary>Prints the file by what its extension says it is.</summary>
    public void Print(string path)
    {
        string extension = Path.GetExtension(path);
        if (extension == ".json")
        {
            output.WriteLine(File.ReadAllText(path));
            return;
        }

        byte[] bytes = File.ReadAllBytes(path);
        Print(new SerializationReader(bytes, bytes.Length), extension);
    }

    /// <summary>Prints what the reader holds as a file of that extension.</summary>
    public void Print(SerializationReader reader, string extension)
    {
        try
        {
            switch (extension)
            {
                case ".room":
                    // Reading the identifiers also brings the reader to the object stream, which
                    // starts right behind them.
                    output.WriteLine($"Roots: {Identifiers(reader)}");
                    new ObjectStreamPrinter(reader, output).Print();
                    break;
                case ".append":
                    new ObjectStreamPrinter(reader, output).Print();
                    break;
                case ".share":
                    PrintShareableHeader(reader);
                    new ObjectStreamPrinter(reader, output).Print();
                    break;
                case ".ids":
                    output.WriteLine($"Objects of the room at its first save: {Identifiers(reader)}");
                    break;
                case ".bin":
                    PrintAssetDatabase(reader);
                    break;
                default:
                    output.WriteLine($"\"{extension}\" is no kind of saved file.");
                    break;
            }
        }
        catch (DamagedDataException error)
        {
            // Output goes straight to the writer, so what was printed before the damage stays.
            output.WriteLine($"Damaged from here on: {error.Message}");
        }
    }

    private static string Identifiers(SerializationReader reader) => string.Join(", ", reader.ReadIntArrayField() ?? []);

    private void PrintShareableHeader(SerializationReader reader)
    {
        output.WriteLine($"Room {reader.ReadInt()}");
        output.WriteLine($"Root #{reader.ReadInt()}");
        output.WriteLine($"Category {reader.ReadInt()}");
        output.WriteLine($"Favourite {reader.ReadUInt()}");
        output.WriteLine($"Tag {reader.ReadStringField()}");
    }

    private void PrintAssetDatabase(SerializationReader reader)
    {
        output.WriteLine($"Last object {reader.ReadInt()}, last asset {reader.ReadInt()}");
        // Identifiers are not stored but counted down by position: the third entry is #-3.
        for (int identifier = -1; reader.InObject(reader.Length); identifier--)
        {
            byte kind = reader.ReadByte();
            int hash = reader.ReadInt();
            int position = reader.GetPosition();
            if (kind != 0) reader.IgnoreField();
            // The field's length word is taken off: a payload of 100 bytes moves the reader by
            // 104. Kind 0 has no field, and its -4 is raised to 0.
            int size = Math.Max(reader.GetPosition() - position - sizeof(int), 0);

            string what = kind switch { 0 => "reference", 1 => "picture", 2 => "sound", _ => $"kind {kind}" };
            output.WriteLine($"#{identifier} {what} {hash:X8}, {size} bytes");
        }
    }
}
