namespace Content.Common;

internal static class Speech
{
    /// <summary>Plays a sound from the source beside the component; the one before it ends.</summary>
    public static void Say(this Component speaker, AudioClip? sound)
    {
        if (sound.IsGone() || speaker.Get<AudioSource>() is not { } source) return;

        source.Clip = sound;
        source.Play();
    }
}
