using System.Collections;
using Framework.Core;

namespace Framework.Custom;

/// <summary>Presses a clickable after a while, and never lets go: wire its "pointerDown".</summary>
[SavedLast]
public sealed class Zorvi1TemporaryWaitAction : Behaviour
{
    public float waitTime;
    public Clickable? clickableToActivate;

    /// <summary>It starts by itself, and every wait is followed by another.</summary>
    public bool loopOnStart;

    public void Execute() => StartRoutine(PressLater());

    protected override void WhenStarted()
    {
        if (loopOnStart) Execute();
    }

    private IEnumerator PressLater()
    {
        do
        {
            yield return Wait.Seconds(waitTime);
            if (clickableToActivate.OrNull() is { } button) button.PointerDown(button.Transform.LocalPosition, pointerID: 0, pointerIndex: 1);
        }
        while (loopOnStart);
    }
}
