namespace FastSerializer;

/// <summary>The name hashes that saves are built on: field keys, type ids and the names of room files.</summary>
public static class StringExtensions
{
    private const int Seed = 23;
    private const int Factor = 31;

    /// <summary>The low half of <see cref="GetInt64Hash"/>.</summary>
    public static int GetInt32Hash(this string text)
    {
        int hash = Seed;
        foreach (char unit in text)
        {
            hash = unchecked(hash * Factor + unit);
        }

        return hash;
    }

    public static long GetInt64Hash(this string text)
    {
        long hash = Seed;
        foreach (char unit in text)
        {
            hash = unchecked(hash * Factor + unit);
        }

        return hash;
    }
}
