namespace Platform;

/// <summary>A piece of recorded sound, kept in memory. The samples of its channels take turns.</summary>
public sealed class AudioClip : Object, IMadeFromFile
{
    private readonly int _length;
    private float[]? _samples;
    private Func<byte[]>? _readFileAgain;
    private bool _isChanged;

    /// <param name="name">What it is called.</param>
    /// <param name="frames">How many samples each channel has.</param>
    /// <param name="channels">1 for mono, 2 for stereo; sounds of more channels are heard by their first two.</param>
    /// <param name="frequency">How many samples of a channel make a second.</param>
    public AudioClip(string name, int frames, int channels, int frequency)
        : this(name, new float[(long)Math.Max(frames, 0) * Math.Max(channels, 1)], channels, frequency)
    {
    }

    private AudioClip(string name, float[] samples, int channels, int frequency)
    {
        Name = name;
        Channels = Math.Max(channels, 1);
        Frequency = Math.Max(frequency, 1);
        _samples = samples;
        _length = samples.Length;
    }

    /// <summary>Samples per channel.</summary>
    public int Frames => _length / Channels;

    public int Channels { get; }

    public int Frequency { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Frequency;

    // The mixing thread reads on while the game writes: at worst it hears half of the change.
    internal float[] Samples => _samples ??= ReadAgain();

    /// <summary>Reads a WAV file. One that cannot be read gives silence of length 0 and a line in the log.</summary>
    public static AudioClip FromWav(string name, byte[] wav)
    {
        try
        {
            var sound = WavFile.Read(wav);
            return new AudioClip(name, sound.Samples, sound.Channels, sound.Frequency);
        }
        catch (FormatException error)
        {
            Log.Error($"The sound {name} cannot be played. {error.Message}");
            return new AudioClip(name, 0, 1, 44100);
        }
    }

    /// <summary>Copies samples out, those of all channels in turn. What lies past the end is silence.</summary>
    /// <returns>How many samples there were.</returns>
    public int Read(Span<float> samples, int startFrame = 0)
    {
        var from = Math.Clamp((long)startFrame * Channels, 0, Samples.Length);
        var count = (int)Math.Min(samples.Length, Samples.Length - from);
        Samples.AsSpan((int)from, count).CopyTo(samples);
        samples[count..].Clear();
        return count;
    }

    /// <summary>Writes samples, kept within -1 to 1. What would lie past the end is dropped.</summary>
    public void Write(ReadOnlySpan<float> samples, int startFrame = 0)
    {
        _isChanged = true;
        var from = Math.Clamp((long)startFrame * Channels, 0, Samples.Length);
        var count = (int)Math.Min(samples.Length, Samples.Length - from);
        for (var i = 0; i < count; i++)
        {
            var sample = samples[i];
            Samples[from + i] = float.IsNaN(sample) ? 0 : Math.Clamp(sample, -1, 1);
        }
    }

    // A voice that plays it just now has the samples itself.
    void IMadeFromFile.LetGoOfFile(Func<byte[]> readAgain)
    {
        if (!_isChanged && _length > 0) (_samples, _readFileAgain) = (null, readAgain);
    }

    /// <summary>The sound keeps its length, whatever has become of its file.</summary>
    private float[] ReadAgain()
    {
        float[] samples = [];
        try
        {
            samples = WavFile.Read(_readFileAgain!()).Samples;
        }
        catch (FormatException error)
        {
            Log.Error($"The sound {Name} cannot be read again. {error.Message}");
        }

        Array.Resize(ref samples, _length);
        return samples;
    }
}
