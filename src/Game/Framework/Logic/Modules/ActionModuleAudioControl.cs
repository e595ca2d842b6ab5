using Framework.Core;
using Framework.Core.Managers;

namespace Framework.ActionModules;

/// <summary>Plays a sound and stops it. When it ends is for the owner to tell.</summary>
[Serializable]
public sealed class ActionModuleAudioControl : ActionModule
{
    private const float FadeOutDuration = 1;

    public AudioClip? clip;
    public float volume = 1;
    public bool loop;

    /// <summary>Its player is never lent to others.</summary>
    public bool lockController;

    public bool is3D = true;

    /// <summary>An execute stops the sound and a revert plays it.</summary>
    public bool inversed;

    public bool fade;
    public float fadeDuration;
    public float delay;

    /// <summary>The sound stays where it is when the target moves on.</summary>
    public bool consistentPlay;

    private BorrowedPlayer _borrowed;

    public AudioController? AudioController { get => _borrowed.Player; set => _borrowed = new(value); }

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        if (!AudioControllerSet(target)) return;

        if (inversed) StopSound(target);
        else PlaySound(target);
        base.Execute(target, property);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        if (!AudioControllerSet(target)) return;

        if (inversed) PlaySound(target);
        else StopSound(target);
        base.Revert(target, property);
    }

    /// <summary>Borrows a player.</summary>
    public void Init(Transform? target)
    {
        AudioController = SoundManager.GetSoundManager()?.Allocate(clip, lockController, is3D, consistentPlay ? null : target);
        if (AudioController is null) return;

        AudioController.Volume = volume;
        AudioController.Loop = loop;
    }

    public bool AudioControllerSet(Transform? target)
    {
        if (AudioController == null) Init(target);
        if (AudioController != null) return true;

        Log.Error("You're trying to access an AudioController on a ActionModuleAudio before initialization.", debugGO);
        return false;
    }

    public void PlaySound(Transform? target)
    {
        if (!AudioControllerSet(target)) return;

        if (fade)
        {
            AudioController!.FadeIn(fadeDuration);
            return;
        }

        // A sound that starts over has a new end; the old one must not be told any more.
        if (AudioController!.IsPlaying) AudioController.Stop();
        AudioController.Play(delay);
    }

    public void StopSound(Transform? target)
    {
        if (!AudioControllerSet(target)) return;

        // Fading out what is silent would let it be heard first.
        if (fade && AudioController!.IsPlaying) AudioController.FadeOut(FadeOutDuration);
        else AudioController!.Stop();
    }

    /// <summary>It stays the module's sound, also after a save.</summary>
    public void SetAudioClip(Transform? target, AudioClip? clip)
    {
        this.clip = clip;
        if (AudioControllerSet(target) && AudioController!.Source is { } source) source.Clip = clip;
    }

    public void SetVolume(Transform? target, float volume, float duration)
    {
        if (AudioControllerSet(target)) AudioController!.Source?.TweenVolume(volume, duration);
    }
}
