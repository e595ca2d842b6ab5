using Framework.Core.Managers;

namespace Content.Common;

internal static class Speech
{
    /// <summary>Plays a sound from the source beside the component; the one before it ends. Without a source it comes from the room.</summary>
    public static void Say(this Component speaker, AudioClip? sound)
    {
        if (sound.IsGone()) return;

        if (speaker.Get<AudioSource>() is not { } source)
        {
            SoundManager.GetSoundManager()?.Play(sound, is3D: true, target: speaker.Transform);
            return;
        }

        source.Clip = sound;
        source.Play();
    }
}
