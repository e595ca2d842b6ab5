namespace Platform;

/// <summary>A named group that sounds can be assigned to.</summary>
public sealed class AudioMixerGroup : DataAsset;
