/*
 * Checks that WavFile reads back what it writes and understands the usual sample sizes, and that
 * broken data gives an empty clip; File makes the odd cases by changing a written header.
 */
namespace Platform.Tests.Sound;

public class WavFileTests
{
    [Fact]
    public void What_was_written_is_read_back()
    {
        float[] samples = [0, 0.5f, -0.5f, 1, -1, 0.25f];
        var (read, channels, frequency) = WavFile.Read(WavFile.Write(samples, 2, 22050));
        Assert.Equal((2, 22050), (channels, frequency));
        Assert.Equal(samples, read, (a, b) => MathF.Abs(a - b) < 0.0001f);
    }

    [Theory]
    [InlineData(1, 8, new byte[] { 128, 192, 0 }, new[] { 0, 0.5f, -1 })]
    [InlineData(1, 16, new byte[] { 0, 64, 0, 128 }, new[] { 0.5f, -1 })]
    [InlineData(1, 24, new byte[] { 0, 0, 64, 0, 0, 192, 9 }, new[] { 0.5f, -0.5f })]
    [InlineData(1, 32, new byte[] { 0, 0, 0, 192 }, new[] { -0.5f })]
    [InlineData(3, 32, new byte[] { 0, 0, 0, 63, 0, 0, 192, 127 }, new[] { 0.5f, 0 })]
    public void All_usual_sample_sizes_are_understood(int kind, int bits, byte[] data, float[] expected)
    {
        // Eight bits have their middle at 128, so 192 is (192 - 128) / 128 = 0.5. The lone 9 after
        // the 24-bit samples makes no sample, and the NaN among the floats reads as 0.
        Assert.Equal(expected, WavFile.Read(File(kind, bits, data)).Samples);
    }

    [Fact]
    public void Broken_files_become_silence_and_one_log_line()
    {
        var told = Complaints.Expect("creak");
        byte[] whole = File(1, 16, [0, 64, 0, 64]);
        foreach (var broken in new[] { [], whole[..20], whole[..40], File(85, 16, [1, 2]), File(1, 0, [1, 2]) })
        {
            Assert.Equal(0, AudioClip.FromWav("creak", broken).Frames);
        }

        // One byte short, the second sample is dropped, the first is kept and no complaint is
        // added.
        Assert.Equal(1, AudioClip.FromWav("creak", whole[..^1]).Frames);
        Assert.Equal(5, told.Count);
    }

    private static byte[] File(int kind, int bits, byte[] data)
    {
        var file = WavFile.Write(new float[data.Length / 2 + 1], 1, 44100)[..(44 + data.Length)];
        file[20] = (byte)kind;
        file[34] = (byte)bits;
        file[40] = (byte)data.Length;
        data.CopyTo(file, 44);
        return file;
    }
}
