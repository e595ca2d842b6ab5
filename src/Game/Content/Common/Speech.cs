using Framework.Core.Managers;

namespace Content.Common;

internal static class Speech
{
    /// <summary>How much a sound may differ from one time to the next, so that it never tires.</summary>
    private const float PitchRange = 0.06f;

    /// <summary>
    /// Plays a sound from the source beside the component; the one before it ends. Without a source it comes from its place in
    /// the room, also over others.
    /// </summary>
    public static void Say(this Component speaker, AudioClip? sound, float volume = 1)
    {
        if (sound.IsGone()) return;

        if (speaker.Get<AudioSource>() is { } source)
        {
            source.Clip = sound;
            source.Play();
        }
        else if (SoundManager.GetSoundManager()?.Play(sound, volume, is3D: true, target: speaker.Transform) is { } player)
        {
            player.Pitch = 1 + Dice.Shared.Float(-PitchRange, PitchRange);
        }
    }
}
