namespace Platform;

/// <summary>
/// Hashes that are written into saves and file names, so they may never change; the runtime's own differ from start to
/// start. All walk over UTF-16 units and wrap around.
/// </summary>
public static class NameHash
{
    private const int Seed = 23;
    private const int Factor = 31;

    /// <summary>For names of fields, rooms and shader properties; the low half of <see cref="Of64"/>.</summary>
    public static int Of32(string name) => unchecked((int)Of64(name));

    /// <summary>For ids of types.</summary>
    public static long Of64(string name)
    {
        long hash = Seed;
        foreach (var unit in name) hash = unchecked(hash * Factor + unit);
        return hash;
    }

    /// <summary>For names of cache folders alone. It ends at a unit of value 0.</summary>
    public static int OfFolder(string name)
    {
        const int start = 5381;
        const int spread = 1566083941;
        var (even, odd) = (start, start);
        for (var i = 0; i < name.Length && name[i] != 0; i++)
        {
            ref var half = ref i % 2 == 0 ? ref even : ref odd;
            half = unchecked(half * 33) ^ name[i];
        }

        return unchecked(even + odd * spread);
    }
}
