using WorldBuilder.Sounds;

namespace WorldBuilder.Tests;

public sealed class SoundTests
{
    /// <summary>Every sound of the game: none too loud, none with a click at its ends or where a loop starts again.</summary>
    [Fact]
    public void SoundsNeitherClipNorClick()
    {
        var sounds = SoundRecipes.Read(FindWorld());
        Assert.NotEmpty(sounds);
        var faults = sounds.AsParallel().SelectMany(sound => Synthesizer.Render(sound).SelectMany(samples => Faults(sound, samples)));
        Assert.Empty(faults);
    }

    private static IEnumerable<string> Faults(Sound sound, double[] samples)
    {
        var loudest = samples.Max(Math.Abs);
        if (loudest is < 0.03 or > Synthesizer.Peak + 0.001) yield return $"{sound.Name}: its loudest sample is {loudest:0.000}";
        if (sound.Loop is null)
        {
            if (Math.Abs(samples[0]) > 0.001 || Math.Abs(samples[^1]) > 0.001) yield return $"{sound.Name}: an end clicks";
            yield break;
        }
        var steps = samples.Zip(samples.Skip(1), (a, b) => Math.Abs(a - b)).Max();
        if (Math.Abs(samples[^1] - samples[0]) > steps) yield return $"{sound.Name}: the loop's seam clicks";
    }

    private static string FindWorld()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (folder is not null && !Directory.Exists(Path.Combine(folder.FullName, "world", "sounds"))) folder = folder.Parent;
        return Path.Combine(folder?.FullName ?? throw new DirectoryNotFoundException("the world folder is not above the tests"), "world");
    }
}
