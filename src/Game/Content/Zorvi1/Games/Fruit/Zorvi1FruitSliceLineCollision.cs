/*
 * Gathers the fruits that one stroke cuts and turns them into points. Meet adds a fruit once its
 * TouchWith has accepted the cut. CalculateScore, called when the stroke turns or ends, pays for
 * them and empties the list.
 */
namespace Framework.Custom;

/// <summary>One stroke of the fruit game. What it cuts without turning back counts together: three fruits are nine points.</summary>
[NotSaved]
public class Zorvi1FruitSliceLineCollision : Behaviour
{
    private const float SecondsBetweenSounds = 0.3f;

    private readonly List<Zorvi1FruitSliceFruit> fruits = [];
    private Zorvi1FruitSliceFruitsController? controller;
    private bool soundOn;

    /// <summary>It has passed over something.</summary>
    public void Meet(GameObject thing)
    {
        // TouchWith does the cutting, so it has to come before the bomb test: a bomb goes off but
        // is not counted.
        if (thing.Get<Zorvi1FruitSliceFruit>() is not { } fruit || !fruit.TouchWith(GameObject) || fruit.isBomb) return;

        fruits.Add(fruit);
        if (soundOn || controller?.sliceSound.OrNull() is not { } sound) return;

        soundOn = true;
        sound.Execute();
        CallLater(nameof(AllowSound), SecondsBetweenSounds);
    }

    /// <summary>Closes the segment.</summary>
    public void CalculateScore()
    {
        var collisionNumber = fruits.Count;
        if (collisionNumber == 0) return;

        // Two fruits in one segment give 4 points, in two segments 1 + 1.
        controller.OrNull()?.AddToScore(collisionNumber * collisionNumber);
        if (collisionNumber > 1) fruits.ForEach(Celebrate);
        fruits.Clear();
    }

    protected override void WhenCreated() => controller = GetAbove<Zorvi1FruitSliceFruitsController>();

    private static void Celebrate(Zorvi1FruitSliceFruit fruit)
    {
        // A cut fruit is destroyed about two seconds later, and a stroke can last longer.
        if (fruit.OrNull()?.psCombo.OrNull() is not { } stars) return;

        Log.Info("COMBO");
        stars.Play();
    }

    private void AllowSound() => soundOn = false;
}
