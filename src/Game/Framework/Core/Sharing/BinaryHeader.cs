using System.Buffers.Binary;

namespace Framework.Core.Sharing;

/// <summary>A header that tells what kind of data follow in a stream.</summary>
public abstract class BinaryHeader
{
    public const byte StartByte = 255;

    private const int Size = 1 + sizeof(long);

    /// <summary>Unlike that of every other kind.</summary>
    public abstract long HeaderId { get; }

    /// <summary>Whether enough is left for what belongs to the header.</summary>
    public abstract bool CanRead(Stream stream);

    public abstract void Read(Stream stream);

    public abstract void Write(Stream stream);

    public abstract void Skip(Stream stream);

    public static void Write(Stream stream, BinaryHeader header)
    {
        Span<byte> start = stackalloc byte[Size];
        start[0] = StartByte;
        BinaryPrimitives.WriteInt64LittleEndian(start[1..], header.HeaderId);
        stream.Write(start);
        header.Write(stream);
    }

    /// <summary>Fills the header from the stream; false when something else stands there.</summary>
    public static bool Read(Stream stream, BinaryHeader expectedBinaryHeader)
    {
        if (!IsNext(stream, expectedBinaryHeader)) return false;

        expectedBinaryHeader.Read(stream);
        return true;
    }

    /// <summary>Moves past such a header; false when something else stands there.</summary>
    public static bool Skip(Stream stream, BinaryHeader expectedBinaryHeader)
    {
        if (!IsNext(stream, expectedBinaryHeader)) return false;

        expectedBinaryHeader.Skip(stream);
        return true;
    }

    private static bool IsNext(Stream stream, BinaryHeader expected)
    {
        Span<byte> start = stackalloc byte[Size];
        return stream.Length >= Size
            && stream.ReadAtLeast(start, Size, throwOnEndOfStream: false) == Size
            && start[0] == StartByte
            && BinaryPrimitives.ReadInt64LittleEndian(start[1..]) == expected.HeaderId
            && expected.CanRead(stream);
    }
}

/// <summary>Says which room the data that follow belong to.</summary>
public sealed class ShareableObjectBinaryHeader : BinaryHeader
{
    public int CurrentRoomIdentifier;

    public override long HeaderId => -1;

    public override bool CanRead(Stream stream) => stream.Length - stream.Position >= sizeof(int);

    public override void Read(Stream stream)
    {
        Span<byte> bytes = stackalloc byte[sizeof(int)];
        stream.ReadExactly(bytes);
        CurrentRoomIdentifier = BinaryPrimitives.ReadInt32LittleEndian(bytes);
    }

    public override void Write(Stream stream)
    {
        Span<byte> bytes = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, CurrentRoomIdentifier);
        stream.Write(bytes);
    }

    public override void Skip(Stream stream) => stream.Position += sizeof(int);
}
