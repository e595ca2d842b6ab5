namespace Platform;

/// <summary>The ears of the player. Sounds with a place are heard from here; without a listener, from everywhere.</summary>
public sealed class AudioListener : Behaviour
{
    /// <summary>The one that is active, the longest if there are several; or null.</summary>
    public static AudioListener? Current => Stage.Current.Sound.Listener;

    protected internal override void WhenEnabled() => Stage.Current.Sound.Add(this);

    protected internal override void WhenDisabled() => Stage.Current.Sound.Remove(this);
}
