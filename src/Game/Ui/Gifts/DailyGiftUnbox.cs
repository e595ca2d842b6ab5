namespace Framework.Core;

/// <summary>A box on the screen that opens and shows what is in it. Its animation does the moving, and calls the rest.</summary>
public class DailyGiftUnbox : Behaviour, IOverlay
{
    /// <summary>Seconds for the last sound to die away.</summary>
    private const float Lingering = 3;

    [NotSaved]
    public Action? OnAnimationComplete;

    [NotSaved]
    public Image? box;

    [NotSaved]
    public Image? icon;

    /// <summary>For a parcel with several things in it.</summary>
    [NotSaved]
    public Image[] icons = [];

    [Saved]
    private AudioClip?[]? sounds = [];

    private AudioSource? audioSource;
    private AudioSource? audioSource2;

    bool IOverlay.IsOpen => OnAnimationComplete is not null;

    public void PlaySounds(int index) => Play(audioSource, index);

    /// <summary>Over what <see cref="PlaySounds"/> plays.</summary>
    public void PlaySounds2(int index) => Play(audioSource2, index);

    public void CompleteAnimation()
    {
        var whenOpen = OnAnimationComplete;
        OnAnimationComplete = null;
        whenOpen?.Invoke();
        if (Get<Image>() is { } dimming) dimming.Enabled = false;
        Destroy(GameObject, Lingering);
    }

    /// <summary>What was in it has been received all the same.</summary>
    void IOverlay.Close()
    {
        CompleteAnimation();
        Destroy(GameObject);
    }

    protected override void WhenCreated()
    {
        var sources = GetAllBelow<AudioSource>(includeInactive: true);
        (audioSource, audioSource2) = (sources.ElementAtOrDefault(0), sources.ElementAtOrDefault(1));
        if (audioSource is null) Log.Error($"{nameof(DailyGiftUnbox)} needs an AdioSource to play sounds.", this);
        foreach (var source in sources.Take(2))
        {
            source.Loops = source.PlaysOnWake = false;
            source.Stop();
        }
    }

    protected override void WhenStarted() => icon.OrNull()?.SetNativeSize();

    private void Play(AudioSource? source, int index)
    {
        if (source == null || sounds is null || index < 0 || index >= sounds.Length) return;

        source.Stop();
        (source.Clip, source.Loops) = (sounds[index], false);
        source.Play();
    }
}
