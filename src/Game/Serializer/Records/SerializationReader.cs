using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace FastSerializer;

/// <summary>
/// Reads what <see cref="SerializationWriter"/> wrote. The bytes may come from another game or be damaged, so every
/// length is compared with what is left before it is used; a <see cref="DamagedDataException"/> says what is wrong.
/// </summary>
/// <remarks>
/// One object's records are read like this, in whatever order they come; fields without a record keep their value:
/// <code>
/// while (reader.InObject(end))
/// {
///     int key = reader.ReadInt();
///     int next = reader.GetEndOfField(end);
///     switch (key)
///     {
///         case 0x184CAD3: action.duration = reader.ReadFloatField(); break;
///     }
///     reader.SetPosition(next);
/// }
/// </code>
/// </remarks>
public sealed partial class SerializationReader
{
    private static readonly UTF8Encoding StrictUtf8 = new(false, throwOnInvalidBytes: true);

    private static Dictionary<Type, MethodInfo>? _methods;

    private byte[] _buffer;
    private int _position;

    /// <summary>A reader without data, to be given some with <see cref="Reset"/>.</summary>
    public SerializationReader() : this([], 0)
    {
    }

    public SerializationReader(byte[] buffer, int length)
    {
        _buffer = buffer;
        Reset(buffer, length);
    }

    /// <summary>Where the data ends. The buffer may be longer.</summary>
    public int Length { get; private set; }

    /// <summary>Something in these bytes could not be read and was left out. Keep a copy before writing over the file.</summary>
    public bool HasSkipped { get; internal set; }

    /// <summary>A place, size or speed was read that no room could hold.</summary>
    public bool HasImpossibleMeasure { get; set; }

    public byte[] GetBuffer() => _buffer;

    public void Reset(byte[] buffer, int length)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, buffer.Length);
        _buffer = buffer;
        Length = length;
        HasSkipped = false;
        _position = 0;
    }

    /// <summary>The operation that reads a field of exactly this type, or null.</summary>
    public static MethodInfo? GetReaderMethod(Type type)
    {
        _methods ??= typeof(SerializationReader).GetMethods()
            .Where(method => method.Name.EndsWith("Field") && !method.IsGenericMethod && method.GetParameters().Length == 0
                && method.ReturnType != typeof(void))
            .ToDictionary(method => method.ReturnType);
        return _methods.GetValueOrDefault(type);
    }

    public int GetPosition() => _position;

    public void SetPosition(int position)
    {
        if ((uint)position > (uint)Length) throw DamagedDataException.EndOfData(_position, (long)position - _position, Length);

        _position = position;
    }

    public void OfsetPosition(int position) => SetPosition(_position + position);

    public bool InObject(int end) => _position < end;

    /// <summary>Reads the length of a nested object and returns where it ends, or -1 for null.</summary>
    public int GetEndOfObject()
    {
        int length = ReadLength();
        return length < 0 ? -1 : _position + length;
    }

    /// <summary>Where the record whose key was just read ends; the position stays. It must lie within its object.</summary>
    public int GetEndOfField(int end)
    {
        int start = _position;
        int length = ReadLength();
        int fieldEnd = _position + Math.Max(length, 0);
        _position = start;
        return fieldEnd <= end ? fieldEnd : throw DamagedDataException.BadLength(start, length);
    }

    /// <summary>Skips the record whose key was just read.</summary>
    public void IgnoreField() => _position = GetEndOfField(Length);

    public int ReadInt() => ReadPlain<int>();

    public uint ReadUInt() => ReadPlain<uint>();

    public long ReadLong() => ReadPlain<long>();

    public float ReadFloat() => ReadPlain<float>();

    public bool ReadBool() => ReadPlain<StoredBool>().Value;

    public byte ReadByte() => ReadPlain<byte>();

    public Vector2 ReadVector2() => ReadPlain<Vector2>();

    public Vector4 ReadVector4() => ReadPlain<Vector4>();

    public Rect ReadRect() => ReadPlain<Rect>();

    /// <summary>Fills the first <paramref name="length"/> bytes of <paramref name="bytes"/> and returns it.</summary>
    public byte[] ReadBytes(byte[] bytes, int length)
    {
        Take(length).CopyTo(bytes);
        return bytes;
    }

    private T ReadPlain<T>() where T : unmanaged
    {
        ref byte start = ref Advance(Unsafe.SizeOf<T>());
        return Unsafe.ReadUnaligned<T>(ref start);
    }

    /// <summary>A length word: -1, or a number of bytes that the data still holds.</summary>
    private int ReadLength()
    {
        int length = ReadInt();
        if (length < -1 || length > Length - _position) throw DamagedDataException.BadLength(_position - sizeof(int), length);

        return length;
    }

    /// <summary>An element count, which the bytes up to <paramref name="end"/> can hold at that size or more each.</summary>
    internal int ReadCount(int smallestElement, int end)
    {
        int count = ReadInt();
        if (count < 0 || count > (end - _position) / smallestElement) throw DamagedDataException.BadCount(_position - sizeof(int), count);

        return count;
    }

    private ReadOnlySpan<byte> Take(int count) => MemoryMarshal.CreateReadOnlySpan(ref Advance(count), count);

    /// <summary>Moves past so many bytes, which must be there, and returns the first of them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ref byte Advance(int count)
    {
        int start = _position;
        if ((uint)count > (uint)(Length - start)) throw DamagedDataException.EndOfData(start, count, Length);

        _position = start + count;
        return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), start);
    }
}
