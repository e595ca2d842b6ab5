namespace Framework.Custom;

/// <summary>What is thrown, when and how hard. A force acts for one step, so mass and gravity scale decide the flight.</summary>
public partial class Zorvi1FruitSliceFruitsController
{
    private const float SecondsToFirstThrow = 1;
    private const float ShortestPause = 0.2f;
    private const float LongestPause = 0.3f;

    public float minRandomX;
    public float maxRandomX;
    public float yValue = 4.184f;

    /// <summary>What starts left of it flies to the right, and the other way round.</summary>
    public float middleLimit;

    /// <summary>Bombs too. What stands in it twice comes twice as often.</summary>
    public List<GameObject> fruits = [];

    /// <summary>All that is in the air.</summary>
    public List<GameObject> clones = [];

    /// <summary>So many of a hundred chances are taken; there are about four a second.</summary>
    public int throwChance = 30;

    /// <summary>A game begins with so many seconds in which nothing can end it.</summary>
    public float secondsWithoutBombs;

    public float throwTorque = 1.5f;
    public float sideForce = 8;
    public int minFruitForce = 55;
    public int maxFruitForce = 69;
    public int minBombForce = 70;
    public int maxBombForce = 74;

    public void Spawn()
    {
        var dice = Dice.Shared;
        if (dice.Int(100) >= throwChance) return;

        var template = dice.Pick(fruits);
        var isBomb = template.Get<Zorvi1FruitSliceFruit>()!.isBomb;
        if (isBomb && defaultTimeLeft - timeLeft < secondsWithoutBombs) return;

        var thrown = Copy(template, new Vector3(dice.Float(minRandomX, maxRandomX), yValue), Quaternion.Identity, Transform);
        clones.Add(thrown);

        var up = isBomb ? dice.Int(minBombForce, maxBombForce + 1) : dice.Int(minFruitForce, maxFruitForce + 1);
        var body = thrown.Get<Rigidbody2D>()!;
        body.AddTorque(throwTorque);
        body.AddForce(new Vector2(thrown.Transform.Position.x < middleLimit ? sideForce : -sideForce, up));
    }

    public void ClearList()
    {
        foreach (var clone in clones) Destroy(clone);
        clones.Clear();
    }

    private void StartThrowing() => CallRepeatedly(nameof(Spawn), SecondsToFirstThrow, Dice.Shared.Float(ShortestPause, LongestPause));

    private void StopThrowing()
    {
        CancelCalls();
        ClearList();
    }
}
