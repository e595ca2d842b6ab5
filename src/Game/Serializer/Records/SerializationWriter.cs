using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace FastSerializer;

/// <summary>
/// A growing byte buffer for saved data. Most of it are field records: a key, the payload's length in bytes,
/// the payload. Length -1 stands for null and 0 for empty, and a reader skips by it what it does not know.
/// </summary>
/// <remarks>
/// Numbers are little-endian. Every machine the game runs on is, so values go out as they lie in memory.
/// </remarks>
public sealed partial class SerializationWriter
{
    private const int SmallestCapacity = 256;
    private const int LargestDoubledCapacity = 0x3FFFFFFF;
    private const int HeaderSize = 2 * sizeof(int);
    private const int LargestValueSize = 4 * sizeof(int);

    private static Dictionary<Type, MethodInfo>? _methods;

    private byte[] _buffer;
    private int _position;
    private int _length;

    public SerializationWriter(int capacity)
    {
        if (capacity < 0) throw NegativeCapacity();

        _buffer = new byte[capacity <= SmallestCapacity ? SmallestCapacity : GrownCapacity(SmallestCapacity, capacity)];
    }

    /// <summary>Writes into <paramref name="buffer"/> itself, whose first <paramref name="length"/> bytes are output already.</summary>
    public SerializationWriter(byte[] buffer, int length)
    {
        _buffer = buffer;
        _length = length;
    }

    /// <summary>The number of output bytes: the end of the furthest write since the last <see cref="Clear"/>.</summary>
    public int Length => _length;

    /// <summary>The buffer itself, of which the first <see cref="Length"/> bytes count. Growing replaces it, so take it last.</summary>
    public byte[] GetBuffer() => _buffer;

    /// <summary>A reader over the same buffer, not a copy.</summary>
    public SerializationReader GetReader() => new(_buffer, _length);

    public void CopyTo(Stream stream) => stream.Write(_buffer, 0, _length);

    /// <summary>The operation that writes a field of exactly this type, or null.</summary>
    public static MethodInfo? GetWriterMethod(Type type)
    {
        _methods ??= typeof(SerializationWriter).GetMethods()
            .Where(method => method.Name.EndsWith("Field") && !method.IsGenericMethod && method.GetParameters().Length == 2)
            .ToDictionary(method => method.GetParameters()[1].ParameterType);
        return _methods.GetValueOrDefault(type);
    }

    /// <summary>Makes room for so many bytes in all and, if asked, counts them as output; new ones are zero.</summary>
    public void EnsureSize(int size, bool setLength)
    {
        if ((uint)size > (uint)_buffer.Length) Grow(size);
        if (!setLength || size <= _length) return;

        // The buffer may hold the end of an earlier, longer save.
        _buffer.AsSpan(_length, size - _length).Clear();
        _length = size;
    }

    public int GetPosition() => _position;

    public void SetPosition(int position)
    {
        EnsureSize(position, setLength: true);
        _position = position;
    }

    /// <summary>Moves on without writing, to reserve room that is filled later.</summary>
    public void OffsetPosition(int offset) => SetPosition(_position + offset);

    public void GoToEnd() => _position = _length;

    public void SetLength(int length) => _length = length;

    public void Clear()
    {
        _position = 0;
        _length = 0;
    }

    /// <summary>Overwrites four output bytes, wherever the position is.</summary>
    public void WriteIntAt(int bufferPosition, int value) =>
        MemoryMarshal.Write(_buffer.AsSpan(0, _length).Slice(bufferPosition, sizeof(int)), value);

    public void WriteUIntAt(int bufferPosition, uint value) => WriteIntAt(bufferPosition, (int)value);

    /// <summary>Begins the record of an object and returns where its content starts; its length stands before that.</summary>
    internal int BeginRecord(int identifier, long typeId)
    {
        ref byte header = ref Advance(2 * sizeof(int) + sizeof(long));
        Unsafe.WriteUnaligned(ref header, identifier);
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref header, sizeof(int)), typeId);
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref header, sizeof(int) + sizeof(long)), 0);
        return _position;
    }

    /// <summary>Reserves a record's header and returns where its content starts; <see cref="EndObject"/> wants that number.</summary>
    public int BeginObject()
    {
        Advance(HeaderSize);
        return _position;
    }

    public void EndObject(int hash, int startPosition)
    {
        WriteIntAt(startPosition - HeaderSize, hash);
        WriteIntAt(startPosition - sizeof(int), _position - startPosition);
    }

    public void WriteInt(int value) => WritePlain(value);

    public void WriteUInt(uint value) => WritePlain(value);

    public void WriteLong(long value) => WritePlain(value);

    public void WriteFloat(float value) => WritePlain(value);

    public void WriteBool(bool value) => WritePlain(value);

    public void WriteByte(byte value) => WritePlain(value);

    public void WriteVector2(Vector2 value) => WritePlain(value);

    public void WriteVector4(Vector4 value) => WritePlain(value);

    public void WriteRect(Rect value) => WritePlain(value);

    public void WriteByteArray(byte[]? values) => WriteArray(values);

    public void WriteUShortArray(ushort[]? values) => WriteArray(values);

    public void WriteIntArray(int[]? values) => WriteArray(values);

    public void WriteUIntArray(uint[]? values) => WriteArray(values);

    public void WriteIntList(List<int>? values) => WriteList(values);

    public void WriteUIntList(List<uint>? values) => WriteList(values);

    public void WriteVector2Array(Vector2[]? values) => WriteArray(values);

    /// <summary>Writes the first <paramref name="length"/> bytes as they are, without a length in front.</summary>
    public void Write(byte[] bytes, int length) =>
        bytes.AsSpan(0, length).CopyTo(MemoryMarshal.CreateSpan(ref Advance(length), length));

    /// <summary>Writes a length and UTF-8. Half a surrogate pair becomes the replacement character: no text stops a save.</summary>
    public void WriteString(string? value)
    {
        if (value is null)
        {
            WriteInt(-1);
            return;
        }

        int start = _position + sizeof(int);
        int most = start + Encoding.UTF8.GetMaxByteCount(value.Length);
        if ((uint)most > (uint)_buffer.Length) Grow(most);

        int bytes = Encoding.UTF8.GetBytes(value, _buffer.AsSpan(start));
        WriteInt(bytes);
        Advance(bytes);
    }

    private void WritePlain<T>(T value) where T : unmanaged =>
        Unsafe.WriteUnaligned(ref Advance(Unsafe.SizeOf<T>()), value);

    private void WriteArray<T>(T[]? values) where T : unmanaged
    {
        if (values is null)
        {
            WriteInt(-1);
            return;
        }

        WriteSpan<T>(values);
    }

    private void WriteList<T>(List<T>? values) where T : unmanaged
    {
        if (values is null)
        {
            WriteInt(-1);
            return;
        }

        WriteSpan<T>(CollectionsMarshal.AsSpan(values));
    }

    private void WriteSpan<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        ReadOnlySpan<byte> bytes = MemoryMarshal.AsBytes(values);
        WriteInt(bytes.Length);
        bytes.CopyTo(MemoryMarshal.CreateSpan(ref Advance(bytes.Length), bytes.Length));
    }

    /// <summary>Makes room for so many bytes, counts them as output and returns the first of them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ref byte Advance(int count)
    {
        int start = _position;
        int end = start + count;
        if ((uint)end > (uint)_buffer.Length) Grow(end);

        _position = end;
        if (_length < end) _length = end;

        return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), start);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Grow(int size)
    {
        if (size < 0) throw NegativeCapacity();

        byte[] grown = new byte[GrownCapacity(_buffer.Length, size)];
        _buffer.AsSpan(0, _length).CopyTo(grown);
        _buffer = grown;
    }

    private static int GrownCapacity(int capacity, int size) =>
        (int)Math.Max(Math.Min((uint)capacity * 2, LargestDoubledCapacity), (uint)size);

    private static ArgumentOutOfRangeException NegativeCapacity() => new("capacity", "Capacity cannot be negative");
}
