namespace Framework.Core.FlatLight;

/// <summary>Lightens or darkens all that lies indoors, at once: a ceiling lamp, a drawn curtain.</summary>
public class FlatLightAmbient : FlatLightSwitchable
{
    /// <summary>1 turns night into day, -1 day into night.</summary>
    public float amount;

    public bool wasEnabled;

    protected override bool WasEnabled { get => wasEnabled; set => wasEnabled = value; }

    protected override void Join(FlatLightManager lighting)
    {
        lighting.ambients.Add(this);
        lighting.NoticeSwitch();
    }

    protected override void Leave(FlatLightManager lighting)
    {
        lighting.ambients.Remove(this);
        lighting.NoticeSwitch();
    }
}
