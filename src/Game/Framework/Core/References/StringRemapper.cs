using FastSerializer;

namespace Framework.Core;

/// <summary>Finds a text again by its hash, once somebody has entered it.</summary>
public static class StringRemapper
{
    private static readonly Dictionary<long, string> _remapper = [];

    public static long Add(string str)
    {
        var id = GetHash(str);
        _remapper[id] = str;
        return id;
    }

    public static long GetHash(string str) => str.GetInt64Hash();

    public static string? GetFromId(long fileId) => _remapper.GetValueOrDefault(fileId);
}
