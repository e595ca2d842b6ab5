/*
 * Builds the errors raised when saved data fails a check, one factory per kind of damage, each
 * wording its own message. The constructor is private, so an instance comes only from these
 * factories and the wording stays in one place.
 */
namespace FastSerializer;

/// <summary>Saved bytes that cannot be what the game once wrote: cut off, overwritten, or of another kind of file.</summary>
public sealed class DamagedDataException : Exception
{
    private DamagedDataException(string message, Exception? inner = null) : base(message, inner)
    {
    }

    /// <summary>
    /// The amount is a long because SetPosition passes the difference of two ints, which an int may
    /// not hold.
    /// </summary>
    internal static DamagedDataException EndOfData(int position, long wanted, int length) =>
        new($"{wanted} bytes wanted at {position}, but the data ends at {length}");

    internal static DamagedDataException BadLength(int position, int length) =>
        new($"A length of {length} at {position}");

    internal static DamagedDataException BadCount(int position, int count) =>
        new($"A count of {count} at {position}, more than the bytes behind it can hold");

    internal static DamagedDataException BadText(int position, Exception inner) =>
        new($"The text at {position} is not UTF-8", inner);

    internal static DamagedDataException BadDecimal(int flags) =>
        new($"A decimal number with the flags {flags:X8}");

    internal static DamagedDataException ImpossibleMeasure() =>
        new("A place, size or speed that no room could hold");
}
