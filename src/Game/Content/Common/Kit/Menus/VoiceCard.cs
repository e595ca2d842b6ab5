namespace Content.Common;

/// <summary>A card that hops and says something when it is tapped.</summary>
[SavedLast, Needs(typeof(Button)), Needs(typeof(AudioSource))]
public class VoiceCard : Behaviour
{
    public AudioClip? Voice;

    /// <summary>What hops on the card.</summary>
    public RectTransform? Picture;

    protected override void WhenCreated() => Get<Button>()!.OnClicked += Speak;

    private void Speak()
    {
        this.Say(Voice);
        if (Picture.OrNull() is not { } picture) return;

        picture.KillTweens(complete: true);
        picture.PunchScale(new Vector3(0.25f, 0.25f, 0), 0.5f, vibrato: 5, elasticity: 0.7f);
    }
}
