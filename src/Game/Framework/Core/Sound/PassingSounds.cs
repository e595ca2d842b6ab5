using Framework.Core.Managers;

namespace Framework.Core;

public static class PassingSounds
{
    /// <summary>Plays a clip once, from the component's place. Nothing without a clip.</summary>
    public static void PlayHere(this Component speaker, AudioClip? clip, float volume = 1)
    {
        if (clip != null) SoundManager.GetSoundManager()?.Play(clip, volume, is3D: true, target: speaker.Transform);
    }

    /// <summary>The same, but as loud wherever the view is.</summary>
    public static void PlayEverywhere(this Component speaker, AudioClip? clip)
    {
        if (clip != null) SoundManager.GetSoundManager()?.Play(clip, 1, is3D: false, target: speaker.Transform);
    }
}
