using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>
/// Places, sizes and speeds in files. One that no room could hold makes its file damaged. So that no slip of the game's
/// own ever costs a room, such a number is never written: the nearest possible one is.
/// </summary>
/// <remarks>The types given are made of nothing but floats.</remarks>
public static class Measures
{
    private const float Largest = 1e6f;

    /// <summary>A lone number of the game's may as well be a date in seconds.</summary>
    private const float LargestNumber = 1e12f;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Storable<T>(T value) where T : unmanaged
    {
        Bound(new Span<T>(ref value));
        return value;
    }

    public static T[]? Storable<T>(T[]? values) where T : unmanaged
    {
        T[]? copy = values?[..];
        Bound<T>(copy);
        return copy;
    }

    /// <summary>What was just read. The reader is told when it is impossible, and the result does no harm.</summary>
    public static T Checked<T>(T value, SerializationReader reader) where T : unmanaged
    {
        if (Bound(new Span<T>(ref value))) reader.HasImpossibleMeasure = true;
        return value;
    }

    public static T[]? Checked<T>(T[]? values, SerializationReader reader) where T : unmanaged
    {
        if (Bound<T>(values)) reader.HasImpossibleMeasure = true;
        return values;
    }

    /// <summary>For a float of which nobody knows what it measures. It may also be endless, which says "never".</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float StorableNumber(float value) =>
        MathF.Abs(value) is <= LargestNumber or >= float.MaxValue ? value : Nearest(value, LargestNumber);

    public static float CheckedNumber(float value, SerializationReader reader)
    {
        float storable = StorableNumber(value);
        if (storable != value) reader.HasImpossibleMeasure = true;
        return storable;
    }

    /// <returns>Whether anything had to be changed.</returns>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Bound<T>(Span<T> values) where T : unmanaged
    {
        bool hasChanged = false;
        foreach (ref float number in MemoryMarshal.Cast<T, float>(values))
        {
            // The lowest of all numbers says of a setting that it is not set.
            if (MathF.Abs(number) <= Largest || number == float.MinValue) continue;

            number = Nearest(number, Largest);
            hasChanged = true;
        }

        return hasChanged;
    }

    private static float Nearest(float number, float largest) => float.IsNaN(number) ? 0 : MathF.CopySign(largest, number);
}
