/*
 * Renders sounds from their recipes and measures the samples, so the tests judge what is heard and
 * not what the recipes claim. Two tests read the real world, found by FindWorld, while the
 * half-step test writes its own recipe into a SmallWorld. LoudnessFaults looks at the channels of
 * a sound together, and Faults at one channel at a time. The loudness measure that these checks
 * rest on is itself tested against known waves.
 */
using WorldBuilder.Sounds;

namespace WorldBuilder.Tests;

public sealed class SoundTests
{
    private const double TooHigh = 6000;

    /// <summary>Every sound of the game: as loud as its recipe says, not sharp, no click at its ends or where a loop starts again.</summary>
    [Fact]
    public void SoundsAreEvenAndSoft()
    {
        var sounds = SoundRecipes.Read(FindWorld(), mistakes: []);
        Assert.NotEmpty(sounds);
        // Faults are gathered from the whole set before asserting, so one failed run names them
        // all.
        var faults = sounds.AsParallel().SelectMany(sound =>
        {
            var channels = Synthesizer.Render(sound);
            return LoudnessFaults(sound, channels).Concat(channels.SelectMany(samples => Faults(sound, samples)));
        }).ToArray();
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    [Fact]
    public void ASoundFromAnotherRisesByHalfSteps()
    {
        using var world = new SmallWorld();
        world.Write("people/sounds.json", """
            { "hum": { "voices": [ { "wave": "sine", "pitch": 400, "length": 1, "hold": true } ] }, "deep-hum": { "from": "hum", "rise": -12 } }
            """);

        var samples = Synthesizer.Render(SoundRecipes.Read(world.Folder, mistakes: []).Single(sound => sound.Name == "deep-hum"))[0];

        // Counts upward zero crossings, one per wave, over the half second that starts at a
        // quarter. Twelve half steps down halve 400 Hz to 200, which makes 100 waves; one more or
        // less depends on where the window cuts.
        var waves = Enumerable.Range(Sound.Rate / 4, Sound.Rate / 2).Count(i => samples[i] <= 0 && samples[i + 1] > 0);
        Assert.InRange(waves, 99, 101);
    }

    [Fact]
    public void WhatIsHeardMoreOftenIsSofter()
    {
        var sounds = SoundRecipes.Read(FindWorld(), mistakes: []);
        var touches = sounds.Where(sound => sound.Group == "things/touch" && sound.Name != "sparkle").ToArray();
        var voices = sounds.Where(sound => sound.Group == "people/voices" && sound.Loop is null).Min(sound => sound.Volume);
        // Turns a volume into the scale that MeanLoudness uses: a volume of 0.5 lies about 6 below
        // FullLoudness.
        var softestTouch = Synthesizer.FullLoudness + 20 * Math.Log10(touches.Min(sound => sound.Volume));
        Assert.All(sounds.Where(sound => sound.Loop is not null), sound => Assert.True(MeanLoudness(sound) < softestTouch, $"{sound.Name} drowns what answers a touch"));
        Assert.True(touches.Max(sound => sound.Volume) < voices, "touches drown voices");
    }

    /// <summary>The standard's own example: a full wave of 997 Hz on one side measures -3.01.</summary>
    [Theory]
    [InlineData(997, 1, -3.01)]
    [InlineData(997, 0.1, -23.01)]
    [InlineData(40, 1, -9.3)]
    [InlineData(8000, 1, 0.3)]
    public void LoudnessIsMeasuredAsEarsHear(double frequency, double height, double expected)
    {
        var wave = new double[Sound.Rate];
        for (var i = 0; i < wave.Length; i++) wave[i] = height * Math.Sin(Math.Tau * frequency * i / Sound.Rate);
        Assert.Equal(expected, Loudness.Measure([wave, new double[wave.Length]]), 0.1);
        // The silent second channel above adds nothing to the sum, but a lone channel must measure
        // 3.01 higher, as if it sounded on both sides.
        Assert.Equal(expected + 3.01, Loudness.Measure([wave]), 0.1);
    }

    /// <summary>Over all of its moments: music is louder than a click only now and then.</summary>
    private static double MeanLoudness(Sound sound)
    {
        var channels = Synthesizer.Render(sound);
        // Cuts the sample numbers into stretches of 0.4 seconds, the last perhaps shorter; the
        // first and last number of each give the slice to take from the channels.
        var moments = Enumerable.Range(0, channels[0].Length).Chunk((int)(0.4 * Sound.Rate))
            .Select(moment => Loudness.Measure([.. channels.Select(samples => samples[moment[0]..(moment[^1] + 1)])]));
        // Averages power, not decibels: moments of -20 and -40 give about -23, where a plain mean
        // would give -30.
        return 10 * Math.Log10(moments.Average(loudness => Math.Pow(10, loudness / 10)));
    }

    private static IEnumerable<string> LoudnessFaults(Sound sound, double[][] channels)
    {
        var wanted = Synthesizer.FullLoudness + 20 * Math.Log10(sound.Volume);
        var heard = Loudness.Measure(channels);
        if (Math.Abs(heard - wanted) > 0.5) yield return $"{sound.Name}: heard at {heard:0.0} LUFS instead of {wanted:0.0}; its peaks leave no room for more";
    }

    private static IEnumerable<string> Faults(Sound sound, double[] samples)
    {
        var loudest = samples.Max(Math.Abs);
        if (loudest > Synthesizer.Peak + 0.001) yield return $"{sound.Name}: its loudest sample is {loudest:0.000}";
        if (ShareAbove(TooHigh, samples) > 0.1) yield return $"{sound.Name}: sharp for small ears";
        if (sound.Loop is null)
        {
            if (Math.Abs(samples[0]) > 0.001 || Math.Abs(samples[^1]) > 0.001) yield return $"{sound.Name}: an end clicks";
            yield break;
        }
        // A loop may start and end away from zero, but the jump from its last sample to its first
        // must not exceed the largest step between neighbours within it.
        var steps = samples.Zip(samples.Skip(1), (a, b) => Math.Abs(a - b)).Max();
        if (Math.Abs(samples[^1] - samples[0]) > steps) yield return $"{sound.Name}: the loop's seam clicks";
    }

    private static double ShareAbove(double frequency, double[] samples)
    {
        Filter first = new(), second = new();
        // Gives the share of energy left after two high passes in a row. The filters carry state
        // from sample to sample, so each call needs new ones and the samples must go through in
        // order.
        return samples.Sum(sample => Math.Pow(second.High(first.High(sample, frequency), frequency), 2)) / samples.Sum(sample => sample * sample);
    }

    private static string FindWorld()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !Directory.Exists(Path.Combine(folder.FullName, "world", "rooms"))) folder = folder.Parent;
        // The climb ends with null above the root of the disk, and then this throws.
        return Path.Combine(folder?.FullName ?? throw new DirectoryNotFoundException("the world folder is not above the tests"), "world");
    }
}
