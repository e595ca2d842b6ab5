using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Finds types that a saved file could not tell apart, or whose code would stand in one place.</summary>
internal static class EqualTypes
{
    /// <summary>Those that go without code, so that the mistake is told at their own source alone.</summary>
    public static IEnumerable<string> Later(IReadOnlyList<TypeEntry> types) => Find(types).Select(pair => pair.Second);

    public static IEnumerable<Mistake> Find(IReadOnlyList<TypeEntry> types, IEnumerable<(string FullName, Place Place)> places)
    {
        var twins = Find(types).ToArray();
        if (twins.Length == 0)
            return [];

        var known = places.GroupBy(entry => entry.FullName).ToDictionary(same => same.Key, same => same.First().Place);
        return twins.Select(pair =>
        {
            // A twin in the layer cannot be shown; the game's own type can.
            Place place = known.TryGetValue(pair.Second, out Place? second) ? second : known[pair.First];
            return new Mistake(Mistakes.EqualTypes, place, new EquatableArray<string>([pair.First, pair.Second]));
        });
    }

    private static IEnumerable<(string First, string Second)> Find(IReadOnlyList<TypeEntry> types) =>
        Twins(types, type => type.Id).Concat(Twins(types, type => type.FileName.ToLowerInvariant())).Distinct();

    private static IEnumerable<(string First, string Second)> Twins<T>(IReadOnlyList<TypeEntry> types, Func<TypeEntry, T> sign) =>
        types.GroupBy(sign).SelectMany(same => same.Skip(1).Select(other => (same.First().FullName, other.FullName)));
}
