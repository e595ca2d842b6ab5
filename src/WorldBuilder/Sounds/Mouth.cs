namespace WorldBuilder.Sounds;

/// <summary>Makes a buzzing wave speak: "m a" opens a small mouth, "a u" closes it.</summary>
public sealed class Mouth(string vowels, double size)
{
    // Where a child's voice is loudest for each vowel, and how loud the upper two are.
    private static readonly Dictionary<char, double[]> s_vowels = new()
    {
        ['a'] = [950, 1550, 3100, 0.55, 0.16],
        ['e'] = [620, 2400, 3300, 0.35, 0.18],
        ['i'] = [370, 2900, 3700, 0.28, 0.16],
        ['o'] = [620, 1050, 3100, 0.45, 0.07],
        ['u'] = [420, 950, 2900, 0.25, 0.04],
        ['m'] = [290, 1100, 2500, 0.06, 0.02],
    };

    private readonly double[][] _shapes = [.. vowels.Split(' ').Select(vowel => s_vowels[vowel[0]])];
    private Filter _first = new(0.2), _second = new(0.13), _third = new(0.12);

    public static string? Read(WorldNode? node)
    {
        if (node is null) return null;
        if (node.AsText().Split(' ').All(vowel => vowel.Length == 1 && s_vowels.ContainsKey(vowel[0]))) return node.AsText();
        throw node.Error($"a mouth speaks {string.Join(", ", s_vowels.Keys)}, with spaces between");
    }

    public double Shape(double value, double way)
    {
        var place = Math.Clamp(way, 0, 1) * (_shapes.Length - 1);
        var index = Math.Min((int)place, Math.Max(0, _shapes.Length - 2));
        var (from, to) = (_shapes[index], _shapes[Math.Min(index + 1, _shapes.Length - 1)]);
        double At(int number) => from[number] + (to[number] - from[number]) * (place - index);
        return _first.Near(value, At(0) / size) + _second.Near(value, At(1) / size) * At(3) + _third.Near(value, At(2) / size) * At(4);
    }
}
