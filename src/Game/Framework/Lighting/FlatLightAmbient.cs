namespace Framework.Core.FlatLight;

/// <summary>
/// Lightens or darkens all that lies indoors, at once unless it fades.
/// </summary>
public class FlatLightAmbient : FlatLightSwitchable
{
    private const float SecondsToDarken = 0.25f;
    private const float SecondsOfDusk = 0.5f;

    /// <summary>1 turns night into day, -1 day into night.</summary>
    public float amount;

    public bool wasEnabled;

    /// <summary>It darkens as slowly as a curtain is drawn, and lightens with the dusk that switches it on; else at once, too.</summary>
    [SavedLast]
    public bool fades;

    private float _share;

    /// <summary>What there is of it just now.</summary>
    internal float PresentAmount => amount * _share;

    protected override bool WasEnabled { get => wasEnabled; set => wasEnabled = value; }

    protected override void Join(FlatLightManager lighting)
    {
        if (!lighting.ambients.Contains(this)) lighting.ambients.Add(this);
        Glide(lighting, 1);
    }

    protected override void Leave(FlatLightManager lighting)
    {
        Glide(lighting, 0);
    }

    private void Glide(FlatLightManager lighting, float share)
    {
        this.KillTweens();
        var seconds = !fades || !lighting.IsRoomShown ? 0 : amount < 0 ? SecondsToDarken : lighting.IsOnItsWay ? SecondsOfDusk : 0;
        if (seconds > 0) this.TweenNumber(_share, share, seconds, Set).Ease(Ease.Linear);
        else Set(share);

        void Set(float present)
        {
            _share = present;
            if (present == 0 && share == 0) lighting.ambients.Remove(this);
            lighting.NoticeSwitch();
        }
    }
}
