namespace WorldBuilder.Sounds;

public enum Wave
{
    Sine, Triangle, Saw, Square,

    /// <summary>Hiss, and a darker rumble.</summary>
    Noise, Rumble,

    /// <summary>Struck things: their overtones die before their ground tone.</summary>
    Bell, Wood, String,
}

/// <summary>The tones that make up a struck thing: how high above the ground tone, how loud, how soon gone.</summary>
public readonly record struct Overtone(double Ratio, double Volume, double Haste);

public static class Waves
{
    private static readonly Dictionary<string, Wave> s_names = Enum.GetValues<Wave>().ToDictionary(wave => wave.ToString().ToLowerInvariant());

    private static readonly Overtone[] s_bell = [new(1, 1, 1), new(2, 0.35, 1.4), new(2.76, 0.28, 2), new(5.4, 0.14, 4), new(8.93, 0.05, 8)];
    private static readonly Overtone[] s_wood = [new(1, 1, 1), new(3.93, 0.28, 4), new(9.2, 0.09, 10)];
    private static readonly Overtone[] s_string =
        [.. Enumerable.Range(1, 9).Select(number => new Overtone(number, 0.9 / Math.Pow(number, 1.5), 0.7 + 0.45 * number))];

    public static Wave Read(WorldNode node)
    {
        if (s_names.TryGetValue(node.AsText(), out var wave)) return wave;
        throw node.Error($"there is no wave \"{node.AsText()}\".{NearestName.Hint(node.AsText(), s_names.Keys)}");
    }

    public static Overtone[] Overtones(this Wave wave) => wave switch
    {
        Wave.Bell => s_bell,
        Wave.Wood => s_wood,
        Wave.String => s_string,
        _ => [],
    };

    /// <summary>
    /// A plain wave at a phase of 0 to 1. Corners are rounded over one <paramref name="step"/>,
    /// or high notes would rasp.
    /// </summary>
    public static double At(this Wave wave, double phase, double step) => wave switch
    {
        Wave.Sine => Math.Sin(phase * Math.Tau),
        Wave.Triangle => 1 - 4 * Math.Abs((phase + 0.25) % 1 - 0.5),
        Wave.Saw => 2 * phase - 1 - Corner(phase, step),
        Wave.Square => (phase < 0.5 ? 1 : -1) + Corner(phase, step) - Corner((phase + 0.5) % 1, step),
        _ => throw new ArgumentOutOfRangeException(nameof(wave)),
    };

    private static double Corner(double phase, double step)
    {
        if (phase < step)
        {
            var way = phase / step;
            return way + way - way * way - 1;
        }
        if (phase > 1 - step)
        {
            var way = (phase - 1) / step;
            return way * way + way + way + 1;
        }
        return 0;
    }
}
