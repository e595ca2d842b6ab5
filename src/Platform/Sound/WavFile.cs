/*
 * Turns WAV bytes into interleaved floats and back. Read walks through the chunks, keeps what the
 * format chunk states and, at the first data chunk, lets Decode scale the samples to about -1 to
 * 1; unknown chunks are skipped. Write puts a fixed header before 16-bit samples. Nothing is kept
 * between calls, and input that can't be read ends in a FormatException.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Sound as WAV files hold it: whole numbers of 8 to 32 bits or floats, without compression.</summary>
public static class WavFile
{
    private const int WholeNumbers = 1;
    private const int Floats = 3;
    private const int SeeExtension = 0xFFFE;

    /// <exception cref="FormatException">It is no WAV file or one of a kind that is not known here.</exception>
    public static (float[] Samples, int Channels, int Frequency) Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8) || !file[8..12].SequenceEqual("WAVE"u8)) throw new FormatException("It is no WAV file.");

        var (kind, channels, frequency, bits) = (0, 0, 0, 0);
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            var name = rest[..4];
            // Unsigned, because a length not yet known may be stated as 0xFFFFFFFF. With 108 bytes
            // left, such a chunk gets the 100 behind its own header.
            var stated = BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]);
            // Files cut short, or written by programs that did not know the length yet, give what they have.
            var chunk = rest.Slice(8, (int)Math.Min(stated, rest.Length - 8));
            if (name.SequenceEqual("fmt "u8) && chunk.Length >= 16)
            {
                kind = BinaryPrimitives.ReadUInt16LittleEndian(chunk);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(chunk[2..]);
                frequency = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(chunk[14..]);
                // The extended form keeps the real kind in the first two bytes of a longer
                // identifier at 24, so 26 bytes must be there.
                if (kind == SeeExtension && chunk.Length >= 26) kind = BinaryPrimitives.ReadUInt16LittleEndian(chunk[24..]);
            }
            else if (name.SequenceEqual("data"u8))
            {
                // The format has to come before the data. Zero channels would also make Decode
                // divide by zero.
                if (channels == 0 || frequency <= 0) throw new FormatException("Its format is not stated.");

                return (Decode(chunk, kind, bits, channels), channels, frequency);
            }

            // Chunks start at even places.
            rest = rest[Math.Min(rest.Length, 8 + chunk.Length + (chunk.Length & 1))..];
        }

        throw new FormatException("It holds no sound.");
    }

    /// <summary>Writes 16-bit samples.</summary>
    public static byte[] Write(ReadOnlySpan<float> samples, int channels, int frequency)
    {
        const int header = 44;
        var file = new byte[header + samples.Length * 2];
        var at = file.AsSpan();
        "RIFF"u8.CopyTo(at);
        // The stated size leaves out the first 8 bytes: 100 samples make a file of 244 bytes and
        // state 236.
        BinaryPrimitives.WriteInt32LittleEndian(at[4..], file.Length - 8);
        "WAVEfmt "u8.CopyTo(at[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(at[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(at[20..], WholeNumbers);
        BinaryPrimitives.WriteInt16LittleEndian(at[22..], (short)channels);
        BinaryPrimitives.WriteInt32LittleEndian(at[24..], frequency);
        BinaryPrimitives.WriteInt32LittleEndian(at[28..], frequency * channels * 2);
        BinaryPrimitives.WriteInt16LittleEndian(at[32..], (short)(channels * 2));
        BinaryPrimitives.WriteInt16LittleEndian(at[34..], 16);
        "data"u8.CopyTo(at[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(at[40..], samples.Length * 2);
        for (var i = 0; i < samples.Length; i++)
        {
            // Full scale is 32767 both ways, so -1 becomes -32767 and the result fits a short.
            // Read divides by 32768, so a 1 comes back slightly smaller.
            var value = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
            BinaryPrimitives.WriteInt16LittleEndian(at[(header + i * 2)..], value);
        }

        return file;
    }

    private static float[] Decode(ReadOnlySpan<byte> data, int kind, int bits, int channels)
    {
        var size = bits / 8;
        // Fewer than 8 bits would give a divisor of 0 below. Odd sizes such as 12 bits pass here
        // and end in the default case.
        if (size == 0) throw new FormatException("Its format is not stated.");

        // Whole frames only.
        var samples = new float[data.Length / size / channels * channels];
        switch (kind, bits)
        {
            // Only 8-bit samples are unsigned, with silence at 128: 0 becomes -1 and 255 about
            // 0.992.
            case (WholeNumbers, 8):
                for (var i = 0; i < samples.Length; i++) samples[i] = (data[i] - 128) / 128f;
                break;
            case (WholeNumbers, 16):
                for (var i = 0; i < samples.Length; i++) samples[i] = BinaryPrimitives.ReadInt16LittleEndian(data[(i * 2)..]) / 32768f;
                break;
            case (WholeNumbers, 24):
                // The highest byte is taken as signed so that the sign reaches the whole number:
                // the bytes 00 00 80 give -8388608, thus -1.
                for (var i = 0; i < samples.Length; i++) samples[i] = (data[i * 3] | data[i * 3 + 1] << 8 | (sbyte)data[i * 3 + 2] << 16) / 8388608f;
                break;
            case (WholeNumbers, 32):
                for (var i = 0; i < samples.Length; i++) samples[i] = BinaryPrimitives.ReadInt32LittleEndian(data[(i * 4)..]) / 2147483648f;
                break;
            case (Floats, 32):
                MemoryMarshal.Cast<byte, float>(data)[..samples.Length].CopyTo(samples);
                // A value that is not finite would spoil all it is mixed with, so it becomes
                // silence. Values beyond 1 stay as they are.
                for (var i = 0; i < samples.Length; i++) samples[i] = float.IsFinite(samples[i]) ? samples[i] : 0;
                break;
            default:
                throw new FormatException($"Sound of kind {kind} with {bits} bits is not known here.");
        }

        return samples;
    }
}
