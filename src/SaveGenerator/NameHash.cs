namespace SaveGenerator;

/// <summary>The name hashes of saved files. The game computes the same ones at run time; both are frozen.</summary>
internal static class NameHash
{
    public static int Int32(string text) => unchecked((int)Int64(text));

    public static long Int64(string text)
    {
        long hash = 23;
        foreach (char unit in text)
            hash = unchecked(hash * 31 + unit);
        return hash;
    }
}
