/*
 * Plays clips from the list through the SoundManager, with this object's Transform as the target.
 */
using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>Sounds to play in turn or at random.</summary>
public sealed class DataHolderAudio : DataHolderBase<AudioClip>
{
    public void Play(int index, float volume, bool is3D, bool lockIt)
    {
        // Reads the list directly, so unlike PlayNext and PlayRandom it neither moves the current
        // index nor calls the ValueRequested listeners.
        if (Has(index)) PlayAudio(values[index], volume, is3D, lockIt);
    }

    public void PlayNext(float volume, bool is3D, bool lockIt) => PlayAudio(GetValue(), volume, is3D, lockIt);

    public void PlayRandom(float volume, bool is3D, bool lockIt) => PlayAudio(GetRandomValue(), volume, is3D, lockIt);

    /// <summary>The last flag makes no difference.</summary>
    public void PlayAudio(AudioClip? clip, float volume, bool is3D, bool lockIt) =>
        SoundManager.GetSoundManager()?.Play(clip, volume, is3D: is3D, target: Transform);
}
