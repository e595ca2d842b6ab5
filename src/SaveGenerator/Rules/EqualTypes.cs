using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Finds types that a saved file could not tell apart.</summary>
internal static class EqualTypes
{
    public static IEnumerable<Mistake> Find(IReadOnlyList<TypeEntry> types, IEnumerable<(string FullName, Place Place)> places)
    {
        var twins = Twins(types, type => type.Id).Concat(Twins(types, type => type.NameKey)).Distinct().ToArray();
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

    private static IEnumerable<(string First, string Second)> Twins(IReadOnlyList<TypeEntry> types, Func<TypeEntry, long> number) =>
        types.GroupBy(number).SelectMany(same => same.Skip(1).Select(other => (same.First().FullName, other.FullName)));
}
