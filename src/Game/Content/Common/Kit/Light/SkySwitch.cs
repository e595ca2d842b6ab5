using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Lets a tap change the sky over the whole town: windows, sun and moon, clouds and the weather vane have one.</summary>
[SavedLast]
public class SkySwitch : Component
{
    /// <summary>The first of the further kinds of weather.</summary>
    private const int Leaves = 0;

    public AudioClip? DuskSound;

    public AudioClip? DawnSound;

    private static EnvironmentManager? Sky => ManagerRunner.FindManager<EnvironmentManager>();

    public void SwapDayTime()
    {
        if (Sky is not { } sky) return;

        sky.SwapDayTime();
        this.Say(sky.isDaytime ? DawnSound : DuskSound);
    }

    /// <summary>Rain, snow, dry, and round again.</summary>
    public void NextWeather()
    {
        if (Sky is not { } sky) return;

        if (sky.IsRaining)
        {
            sky.StopRain();
            sky.StartSnow();
        }
        else if (sky.IsSnowing)
        {
            sky.StopSnow();
        }
        else
        {
            sky.StartRain();
        }
    }

    public void ToggleWind()
    {
        if (Sky is not { } sky) return;

        if (sky.IsParticleOn(Leaves)) sky.StopParticle(Leaves);
        else sky.StartParticle(Leaves);
    }
}
