/*
 * Writes 16-bit samples behind a header whose sizes are worked out beforehand from the first
 * channel's length, so the other channels must be at least as long.
 */
using System.Text;

namespace WorldBuilder.Sounds;

public static class WavFile
{
    private const int BytesPerSample = 2;

    public static void Write(string path, double[][] channels)
    {
        var frame = channels.Length * BytesPerSample;
        var size = channels[0].Length * frame;
        using var writer = new BinaryWriter(File.Create(path), Encoding.ASCII);
        writer.Write("RIFF"u8);
        // Counts what follows this number: 36 more bytes of header, and the samples.
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1); // Plain samples.
        writer.Write((short)channels.Length);
        writer.Write(Sound.Rate);
        writer.Write(Sound.Rate * frame);
        writer.Write((short)frame);
        writer.Write((short)(BytesPerSample * 8));
        writer.Write("data"u8);
        writer.Write(size);
        // One sample of each channel in turn, clamped so that the cast cannot overflow.
        for (var i = 0; i < channels[0].Length; i++)
            foreach (var samples in channels)
                writer.Write((short)Math.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue));
    }
}
