/*
 * Packs a sound into one block of bytes for the asset file and unpacks it again. Serialize writes
 * the header's length, the name, the sample count, the channels and the frequency, then the
 * samples. Deserialize reads the same fields in the same order, so the two must change together.
 */
using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>Sounds as the asset database keeps them: 16-bit samples, those of all channels in turn.</summary>
public static class AudioClipEncoder
{
    public static ReadOnlySpan<byte> Serialize(AudioClip clip)
    {
        float[] samples = new float[clip.Frames * clip.Channels];
        clip.Read(samples);
        byte[] stored = new byte[samples.Length * sizeof(short)];
        Span<short> values = MemoryMarshal.Cast<byte, short>(stored.AsSpan());
        for (int i = 0; i < samples.Length; i++)
        {
            // Clamped first, since 1.5 would come to about 49150, which does not fit a short. 0.5
            // is stored as 16383 and comes back as about 0.49998.
            values[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        }

        var writer = new SerializationWriter(stored.Length + 256);
        writer.OffsetPosition(sizeof(int));
        writer.WriteString(clip.Name);
        writer.WriteInt(samples.Length);
        writer.WriteInt(clip.Channels);
        writer.WriteInt(clip.Frequency);
        // Fills the four bytes left free at the start. It must come before the samples are
        // written, since it counts only what precedes them.
        writer.WriteIntAt(0, writer.Length);
        writer.Write(stored, stored.Length);
        return writer.GetBuffer().AsSpan(0, writer.Length);
    }

    /// <summary>The sound, or null when nothing was kept of it.</summary>
    /// <exception cref="DamagedDataException">The data are not whole.</exception>
    public static AudioClip? Deserialize(byte[] data)
    {
        if (data.Length == 0) return null;

        var reader = new SerializationReader(data, data.Length);
        reader.ReadInt();
        string name = reader.ReadStringField() ?? "";
        int count = reader.ReadCount(sizeof(short), data.Length);
        // At least 1, because the sample count is divided by it below: 6 samples in 2 channels
        // make 3 frames.
        int channels = Math.Max(reader.ReadInt(), 1);
        int frequency = reader.ReadInt();
        byte[] stored = reader.ReadBytes(new byte[count * sizeof(short)], count * sizeof(short));

        float[] samples = new float[count];
        ReadOnlySpan<short> values = MemoryMarshal.Cast<byte, short>(stored);
        for (int i = 0; i < count; i++)
        {
            samples[i] = (float)values[i] / short.MaxValue;
        }

        var clip = new AudioClip(name, count / channels, channels, frequency);
        clip.Write(samples);
        return clip;
    }
}
