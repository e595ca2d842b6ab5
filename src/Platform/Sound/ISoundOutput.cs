namespace Platform;

/// <summary>A way to the loudspeakers. One that fails is thrown away, and another one opened.</summary>
public interface ISoundOutput : IDisposable
{
    /// <summary>How many frames it takes now, to have so many seconds in store. Below 0 when nothing is heard any more.</summary>
    int FramesWanted(double ahead);

    /// <summary>Takes stereo samples. False when nothing is heard any more.</summary>
    bool Write(ReadOnlySpan<float> samples);
}

/// <summary>No sound can be heard just now; the message says why.</summary>
public sealed class SoundException(string? reason) : Exception(reason);
