using System.Collections;
using Content.Common;
using Framework.Core;

namespace Framework.Custom;

/// <summary>A chain of lights: each tap brings the next way to blink. After a load it stands still until it is tapped.</summary>
public sealed class LightsAnimation : Behaviour
{
    private const int Patterns = 3;
    private const float Step = 0.3f;
    private const float Pause = 0.5f;

    public bool isOn;
    public List<GameObject?> lightsList = [];

    /// <summary>It goes dark between any two patterns, and not only after the last.</summary>
    public bool disableOnTap;

    /// <summary>The one chosen last. From 3, which is dark, the next tap begins with the first.</summary>
    public int currentAnimation;

    private Clickable? click;

    public void LightsController()
    {
        StopRoutines();
        ResetAnimation();
        if (disableOnTap && isOn)
        {
            isOn = false;
            if (currentAnimation == Patterns - 1) currentAnimation = -1;
            return;
        }

        currentAnimation = (currentAnimation + 1) % (Patterns + 1);
        isOn = currentAnimation != Patterns;
        if (isOn) StartRoutine(currentAnimation switch { 0 => Chase(), 1 => Alternate(), _ => FillAndEmpty() });
    }

    public void ResetAnimation() => lightsList.SetActive(false);

    protected override void WhenStarted()
    {
        click = Get<Clickable>();
        click?.onPointerTap += PointerTap;
    }

    protected override void WhenDestroyed() => click?.onPointerTap -= PointerTap;

    private void PointerTap(UpInputData inputData) => LightsController();

    private IEnumerator Chase()
    {
        while (isOn)
        {
            if (lightsList.Count == 0) yield return Wait.Seconds(Step);
            for (var i = 0; i < lightsList.Count; i++)
            {
                yield return Show(i, true);
                yield return Show(i, false);
            }
        }
    }

    private IEnumerator Alternate()
    {
        for (var side = 0; isOn || side == 1; side = 1 - side)
        {
            for (var i = 0; i < lightsList.Count; i++) lightsList[i].OrNull()?.SetActive(i % 2 == side);
            yield return Wait.Seconds(Pause);
        }

        ResetAnimation();
    }

    private IEnumerator FillAndEmpty()
    {
        while (isOn)
        {
            for (var i = 0; i < lightsList.Count; i++) yield return Show(i, true);
            yield return Wait.Seconds(Pause);
            for (var i = 0; i < lightsList.Count; i++) yield return Show(i, false);
        }
    }

    private Wait Show(int light, bool on)
    {
        lightsList[light].OrNull()?.SetActive(on);
        return Wait.Seconds(Step);
    }
}
