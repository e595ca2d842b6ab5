namespace Platform;

/// <summary>The ears of the player. Sounds with a place are heard from here; without a listener, from everywhere.</summary>
public sealed class AudioListener : Behaviour
{
    /// <summary>The first one that is active, or null.</summary>
    public static AudioListener? Current => Stage.Current.Sound.Listener;

    private protected override void WhenAttached() => Stage.Current.Sound.Add(this);

    private protected override void WhenDetached() => Stage.Current.Sound.Remove(this);
}
