namespace Framework.Core.FlatLight;

/// <summary>Lightens or darkens all that lies indoors: a ceiling lamp at once, a curtain while it is drawn.</summary>
public class FlatLightAmbient : FlatLightSwitchable
{
    private const float SecondsToDarken = 0.25f;

    /// <summary>1 turns night into day, -1 day into night.</summary>
    public float amount;

    public bool wasEnabled;

    private float _share;

    /// <summary>What there is of it just now.</summary>
    internal float PresentAmount => amount < 0 ? amount * _share : amount;

    protected override bool WasEnabled { get => wasEnabled; set => wasEnabled = value; }

    protected override void Join(FlatLightManager lighting)
    {
        if (!lighting.ambients.Contains(this)) lighting.ambients.Add(this);
        Darken(lighting, 1);
    }

    protected override void Leave(FlatLightManager lighting)
    {
        Darken(lighting, 0);
    }

    private void Darken(FlatLightManager lighting, float share)
    {
        this.KillTweens();
        if (amount < 0 && lighting.IsRoomShown) this.TweenNumber(_share, share, SecondsToDarken, Set);
        else Set(share);

        void Set(float present)
        {
            _share = present;
            if (present == 0 && share == 0) lighting.ambients.Remove(this);
            lighting.NoticeSwitch();
        }
    }
}
