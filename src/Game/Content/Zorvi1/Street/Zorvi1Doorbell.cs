using System.Collections;
using Framework.Core;

namespace Framework.Custom;

/// <summary>A panel of bells. A press rings one of them, whose button and name plate light up for a moment.</summary>
[SavedLast]
public class Zorvi1Doorbell : Behaviour, IPutToRest
{
    private const float LitSeconds = 0.5f;

    /// <summary>These three have an entry for each bell.</summary>
    public GameObject?[] buttonLights = [];

    public GameObject?[] nameLights = [];
    public AudioClip?[] sounds = [];

    private AudioController?[] audioControllers = [];

    /// <summary>Any of them.</summary>
    public void Execute() => Ring(Dice.Shared.Int(buttonLights.Length));

    public void Ring(int bell) => StartRoutine(RingAndLight(bell));

    public void PutToRest()
    {
        for (var bell = 0; bell < buttonLights.Length; bell++) Light(bell, false);
    }

    protected override void WhenStarted() => audioControllers = [.. sounds.Select(sound => this.KeepSound(sound, loops: false))];

    private IEnumerator RingAndLight(int bell)
    {
        Light(bell, true);
        audioControllers.ElementAtOrDefault(bell).OrNull()?.Play();
        yield return Wait.Seconds(LitSeconds);
        Light(bell, false);
    }

    private void Light(int bell, bool on)
    {
        buttonLights.ElementAtOrDefault(bell).OrNull()?.SetActive(on);
        nameLights.ElementAtOrDefault(bell).OrNull()?.SetActive(on);
    }
}
