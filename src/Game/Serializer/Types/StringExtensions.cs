namespace FastSerializer;

/// <summary>The name hashes that saves are built on: field keys, type ids and the names of room files.</summary>
public static class StringExtensions
{
    /// <summary>The low half of <see cref="GetInt64Hash"/>.</summary>
    public static int GetInt32Hash(this string text) => NameHash.Of32(text);

    public static long GetInt64Hash(this string text) => NameHash.Of64(text);
}
