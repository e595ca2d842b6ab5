using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>How the item sounds when it comes down.</summary>
public sealed partial class Draggable
{
    /// <summary>A fall of this height sounds at full volume.</summary>
    private const float LoudestFall = 2;

    /// <summary>Plays how the item sounds on what it has come down on.</summary>
    /// <param name="droppedOn">May have a material that sounds as well, or instead.</param>
    /// <param name="volume">Below 0, it follows from the height of the fall.</param>
    /// <param name="clip">Played in place of the item's own sound.</param>
    /// <param name="force">Sounds even if the next landing was to be silent.</param>
    public void PlayDropSound(Transform? droppedOn, float volume, AudioClip? clip, bool force)
    {
        if (!force && TakeMute()) return;

        if (volume < 0)
        {
            var fallen = Math.Clamp(Maths.InverseLerp(0, LoudestFall, startFallPosition - Transform.Position.y), 0, 1);
            volume = fallen * fallen + minDropSoundVolume;
        }

        droppedOn.OrNull()?.Get<ColliderMaterialEntity>()?.TriggerDropped(Transform, this, volume);

        // The material may want to be heard alone.
        if (!force && TakeMute()) return;

        var sounds = SoundManager.GetSoundManager();
        var player = clip != null ? sounds?.Play(clip, volume, is3D: true, target: Transform) : dropSound switch
        {
            DefaultDropSounds.None => null,
            DefaultDropSounds.Custom => sounds?.Play(customDropSound, volume, is3D: true, target: Transform),
            _ => sounds?.Play(dropSound, volume, is3D: true, target: Transform),
        };
        if (player == null) return;

        if (clip == null) player.Pitch = dropSoundPitch;
        player.DestroyWhenFinished = true;
    }

    /// <summary>Whether this landing is to be silent, which counts for one landing only.</summary>
    private bool TakeMute()
    {
        var isMute = muteNextDropsound;
        muteNextDropsound = false;
        return isMute;
    }
}
