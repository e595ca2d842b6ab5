namespace Framework.Core.FlatLight;

/// <summary>Lets dusk and dawn pass, in a second each, and has the room lit once all else has moved.</summary>
[RunOrder(1000)]
public class FlatLightEngine : Behaviour
{
    /// <summary>The shown time of day is on its way.</summary>
    public bool refresh;

    [NonSerialized]
    public FlatLightManager? manager;

    protected override void WhenLateFrame()
    {
        if (manager is not { enabled: true } light) return;

        if (refresh) Advance(light);
        light.RefreshLighting();
    }

    private void Advance(FlatLightManager light)
    {
        light.currentPercent += Math.Clamp(light.realPercent - light.currentPercent, -Time.Delta, Time.Delta);
        if (!Maths.NearlyEqual(light.currentPercent, light.realPercent)) return;

        light.currentPercent = light.realPercent;
        refresh = false;
    }
}
