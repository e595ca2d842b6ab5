using System.Collections;

namespace Framework.Custom;

/// <summary>The two lamps of road works: in turn, in turn and fast, together, together and fast, and staying as they are.</summary>
[SavedLast]
public class Zorvi1Barriers : Behaviour
{
    private const int Off = 4;

    public SpriteRenderer? leftLight;
    public SpriteRenderer? rightLight;

    /// <summary>Seconds for each phase.</summary>
    public float slowBlink;

    public float fastBlink;

    private int typeIndex;

    /// <summary>So that two barriers do not blink in step.</summary>
    private float randomStart;

    /// <summary>The next way to blink.</summary>
    public void Execute()
    {
        StopRoutines();
        typeIndex = (typeIndex + 1) % (Off + 1);
        if (typeIndex != Off) StartRoutine(Blink());
    }

    protected override void WhenStarted()
    {
        randomStart = Dice.Shared.Int(4);
        StartRoutine(Blink());
    }

    private IEnumerator Blink()
    {
        if (typeIndex == 0)
        {
            yield return Wait.Seconds(randomStart);
            randomStart = 0;
        }

        var (together, period) = (typeIndex >= 2, typeIndex % 2 == 0 ? slowBlink : fastBlink);
        for (var left = true; ; left = !left)
        {
            leftLight.OrNull()?.Enabled = left;
            rightLight.OrNull()?.Enabled = left == together;
            yield return Wait.Seconds(period);
        }
    }
}
