namespace Framework.Core.Sockets;

/// <summary>How a socket carries out one reception. The presets are new instances each time, free to be changed.</summary>
[NotSaved]
public sealed class ReceivingSetting
{
    /// <summary>A full socket does not throw out its oldest item for this one.</summary>
    public bool ignoreMaxLimit;

    /// <summary>The items already there are told.</summary>
    public bool sendElementEvent = true;

    /// <summary>The item counts among those the socket holds.</summary>
    public bool addToElementList = true;

    public bool setAsCurrentSocket = true;

    /// <summary>The item is put into place at once.</summary>
    public bool disableTweens;

    public bool removeFromOtherSockets = true;

    /// <summary>Seconds to its place, in place of the socket's own; 0 leaves them.</summary>
    public float overrideTweenDuration;

    public static ReceivingSetting FullSilent =>
        new() { ignoreMaxLimit = true, sendElementEvent = false, addToElementList = false, setAsCurrentSocket = false };

    public static ReceivingSetting IgnoreMaxLimit => new() { ignoreMaxLimit = true };

    public static ReceivingSetting DisableTweens => new() { disableTweens = true };

    public static ReceivingSetting SkipFrame => new() { overrideTweenDuration = 0.01f };
}
