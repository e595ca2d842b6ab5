namespace Platform;

/// <summary>A way to the loudspeakers. One that fails is thrown away, and another one opened.</summary>
public interface ISoundOutput : IDisposable
{
    /// <summary>What waits in store can still be replaced.</summary>
    bool CanReplace { get; }

    /// <summary>How many frames wait in store; below 0 when nothing is heard any more.</summary>
    int CountStored();

    /// <summary>Takes stereo samples. They follow on those in store, or come in place of the last so many frames there.</summary>
    /// <returns>False when nothing is heard any more.</returns>
    bool Write(ReadOnlySpan<float> samples, int replaced);

    /// <summary>While it rests, what is in store waits there, and nothing costs the computer any work.</summary>
    void Rest(bool rests);
}

/// <summary>No sound can be heard just now; the message says why.</summary>
public sealed class SoundException(string? reason) : Exception(reason);
