using Framework.Actions;
using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A fan: each tap lights one more lamp, with longer smoke and more noise, and the tap after the last switches it off.</summary>
[Needs(typeof(Clickable)), Needs(typeof(ActionParticleSystemControl))]
public sealed class SmokeExhaust : Behaviour
{
    public GameObject? onButton;
    public GameObject? offButton;
    public List<GameObject?> powerIndicators = [];

    /// <summary>The lamp to light next; it stays at the last one.</summary>
    public int index;

    /// <summary>All lamps are lit.</summary>
    public bool isOn;

    public float defaultLifeTime;
    public float addLifeTime = 0.2f;

    [RequiredField]
    public ActionAudioControl? fanLoop;

    public ActionAudioControl? fanSwitch;
    public float defaultVolume;
    public float addVolume = 0.25f;

    private Clickable? click;
    private ActionParticleSystemControl? psController;

    /// <summary>How many lamps are lit.</summary>
    public int Power => isOn ? powerIndicators.Count : index;

    protected override void WhenStarted()
    {
        if (powerIndicators.Count == 0)
        {
            Log.Warning($"{Name} has no power indicators and will not work.", this);
            return;
        }

        (click, psController) = (Get<Clickable>(), Get<ActionParticleSystemControl>());
        click?.onPointerTap += OnTap;
        fanLoop.OrNull()?.control.volume = defaultVolume;
        Blow(Power > 0);
        ShowPower();
    }

    protected override void WhenDestroyed() => click?.onPointerTap -= OnTap;

    private void OnTap(UpInputData inputData)
    {
        fanSwitch.OrNull()?.Execute();
        var wasRunning = Power > 0;
        if (isOn) (index, isOn) = (0, false);
        else if (index >= powerIndicators.Count - 1) isOn = true;
        else index++;

        if (wasRunning != Power > 0) Blow(Power > 0);
        ShowPower();
    }

    private void Blow(bool on)
    {
        foreach (var action in (ReadOnlySpan<ActionBase?>)[psController, fanLoop])
        {
            if (on) action.OrNull()?.Execute();
            else action.OrNull()?.Revert();
        }
    }

    private void ShowPower()
    {
        onButton.OrNull()?.SetActive(Power > 0);
        offButton.OrNull()?.SetActive(Power == 0);
        for (var i = 0; i < powerIndicators.Count; i++) powerIndicators[i].OrNull()?.SetActive(i < Power);

        var raises = Math.Max(Power - 1, 0);
        psController.OrNull()?.target.OrNull()?.GetBelow<ParticleSystem>()?.StartLifetime = defaultLifeTime + raises * addLifeTime;

        // One that has no room for a whole step up stays as loud as it began.
        fanLoop.OrNull()?.control.AudioController.OrNull()?.Volume = defaultVolume + (defaultVolume + addVolume <= 1 ? raises * addVolume : 0);
    }
}
