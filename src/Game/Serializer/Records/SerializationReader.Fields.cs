/*
 * Turns a record's payload into a single value, array, list or text, moving the shared _position
 * past what it reads. The public methods forward to generic helpers: fixed-size values and their
 * arrays and lists are copied as raw memory, while bool, decimal and Color pass through a stored
 * form. Texts are decoded one by one. Length -1 gives null and length 0 an empty result, except
 * for single values, whose length is not looked at. GetReaderMethod finds the parameterless,
 * non-generic methods by their ending "Field" and keys them by return type, so no two may return
 * the same type.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace FastSerializer;

/// <summary>
/// The payloads of keyed records. Each read starts at the record's length word, its key being read already.
/// The same operations read the writer's texts, arrays and lists without a key.
/// </summary>
public sealed partial class SerializationReader
{
    public bool ReadBoolField() => ReadField<StoredBool>().Value;
    public bool[]? ReadBoolArrayField() => ReadConvertedArray<bool, StoredBool>();
    public List<bool>? ReadBoolListField() => ReadConvertedList<bool, StoredBool>();

    public byte ReadByteField() => ReadField<byte>();
    public byte[]? ReadByteArrayField() => ReadArray<byte>();
    public List<byte>? ReadByteListField() => ReadList<byte>();

    public sbyte ReadSByteField() => ReadField<sbyte>();
    public sbyte[]? ReadSByteArrayField() => ReadArray<sbyte>();
    public List<sbyte>? ReadSByteListField() => ReadList<sbyte>();

    public char ReadCharField() => ReadField<char>();
    public char[]? ReadCharArrayField() => ReadArray<char>();
    public List<char>? ReadCharListField() => ReadList<char>();

    public short ReadShortField() => ReadField<short>();
    public short[]? ReadShortArrayField() => ReadArray<short>();
    public List<short>? ReadShortListField() => ReadList<short>();

    public ushort ReadUShortField() => ReadField<ushort>();
    public ushort[]? ReadUShortArrayField() => ReadArray<ushort>();
    public List<ushort>? ReadUShortListField() => ReadList<ushort>();

    public int ReadIntField() => ReadField<int>();
    public int[]? ReadIntArrayField() => ReadArray<int>();
    public List<int>? ReadIntListField() => ReadList<int>();

    public uint ReadUIntField() => ReadField<uint>();
    public uint[]? ReadUIntArrayField() => ReadArray<uint>();
    public List<uint>? ReadUIntListField() => ReadList<uint>();

    public long ReadLongField() => ReadField<long>();
    public long[]? ReadLongArrayField() => ReadArray<long>();
    public List<long>? ReadLongListField() => ReadList<long>();

    public ulong ReadULongField() => ReadField<ulong>();
    public ulong[]? ReadULongArrayField() => ReadArray<ulong>();
    public List<ulong>? ReadULongListField() => ReadList<ulong>();

    /// <summary>
    /// Floats come back as stored, NaN and infinities included. Bounding them is a separate step,
    /// done by Measures.CheckedNumber or Measures.Checked on the result.
    /// </summary>
    public float ReadFloatField() => ReadField<float>();
    public float[]? ReadFloatArrayField() => ReadArray<float>();
    public List<float>? ReadFloatListField() => ReadList<float>();

    public double ReadDoubleField() => ReadField<double>();
    public double[]? ReadDoubleArrayField() => ReadArray<double>();
    public List<double>? ReadDoubleListField() => ReadList<double>();

    public decimal ReadDecimalField() => ReadField<StoredDecimal>().Value;
    public decimal[]? ReadDecimalArrayField() => ReadConvertedArray<decimal, StoredDecimal>();
    public List<decimal>? ReadDecimalListField() => ReadConvertedList<decimal, StoredDecimal>();

    /// <summary>
    /// The struct's layout in memory is its layout in the file, so a field added, removed or moved
    /// in such a type changes what existing data is read as.
    /// </summary>
    public Vector2 ReadVector2Field() => ReadField<Vector2>();
    public Vector2[]? ReadVector2ArrayField() => ReadArray<Vector2>();
    public List<Vector2>? ReadVector2ListField() => ReadList<Vector2>();

    public Vector2Int ReadVector2IntField() => ReadField<Vector2Int>();
    public Vector2Int[]? ReadVector2IntArrayField() => ReadArray<Vector2Int>();
    public List<Vector2Int>? ReadVector2IntListField() => ReadList<Vector2Int>();

    public Vector3 ReadVector3Field() => ReadField<Vector3>();
    public Vector3[]? ReadVector3ArrayField() => ReadArray<Vector3>();
    public List<Vector3>? ReadVector3ListField() => ReadList<Vector3>();

    public Vector3Int ReadVector3IntField() => ReadField<Vector3Int>();
    public Vector3Int[]? ReadVector3IntArrayField() => ReadArray<Vector3Int>();
    public List<Vector3Int>? ReadVector3IntListField() => ReadList<Vector3Int>();

    public Vector4 ReadVector4Field() => ReadField<Vector4>();
    public Vector4[]? ReadVector4ArrayField() => ReadArray<Vector4>();
    public List<Vector4>? ReadVector4ListField() => ReadList<Vector4>();

    public Quaternion ReadQuaternionField() => ReadField<Quaternion>();
    public Quaternion[]? ReadQuaternionArrayField() => ReadArray<Quaternion>();
    public List<Quaternion>? ReadQuaternionListField() => ReadList<Quaternion>();

    public Color ReadColorField() => ReadField<StoredColor>().Value;
    public Color[]? ReadColorArrayField() => ReadConvertedArray<Color, StoredColor>();
    public List<Color>? ReadColorListField() => ReadConvertedList<Color, StoredColor>();

    public Color32 ReadColor32Field() => ReadField<Color32>();
    public Color32[]? ReadColor32ArrayField() => ReadArray<Color32>();
    public List<Color32>? ReadColor32ListField() => ReadList<Color32>();

    public Rect ReadRectField() => ReadField<Rect>();
    public Rect[]? ReadRectArrayField() => ReadArray<Rect>();
    public List<Rect>? ReadRectListField() => ReadList<Rect>();

    public RectInt ReadRectIntField() => ReadField<RectInt>();
    public RectInt[]? ReadRectIntArrayField() => ReadArray<RectInt>();
    public List<RectInt>? ReadRectIntListField() => ReadList<RectInt>();

    /// <summary>Null for length -1, "" for length 0.</summary>
    public string? ReadStringField()
    {
        int length = ReadLength();
        return length < 0 ? null : ReadText(length);
    }

    public string[]? ReadStringArrayField()
    {
        int count = ReadTextCount(out int end);
        if (count < 0) return null;
        if (count == 0) return [];

        // ReadCount has already held the count against the payload, at four bytes or more per
        // text, so a damaged count cannot ask for a huge array here.
        var texts = new string[count];
        ReadTexts(texts, end);
        return texts;
    }

    public List<string>? ReadStringListField()
    {
        int count = ReadTextCount(out int end);
        if (count < 0) return null;

        List<string> texts = NewList(count, out Span<string> elements);
        ReadTexts(elements, end);
        return texts;
    }

    /// <summary>
    /// The element size is that of the enum's underlying type: 12 bytes give 3 values of an int
    /// enum but 12 of a byte enum. Numbers without a name in the enum are let through. Being
    /// generic, these two are not found by GetReaderMethod.
    /// </summary>
    public T[]? ReadEnumArrayField<T>() where T : unmanaged, Enum => ReadArray<T>();
    public List<T>? ReadEnumListField<T>() where T : unmanaged, Enum => ReadList<T>();

    /// <summary>A single value of fixed size. Its length word says nothing new and is stepped over.</summary>
    private T ReadField<T>() where T : unmanaged
    {
        // One bounds check covers length word and value: for an int, 8 bytes are passed and the
        // value lies at offset 4. The position moves by the size of T whatever the length word
        // says; a caller that then sets it to GetEndOfField's result lands on the record's stated
        // end.
        ref byte record = ref Advance(sizeof(int) + Unsafe.SizeOf<T>());
        return Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref record, sizeof(int)));
    }

    private T[]? ReadArray<T>() where T : unmanaged
    {
        int count = ReadElementCount<T>();
        if (count < 0) return null;
        if (count == 0) return [];

        // The array may start with garbage because ReadElements overwrites all of it, or throws
        // before the array is handed out.
        T[] values = GC.AllocateUninitializedArray<T>(count);
        ReadElements<T>(values);
        return values;
    }

    private List<T>? ReadList<T>() where T : unmanaged
    {
        int count = ReadElementCount<T>();
        if (count < 0) return null;

        List<T> values = NewList(count, out Span<T> elements);
        ReadElements(elements);
        return values;
    }

    private T[]? ReadConvertedArray<T, TStored>() where TStored : unmanaged, IStoredForm<T, TStored>
    {
        // Counted by the size of the stored form, not of T, since the two may differ.
        int count = ReadElementCount<TStored>();
        if (count < 0) return null;
        if (count == 0) return [];

        var values = new T[count];
        ReadConvertedElements<T, TStored>(values);
        return values;
    }

    private List<T>? ReadConvertedList<T, TStored>() where TStored : unmanaged, IStoredForm<T, TStored>
    {
        int count = ReadElementCount<TStored>();
        if (count < 0) return null;

        List<T> values = NewList(count, out Span<T> elements);
        ReadConvertedElements<T, TStored>(elements);
        return values;
    }

    /// <summary>
    /// Makes a list that already has its full count and hands out its own memory as a span, so
    /// elements are written in place without Add. The caller must fill the whole span, and must do
    /// so before the list grows, as growing moves the list to another array.
    /// </summary>
    private static List<T> NewList<T>(int count, out Span<T> elements)
    {
        var list = new List<T>(count);
        // AsSpan covers only the list's count, not its capacity; without this step the span would
        // be empty.
        CollectionsMarshal.SetCount(list, count);
        elements = CollectionsMarshal.AsSpan(list);
        return list;
    }

    /// <summary>The number of whole elements in the payload, -1 for null.</summary>
    internal int ReadElementCount<T>() where T : unmanaged
    {
        int length = ReadLength();
        // Rounds down: 10 bytes of ints give 2 elements, and the last 2 bytes stay unread until
        // the caller moves on to the end of the record.
        return length < 0 ? -1 : length / Unsafe.SizeOf<T>();
    }

    private void ReadElements<T>(Span<T> values) where T : unmanaged
    {
        Span<byte> bytes = MemoryMarshal.AsBytes(values);
        // A plain copy, so the elements are taken in the machine's own byte order. Take throws
        // before anything is copied if the bytes are not there.
        Take(bytes.Length).CopyTo(bytes);
    }

    private void ReadConvertedElements<T, TStored>(Span<T> values) where TStored : unmanaged, IStoredForm<T, TStored>
    {
        foreach (ref T value in values)
        {
            // Assigning through the ref writes straight into the array or list behind the span.
            value = ReadPlain<TStored>().Value;
        }
    }

    /// <summary>The number of texts that follow, -1 for null. An empty container ends at its length word.</summary>
    private int ReadTextCount(out int end)
    {
        int length = ReadLength();
        end = _position + length;
        // Lengths -1 and 0 are returned as the count itself, and then end is of no use to the
        // callers. Otherwise the count word comes first: with length 20, 16 bytes are left after
        // it, so a count above 4 is refused.
        return length < 1 ? length : ReadCount(sizeof(int), end);
    }

    private void ReadTexts(Span<string> texts, int end)
    {
        foreach (ref string text in texts)
        {
            int length = ReadLength();
            // ReadLength has only compared the length with the whole data. This keeps a text
            // inside its own container: with end at 40 and the position at 30, a length of 12 is
            // refused even if the data goes on to 100.
            if (length > end - _position) throw DamagedDataException.BadLength(_position - sizeof(int), length);

            // A null mark among texts becomes "", so the elements are never null.
            text = length < 0 ? "" : ReadText(length);
        }
    }

    private string ReadText(int length)
    {
        // Kept for the error message, because Take has moved the position on by the time decoding
        // fails.
        int start = _position;
        try
        {
            // StrictUtf8 throws on invalid bytes instead of putting replacement characters in
            // their place, so damage is reported and not passed on as altered text.
            return StrictUtf8.GetString(Take(length));
        }
        catch (DecoderFallbackException error)
        {
            throw DamagedDataException.BadText(start, error);
        }
    }
}
