using Framework.Core.Managers;

namespace Framework.Core;

public static class KeptSounds
{
    /// <summary>
    /// A player for the caller alone, to start, stop and give other clips. It sounds from the component's place and goes with
    /// it. Null without a clip.
    /// </summary>
    public static AudioController? KeepSound(this Component owner, AudioClip? clip, bool loops)
    {
        if (clip == null || SoundManager.GetSoundManager() is not { } sounds) return null;

        var player = sounds.Allocate(clip, lockController: true, is3D: true, owner.Transform);
        (player.Loop, player.Volume) = (loops, 1);
        return player;
    }

    public static void PlayUnlessPlaying(this AudioController? player)
    {
        if (player.OrNull() is { IsPlaying: false } silent) silent.Play();
    }

    public static void StopIfPlaying(this AudioController? player)
    {
        if (player.OrNull() is { IsPlaying: true } playing) playing.Stop();
    }
}
