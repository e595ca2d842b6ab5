using Framework.Core.FlatLight;

namespace Content.Common;

/// <summary>Keeps a lamp weak by day and strong by night: light on top of full daylight would only bleach what is tinted.</summary>
[SavedLast, Needs(typeof(FlatLightSource))]
public class Lamplight : DaylightFollower
{
    private const float LightByDay = 0.05f;
    private const float GlowByDay = 0.3f;

    /// <summary>The intensity in the dark.</summary>
    public float Strength = 1;

    /// <summary>Its pool of light on walls and ground, which take none from sources.</summary>
    public SpriteRenderer? Glow;

    /// <summary>Lamps come on and go out by themselves in the middle of dusk and dawn. From there to the night they swell, so that no room flashes.</summary>
    protected override float DarknessOf(FlatLightManager lighting) => lighting.DarknessAt(Math.Clamp(2 * lighting.currentPercent - 1, 0, 1));

    protected override void Show(float darkness)
    {
        Get<FlatLightSource>()!.intensity = Strength * Maths.Lerp(LightByDay, 1, darkness);
        if (Glow.OrNull() is { } glow) glow.Color = glow.Color.WithAlpha(Maths.Lerp(GlowByDay, 1, darkness));
    }
}
