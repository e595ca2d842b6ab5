namespace FastSerializer;

/// <summary>The bytes of a value that is not stored as it lies in memory.</summary>
internal interface IStoredForm<T, TSelf> where TSelf : unmanaged, IStoredForm<T, TSelf>
{
    T Value { get; }

    static abstract TSelf Of(T value);
}

/// <summary>One byte, of which only 1 means true.</summary>
internal readonly struct StoredBool(byte value) : IStoredForm<bool, StoredBool>
{
    public bool Value => value == 1;

    public static StoredBool Of(bool value) => new(value ? (byte)1 : (byte)0);
}

/// <summary>Four floats, alpha first.</summary>
internal readonly struct StoredColor(float a, float r, float g, float b) : IStoredForm<Color, StoredColor>
{
    public Color Value => new(r, g, b, a);

    public static StoredColor Of(Color value) => new(value.a, value.r, value.g, value.b);
}

/// <summary>The low, middle and high word of the digits, then the word with scale and sign.</summary>
internal readonly struct StoredDecimal(int low, int middle, int high, int flags) : IStoredForm<decimal, StoredDecimal>
{
    private const int SignAndScale = unchecked((int)0x80FF0000);

    public decimal Value
    {
        get
        {
            int scale = (flags >> 16) & 0xFF;
            if ((flags & ~SignAndScale) != 0 || scale > 28)
            {
                throw DamagedDataException.BadDecimal(flags);
            }

            return new decimal(low, middle, high, flags < 0, (byte)scale);
        }
    }

    public static StoredDecimal Of(decimal value)
    {
        Span<int> words = stackalloc int[4];
        decimal.GetBits(value, words);
        return new StoredDecimal(words[0], words[1], words[2], words[3]);
    }
}
