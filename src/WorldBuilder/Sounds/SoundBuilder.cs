/*
 * Renders sounds in parallel, each to a WAV file through the build cache, then writes one index of
 * them. The maker given to the cache returns the sound's length as text; that length goes into the
 * index, next to what the sound itself tells. Finishing the cache and writing the index wait for
 * the whole loop, and are not reached if a sound throws.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using WorldBuilder.Cache;

namespace WorldBuilder.Sounds;

/// <summary>Plays each sound into a WAV file and lists them all, by name, in sounds.json.</summary>
public static class SoundBuilder
{
    public static BuildCache Build(IReadOnlyCollection<Sound> sounds, string output)
    {
        var cache = new BuildCache(output, "sounds", BuildCache.Makers);
        var entries = new ConcurrentDictionary<string, SoundEntry>();
        Parallel.ForEach(sounds, sound =>
        {
            var seconds = cache.Make(sound.File, sound.Recipe, path =>
            {
                var channels = Synthesizer.Render(sound);
                File.WriteAllBytes(path, WavFile.Write(InTurn(channels), channels.Length, Sound.Rate));
                // Written and read back without regard to the machine's culture, and rounded to
                // thousandths: 1.23456 becomes 1.235.
                return ((double)channels[0].Length / Sound.Rate).ToString("0.###", CultureInfo.InvariantCulture);
            });
            entries[sound.Name] = new(sound.File, double.Parse(seconds, CultureInfo.InvariantCulture), sound.Channels, sound.Loop is not null);
        });
        cache.Finish();
        // Threads finish in any order; sorting keeps the index in the same one.
        var index = new SortedDictionary<string, SoundEntry>(entries, StringComparer.Ordinal);
        File.WriteAllText(Path.Combine(output, "sounds.json"), JsonSerializer.Serialize(index, new JsonSerializerOptions { WriteIndented = true }));
        return cache;
    }

    /// <summary>A sample of each channel, then the next of each, as sound files have them.</summary>
    private static float[] InTurn(double[][] channels)
    {
        var samples = new float[channels.Length * channels[0].Length];
        // With two channels, samples 0, 1 and 2 are left 0, right 0 and left 1. The channels must
        // be equally long.
        for (var i = 0; i < samples.Length; i++) samples[i] = (float)channels[i % channels.Length][i / channels.Length];
        return samples;
    }
}

/// <summary>What sounds.json says of a sound.</summary>
public sealed record SoundEntry(
    [property: JsonPropertyName("file")] string File,
    [property: JsonPropertyName("seconds")] double Seconds,
    [property: JsonPropertyName("channels")] int Channels,
    [property: JsonPropertyName("loop")] bool Loop);
