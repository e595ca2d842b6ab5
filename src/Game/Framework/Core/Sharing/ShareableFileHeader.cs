using FastSerializer;

namespace Framework.Core;

/// <summary>What stands before the object stream in the file of a shareable thing.</summary>
/// <param name="WriterRoom">The room that wrote the file and has the thing.</param>
/// <param name="Root">Runtime identifier of the thing, and the file's name.</param>
/// <param name="Category">The character's place in the menu; <see cref="NoCategory"/> for other things.</param>
/// <param name="Favorite">Not 0 when the player likes the character best.</param>
/// <param name="Tag">The name of its kind.</param>
internal readonly record struct ShareableFileHeader(int WriterRoom, int Root, int Category, uint Favorite, string Tag)
{
    /// <summary>For a thing that has lost its room, and lives on in this file alone.</summary>
    public const int NoRoom = 0;

    public const int NoCategory = -1;
    public const string NoTag = "None";

    /// <summary>Room for a tag far longer than any name in the world's files.</summary>
    public const int LargestSize = 1024;

    /// <exception cref="DamagedDataException">The file is too short for a header.</exception>
    public static ShareableFileHeader Read(SerializationReader reader) =>
        new(reader.ReadInt(), reader.ReadInt(), reader.ReadInt(), reader.ReadUInt(), reader.ReadStringField() ?? "");

    public void Write(SerializationWriter writer)
    {
        writer.WriteInt(WriterRoom);
        writer.WriteInt(Root);
        writer.WriteInt(Category);
        writer.WriteUInt(Favorite);
        writer.WriteString(Tag);
    }
}
