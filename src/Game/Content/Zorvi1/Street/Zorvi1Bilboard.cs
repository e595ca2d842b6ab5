using System.Collections;
using Framework.Actions;
using Framework.Core;

namespace Framework.Custom;

/// <summary>Shows one moving picture after the other, by lot. Its sound never stops once it has begun, so that should be very soft.</summary>
[SavedLast]
public class Zorvi1Bilboard : Behaviour
{
    public float timeToDisplayFor;

    /// <summary>One that has an object of its own is hidden while it is not its turn.</summary>
    public ActionSpriteAnimator?[] theAds = [];

    public AudioClip? sound;

    private AudioController? ac;
    private bool hasToStop;

    public void Execute()
    {
        ac.PlayUnlessPlaying();
        StopRoutines();
        StartRoutine(Cycle());
    }

    public void Revert()
    {
        StopRoutines();
        ShowOnly(-1);
    }

    public void ExecuteRevert()
    {
        if (hasToStop) Revert();
        else Execute();
        hasToStop = !hasToStop;
    }

    protected override void WhenStarted()
    {
        ac = this.KeepSound(sound, loops: true);

        // It was left running.
        if (Array.Exists(theAds, static ad => ad.OrNull() is { IsActiveAndEnabled: true, lastCommand: not ActionBaseAnimator.LastCommand.None })) ExecuteRevert();
    }

    private IEnumerator Cycle()
    {
        while (true)
        {
            ShowOnly(Dice.Shared.Int(theAds.Length));
            yield return Wait.Seconds(timeToDisplayFor);
        }
    }

    private void ShowOnly(int index)
    {
        for (var i = 0; i < theAds.Length; i++)
        {
            if (theAds[i].OrNull() is not { } ad) continue;
            if (i != index)
            {
                ad.Pause();
                ad.ResetAnimation(updateVisualState: true);
            }

            ad.Enabled = i == index;
            if (!ReferenceEquals(ad.GameObject, GameObject)) ad.GameObject.SetActive(i == index);
            if (i == index) ad.Execute();
        }
    }
}
