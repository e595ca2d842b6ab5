/*
 * Writes records into the shared _buffer at _position, each a four-byte key, a four-byte payload
 * length and the payload. Single values go out one at a time through WriteField, or in a batch
 * where BeginFields makes room once, PutField hands a reference along and EndFields sets the
 * position. Arrays and lists are written raw, except that bool, decimal and Color are converted to
 * a stored form and texts are wrapped as an object with a count. Length -1 means null and 0 empty.
 * SerializationReader's field methods expect these same layouts, so a change here needs its match
 * there.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>The keyed records: per kind a single value, an array and a list. An array and a list give the same bytes.</summary>
public sealed partial class SerializationWriter
{
    /// <summary>
    /// The header is the whole record. The reader takes -1 for null, and its GetEndOfField counts
    /// it as a payload of no bytes.
    /// </summary>
    public void WriteNullField(int hash) => WriteHashAndLength(hash, -1);

    /// <summary>
    /// Unlike -1, a length of 0 is read back as an empty array, list or text, not as null.
    /// </summary>
    public void WriteEmptyArrayField(int hash) => WriteHashAndLength(hash, 0);

    /// <summary>An object reference that leads nowhere.</summary>
    public void WriteIntZeroField(int hash) => WriteIntField(hash, 0);

    /// <summary>A record's header; the caller writes the payload after it.</summary>
    public void WriteHashAndLength(int hash, int length)
    {
        // The length is taken on trust: the caller must write exactly that many bytes next,
        // because the reader finds the following record by it.
        ref byte header = ref Advance(HeaderSize);
        Unsafe.WriteUnaligned(ref header, hash);
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref header, sizeof(int)), length);
    }

    /// <summary>
    /// Several single values one after the other, which is most of what a thing has: they share the look at the buffer.
    /// Nothing else may be written until <see cref="EndFields"/> gets what the last <c>PutField</c> returned.
    /// </summary>
    public ref byte BeginFields(int count)
    {
        // Reserves for the worst case, as PutField checks no bounds itself. The count must
        // therefore be at least the number of PutField calls that follow, and no value may be
        // larger than LargestValueSize.
        int end = _position + count * (HeaderSize + LargestValueSize);
        // Compared as unsigned, so an end that has overflowed to a negative number also counts as
        // too large and goes to Grow.
        if ((uint)end > (uint)_buffer.Length) Grow(end);
        // Taken only after Grow, so that it points into the buffer now in use. The position itself
        // stays where it is until EndFields.
        return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), _position);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ref byte PutField<T>(ref byte at, int hash, T value) where T : unmanaged
    {
        // Key and length go out in one eight-byte write: on a little-endian machine the low half,
        // the key, comes first, as in WriteHashAndLength. The cast to uint keeps a negative key
        // from spilling its sign into the length: key -1 with an int value gives
        // 0x00000004FFFFFFFF, where a sign-extended key would turn the length into -1.
        Unsafe.WriteUnaligned(ref at, (uint)hash | (long)Unsafe.SizeOf<T>() << 32);
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref at, HeaderSize), value);
        // Points just behind the value, where the next record starts; after an int that is 12
        // bytes on. The caller must pass this on to the next PutField, or the next record
        // overwrites this one.
        return ref Unsafe.Add(ref at, HeaderSize + Unsafe.SizeOf<T>());
    }

    /// <summary>
    /// For a bool argument the compiler prefers this overload to the generic one, which would write
    /// the raw memory. Naming the type argument, as in PutField&lt;bool&gt;, would go round the
    /// conversion. The same holds for Color and decimal below.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ref byte PutField(ref byte at, int hash, bool value) => ref PutField(ref at, hash, StoredBool.Of(value));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ref byte PutField(ref byte at, int hash, Color value) => ref PutField(ref at, hash, StoredColor.Of(value));

    public static ref byte PutField(ref byte at, int hash, decimal value) => ref PutField(ref at, hash, StoredDecimal.Of(value));

    public void EndFields(ref byte end)
    {
        // The distance from the start of the buffer is the new position: from 100, three int
        // fields lead to 136. It makes sense only if the reference still points into the current
        // _buffer, so nothing may have replaced that buffer since BeginFields.
        _position = (int)Unsafe.ByteOffset(ref MemoryMarshal.GetArrayDataReference(_buffer), ref end);
        // The length only ever rises here, so fields written over an earlier part do not cut off
        // what lies behind them.
        if (_length < _position) _length = _position;
    }

    public void WriteBoolField(int hash, bool value) => WriteField(hash, StoredBool.Of(value));
    /// <summary>
    /// A null array turns into an empty span, as does a null list in AsSpan, so whether it was null
    /// has to be passed separately or it would be stored as empty.
    /// </summary>
    public void WriteBoolArrayField(int hash, bool[]? values) => WriteConvertedField<bool, StoredBool>(hash, values is null, values);
    public void WriteBoolListField(int hash, List<bool>? values) => WriteConvertedField<bool, StoredBool>(hash, values is null, CollectionsMarshal.AsSpan(values));

    public void WriteByteField(int hash, byte value) => WriteField(hash, value);
    public void WriteByteArrayField(int hash, byte[]? values) => WriteArrayField(hash, values);
    public void WriteByteListField(int hash, List<byte>? values) => WriteListField(hash, values);

    public void WriteSByteField(int hash, sbyte value) => WriteField(hash, value);
    public void WriteSByteArrayField(int hash, sbyte[]? values) => WriteArrayField(hash, values);
    public void WriteSByteListField(int hash, List<sbyte>? values) => WriteListField(hash, values);

    public void WriteCharField(int hash, char value) => WriteField(hash, value);
    public void WriteCharArrayField(int hash, char[]? values) => WriteArrayField(hash, values);
    public void WriteCharListField(int hash, List<char>? values) => WriteListField(hash, values);

    public void WriteShortField(int hash, short value) => WriteField(hash, value);
    public void WriteShortArrayField(int hash, short[]? values) => WriteArrayField(hash, values);
    public void WriteShortListField(int hash, List<short>? values) => WriteListField(hash, values);

    public void WriteUShortField(int hash, ushort value) => WriteField(hash, value);
    public void WriteUShortArrayField(int hash, ushort[]? values) => WriteArrayField(hash, values);
    public void WriteUShortListField(int hash, List<ushort>? values) => WriteListField(hash, values);

    public void WriteIntField(int hash, int value) => WriteField(hash, value);
    public void WriteIntArrayField(int hash, int[]? values) => WriteArrayField(hash, values);
    public void WriteIntListField(int hash, List<int>? values) => WriteListField(hash, values);

    public void WriteUIntField(int hash, uint value) => WriteField(hash, value);
    public void WriteUIntArrayField(int hash, uint[]? values) => WriteArrayField(hash, values);
    public void WriteUIntListField(int hash, List<uint>? values) => WriteListField(hash, values);

    public void WriteLongField(int hash, long value) => WriteField(hash, value);
    public void WriteLongArrayField(int hash, long[]? values) => WriteArrayField(hash, values);
    public void WriteLongListField(int hash, List<long>? values) => WriteListField(hash, values);

    public void WriteULongField(int hash, ulong value) => WriteField(hash, value);
    public void WriteULongArrayField(int hash, ulong[]? values) => WriteArrayField(hash, values);
    public void WriteULongListField(int hash, List<ulong>? values) => WriteListField(hash, values);

    /// <summary>
    /// The value is written as given, NaN included. Bounding it with Measures.StorableNumber or
    /// Measures.Storable is up to the caller.
    /// </summary>
    public void WriteFloatField(int hash, float value) => WriteField(hash, value);
    public void WriteFloatArrayField(int hash, float[]? values) => WriteArrayField(hash, values);
    public void WriteFloatListField(int hash, List<float>? values) => WriteListField(hash, values);

    public void WriteDoubleField(int hash, double value) => WriteField(hash, value);
    public void WriteDoubleArrayField(int hash, double[]? values) => WriteArrayField(hash, values);
    public void WriteDoubleListField(int hash, List<double>? values) => WriteListField(hash, values);

    public void WriteDecimalField(int hash, decimal value) => WriteField(hash, StoredDecimal.Of(value));
    public void WriteDecimalArrayField(int hash, decimal[]? values) => WriteConvertedField<decimal, StoredDecimal>(hash, values is null, values);
    public void WriteDecimalListField(int hash, List<decimal>? values) => WriteConvertedField<decimal, StoredDecimal>(hash, values is null, CollectionsMarshal.AsSpan(values));

    /// <summary>
    /// Written as the struct lies in memory, so the order and types of its fields are part of the
    /// file format.
    /// </summary>
    public void WriteVector2Field(int hash, Vector2 value) => WriteField(hash, value);
    public void WriteVector2ArrayField(int hash, Vector2[]? values) => WriteArrayField(hash, values);
    public void WriteVector2ListField(int hash, List<Vector2>? values) => WriteListField(hash, values);

    public void WriteVector2IntField(int hash, Vector2Int value) => WriteField(hash, value);
    public void WriteVector2IntArrayField(int hash, Vector2Int[]? values) => WriteArrayField(hash, values);
    public void WriteVector2IntListField(int hash, List<Vector2Int>? values) => WriteListField(hash, values);

    public void WriteVector3Field(int hash, Vector3 value) => WriteField(hash, value);
    public void WriteVector3ArrayField(int hash, Vector3[]? values) => WriteArrayField(hash, values);
    public void WriteVector3ListField(int hash, List<Vector3>? values) => WriteListField(hash, values);

    public void WriteVector3IntField(int hash, Vector3Int value) => WriteField(hash, value);
    public void WriteVector3IntArrayField(int hash, Vector3Int[]? values) => WriteArrayField(hash, values);
    public void WriteVector3IntListField(int hash, List<Vector3Int>? values) => WriteListField(hash, values);

    public void WriteVector4Field(int hash, Vector4 value) => WriteField(hash, value);
    public void WriteVector4ArrayField(int hash, Vector4[]? values) => WriteArrayField(hash, values);
    public void WriteVector4ListField(int hash, List<Vector4>? values) => WriteListField(hash, values);

    public void WriteQuaternionField(int hash, Quaternion value) => WriteField(hash, value);
    public void WriteQuaternionArrayField(int hash, Quaternion[]? values) => WriteArrayField(hash, values);
    public void WriteQuaternionListField(int hash, List<Quaternion>? values) => WriteListField(hash, values);

    /// <summary>
    /// Single value, array and list share one stored form; ReadColorField and its companions undo
    /// the same one.
    /// </summary>
    public void WriteColorField(int hash, Color value) => WriteField(hash, StoredColor.Of(value));
    public void WriteColorArrayField(int hash, Color[]? values) => WriteConvertedField<Color, StoredColor>(hash, values is null, values);
    public void WriteColorListField(int hash, List<Color>? values) => WriteConvertedField<Color, StoredColor>(hash, values is null, CollectionsMarshal.AsSpan(values));

    /// <summary>
    /// Copied raw, unlike Color, so the two are not interchangeable for one key.
    /// </summary>
    public void WriteColor32Field(int hash, Color32 value) => WriteField(hash, value);
    public void WriteColor32ArrayField(int hash, Color32[]? values) => WriteArrayField(hash, values);
    public void WriteColor32ListField(int hash, List<Color32>? values) => WriteListField(hash, values);

    public void WriteRectField(int hash, Rect value) => WriteField(hash, value);
    public void WriteRectArrayField(int hash, Rect[]? values) => WriteArrayField(hash, values);
    public void WriteRectListField(int hash, List<Rect>? values) => WriteListField(hash, values);

    public void WriteRectIntField(int hash, RectInt value) => WriteField(hash, value);
    public void WriteRectIntArrayField(int hash, RectInt[]? values) => WriteArrayField(hash, values);
    public void WriteRectIntListField(int hash, List<RectInt>? values) => WriteListField(hash, values);

    public void WriteStringField(int hash, string? value)
    {
        // Only the key is written here. WriteString has to begin with the length word, since
        // ReadStringField looks for it straight after the key.
        WriteInt(hash);
        WriteString(value);
    }

    public void WriteStringArrayField(int hash, string?[]? values) => WriteStringsField(hash, values is null, values);
    public void WriteStringListField(int hash, List<string>? values) => WriteStringsField(hash, values is null, CollectionsMarshal.AsSpan(values));

    /// <summary>
    /// Elements have the width of the enum's underlying type, so changing that type makes existing
    /// arrays and lists read back wrongly.
    /// </summary>
    public void WriteEnumArrayField<T>(int hash, T[]? en) where T : unmanaged, Enum => WriteArrayField(hash, en);
    public void WriteEnumListField<T>(int hash, List<T>? en) where T : unmanaged, Enum => WriteListField(hash, en);

    private void WriteField<T>(int hash, T value) where T : unmanaged
    {
        // Room for the whole record is taken in one step. An int takes 12 bytes: key at 0, the
        // length 4 at offset 4, the value at 8. PutField must go on giving the same bytes, as the
        // reader does not tell the two apart.
        ref byte record = ref Advance(HeaderSize + Unsafe.SizeOf<T>());
        Unsafe.WriteUnaligned(ref record, hash);
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref record, sizeof(int)), Unsafe.SizeOf<T>());
        Unsafe.WriteUnaligned(ref Unsafe.Add(ref record, HeaderSize), value);
    }

    private void WriteArrayField<T>(int hash, T[]? values) where T : unmanaged
    {
        // The key comes first and the rest is the keyless form of an array, which the reader takes
        // up from its length word.
        WriteInt(hash);
        WriteArray(values);
    }

    private void WriteListField<T>(int hash, List<T>? values) where T : unmanaged
    {
        WriteInt(hash);
        WriteList(values);
    }

    private void WriteConvertedField<T, TStored>(int hash, bool isNull, ReadOnlySpan<T> values)
        where TStored : unmanaged, IStoredForm<T, TStored>
    {
        if (isNull)
        {
            WriteNullField(hash);
            return;
        }

        // Stored elements have a fixed size, so the length is known before any is written and need
        // not be filled in later. An empty span gives length 0 and the loop writes nothing, the
        // same bytes as WriteEmptyArrayField.
        WriteHashAndLength(hash, values.Length * Unsafe.SizeOf<TStored>());
        foreach (T value in values)
        {
            // Must write exactly the size of TStored that the length above was counted with.
            WritePlain(TStored.Of(value));
        }
    }

    private void WriteStringsField(int hash, bool isNull, ReadOnlySpan<string?> values)
    {
        // Neither case gets a count word: ReadTextCount returns a length below 1 as it stands and
        // reads no further.
        if (isNull || values.IsEmpty)
        {
            WriteHashAndLength(hash, isNull ? -1 : 0);
            return;
        }

        // The byte length of the texts is not known until they are encoded, so the record is
        // opened here and EndObject gets the start to close it with.
        int start = BeginObject();
        // The reader checks this count against the payload. For "ab" and "" that is 4 bytes of
        // count, 4 + 2 and 4 + 0, 14 in all; the 10 behind the count allow at most 2 texts, which
        // just fits.
        WriteInt(values.Length);
        foreach (string? value in values)
        {
            // A null among texts has no mark of its own, so it comes back as "".
            WriteString(value ?? "");
        }

        // Has to follow the last text, with nothing else written in between, because the record's
        // payload reaches from start to the current position.
        EndObject(hash, start);
    }
}
