/*
 * Switches sets of objects on and off to change a face's expression. Blink loops from the moment
 * the face is enabled, while a tap on the owner or a call to Laugh starts LaughAWhile. Blink
 * checks _laugh so as not to start a blink during a laugh.
 */
using System.Collections;
using Framework.Core;

namespace Content.Common;

/// <summary>Blinks now and then, and laughs for a moment when its owner is tapped.</summary>
[SavedLast]
public class Face : Behaviour
{
    public GameObject[] Calm = [];

    public GameObject[] Glad = [];

    public GameObject[] OpenEyes = [];

    public GameObject[] ShutEyes = [];

    private Draggable? _owner;
    private Routine? _laugh;

    protected override void WhenEnabled()
    {
        Show(Calm, Glad);
        Show(OpenEyes, ShutEyes);
        StartRoutine(Blink());
    }

    protected override void WhenCreated()
    {
        _owner = GetAbove<Draggable>(includeInactive: true);
        if (_owner is not null) _owner.onPointerUp += Answer;
    }

    public void Laugh()
    {
        // Without this, a second tap after 0.8 seconds would have the first routine end the new
        // laugh 0.3 seconds later.
        _laugh?.Stop();
        _laugh = StartRoutine(LaughAWhile());
    }

    private void Answer(UpInputData touch)
    {
        if (!_owner!.WasDragged && !touch.discarded) Laugh();
    }

    private IEnumerator LaughAWhile()
    {
        Show(Glad, Calm);
        yield return Wait.Seconds(1.1f);
        Show(Calm, Glad);
    }

    private IEnumerator Blink()
    {
        while (true)
        {
            yield return Wait.Seconds(Dice.Shared.Float(1.5f, 5));
            // The blink is skipped, not postponed: a new wait of 1.5 to 5 seconds begins.
            if (_laugh is { IsRunning: true }) continue;

            Show(ShutEyes, OpenEyes);
            yield return Wait.Seconds(0.12f);
            if (_laugh is not { IsRunning: true }) Show(OpenEyes, ShutEyes);
        }
    }

    private static void Show(GameObject[] shown, GameObject[] hidden)
    {
        // Hiding comes first, so a part in both sets ends up visible.
        foreach (var part in hidden) part.SetActive(false);
        foreach (var part in shown) part.SetActive(true);
    }
}
