namespace WorldBuilder.Sounds;

/// <summary>One layer of a sound: a wave with its pitch, loudness over time and filters.</summary>
public sealed record Voice
{
    private static readonly string[] s_fields =
    [
        "wave", "pitch", "melody", "beat", "start", "length", "attack", "fade", "hold", "volume", "pan",
        "low", "high", "mouth", "vibrato", "tremolo", "times", "every", "rise", "loose",
    ];

    public required Wave Wave { get; init; }
    public required Glide Pitch { get; init; }
    public double Start { get; init; }
    public double Length { get; init; }
    public double Attack { get; init; }
    public double Fade { get; init; }

    /// <summary>True: as loud until it fades. False: dies away like something struck.</summary>
    public bool Holds { get; init; }

    public double Volume { get; init; }
    public double Pan { get; init; }

    /// <summary>Lets pass what is below, or above, a frequency.</summary>
    public Glide? Low { get; init; }
    public Glide? High { get; init; }

    /// <summary>The vowels it speaks, if it speaks.</summary>
    public string? Mouth { get; init; }

    /// <summary>1 is a child's.</summary>
    public double MouthSize { get; init; } = 1;

    /// <summary>Times a second, and how far: half steps of pitch, or a share of the loudness.</summary>
    public double[] Vibrato { get; init; } = [0, 0];
    public double[] Tremolo { get; init; } = [0, 0];

    /// <summary>Reads a voice; a melody or a repeated voice becomes several.</summary>
    public static IEnumerable<Voice> Read(WorldNode node, Random random)
    {
        node.AllowOnly(s_fields);
        var wave = node["wave"] ?? throw node.Error("\"wave\" is missing");
        var voice = new Voice
        {
            Wave = Waves.Read(wave),
            Pitch = Glide.Read(node["pitch"]) ?? new Glide(440),
            Start = node.NumberOr("start", 0),
            Length = node.NumberOr("length", 0.3),
            Attack = node.NumberOr("attack", 0.004),
            Fade = node.NumberOr("fade", 0.02),
            Holds = node["hold"]?.AsFlag() ?? false,
            Volume = node.NumberOr("volume", 1),
            Pan = node.NumberOr("pan", 0),
            Low = Glide.Read(node["low"]),
            High = Glide.Read(node["high"]),
            Mouth = Sounds.Mouth.Read(node["mouth"]),
            Vibrato = node["vibrato"]?.AsNumbers(2) ?? [0, 0],
            Tremolo = node["tremolo"]?.AsNumbers(2) ?? [0, 0],
        };
        if (voice.Length <= 0) throw node["length"]!.Error("the length must be above 0 seconds");

        var notes = node["melody"] is { } melody ? ReadMelody(voice, melody, node.NumberOr("beat", 0.15)) : [voice];
        return Repeat(node, [.. notes], random);
    }

    /// <summary>"C5 E5 - G5": a note for each beat, - for a rest.</summary>
    private static IEnumerable<Voice> ReadMelody(Voice voice, WorldNode melody, double beat)
        => melody.AsText().Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select((note, index) => (note, index))
            .Where(item => item.note != "-")
            .Select(item => voice with
            {
                Pitch = new Glide(Sounds.Pitch.Read(item.note, melody)),
                Start = voice.Start + item.index * beat,
            });

    private static IEnumerable<Voice> Repeat(WorldNode node, Voice[] voices, Random random)
    {
        var times = (int)node.NumberOr("times", 1);
        var every = node.NumberOr("every", 0.1);
        var rise = node.NumberOr("rise", 0);
        // Real steps and drops are never quite alike.
        var loose = node.NumberOr("loose", 0);
        for (var time = 0; time < times; time++)
        {
            foreach (var voice in voices)
            {
                var halfSteps = rise * time + loose * (random.NextDouble() - 0.5) * 12;
                var shifted = halfSteps == 0 ? voice : voice with { Pitch = voice.Pitch.Shifted(halfSteps) };
                yield return shifted with
                {
                    Start = Math.Max(0, voice.Start + time * every + loose * every * (random.NextDouble() - 0.5)),
                    Volume = voice.Volume * (1 - loose * 0.6 * random.NextDouble()),
                };
            }
        }
    }
}
