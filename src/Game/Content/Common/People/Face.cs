/*
 * Switches between calm and glad parts and between open and shut eyes. Blink loops in the
 * background and holds back during sleep or a laugh, which it learns from _isAsleep and _laugh.
 * Laughing, sleeping and waking all come back to Rest, which restores the calm parts and the eyes
 * that _isAsleep asks for.
 */
using System.Collections;
using Framework.Core;

namespace Content.Common;

/// <summary>Blinks now and then, laughs for a moment when its owner is tapped, and sleeps with shut eyes.</summary>
[SavedLast]
public class Face : Behaviour
{
    public GameObject[] Calm = [];

    public GameObject[] Glad = [];

    public GameObject[] OpenEyes = [];

    public GameObject[] ShutEyes = [];

    private Draggable? _owner;
    private Routine? _laugh;
    private bool _isAsleep;

    protected override void WhenEnabled()
    {
        Rest();
        StartRoutine(Blink());
    }

    protected override void WhenCreated()
    {
        _owner = GetAbove<Draggable>(includeInactive: true);
        if (_owner is not null) _owner.onPointerUp += Answer;
    }

    public void Laugh()
    {
        // Otherwise the old laugh would end the new one early: with taps at 0 and 1 second, the
        // face would turn calm at 1.1 instead of 2.1.
        _laugh?.Stop();
        _laugh = StartRoutine(LaughAWhile());
    }

    public void Sleep()
    {
        // Set before Rest, which reads it. The stopped laugh no longer calls Rest itself, so it is
        // called here.
        _isAsleep = true;
        _laugh?.Stop();
        Rest();
    }

    public void Wake()
    {
        _isAsleep = false;
        Rest();
    }

    private void Answer(UpInputData touch)
    {
        // The end of a drag is no tap. The owner is set, since only he raises this.
        if (!_owner!.WasDragged && !touch.discarded) Laugh();
    }

    private IEnumerator LaughAWhile()
    {
        Show(Glad, Calm);
        yield return Wait.Seconds(1.1f);
        Rest();
    }

    private void Rest()
    {
        Show(Calm, Glad);
        if (_isAsleep) Show(ShutEyes, OpenEyes);
        else Show(OpenEyes, ShutEyes);
    }

    private IEnumerator Blink()
    {
        while (true)
        {
            yield return Wait.Seconds(Dice.Shared.Float(1.5f, 5));
            if (_isAsleep || _laugh is { IsRunning: true }) continue;

            Show(ShutEyes, OpenEyes);
            yield return Wait.Seconds(0.12f);
            // Sleep or a laugh may have begun during the 0.12 seconds; the eyes are then left to
            // Rest.
            if (!_isAsleep && _laugh is not { IsRunning: true }) Show(OpenEyes, ShutEyes);
        }
    }

    private static void Show(GameObject[] shown, GameObject[] hidden)
    {
        // Hiding comes first, so a part that is in both lists ends up shown.
        hidden.SetActive(false);
        shown.SetActive(true);
    }
}
