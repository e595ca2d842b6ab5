/*
 * Decodes a WAV file into an audio clip on first demand and hands out that same clip from then on.
 */
namespace Platform;

internal sealed class SoundResource(string path, string file) : Resource(path)
{
    private readonly Lock _lock = new();
    private AudioClip? _clip;

    public override bool Gives(Type type) => type.IsAssignableFrom(typeof(AudioClip));

    public override Object? Get(Type type)
    {
        Prepare();
        return _clip;
    }

    public override bool Holds(Object asset) => ReferenceEquals(asset, _clip);

    public override void Prepare()
    {
        lock (_lock)
        {
            // Checked inside the lock, so threads preparing at once share one clip and Holds,
            // comparing references, still recognises it.
            if (_clip is not null) return;

            using var assets = InstanceIds.MakingAssets();
            _clip = AudioClip.FromWav(Name, ReadFile(file));
        }
    }
}
