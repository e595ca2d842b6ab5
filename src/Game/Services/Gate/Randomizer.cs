namespace Services.CrossPromo.UI;

/// <summary>Draws each number between two bounds once. The bounds themselves come half as readily as the others.</summary>
public class Randomizer
{
    private const int NoNumber = -999999;
    private const string AllDrawn = "You have generated all numbers between min and max, call reset if you want to begin again.";

    private readonly List<int> asked = [];

    public Randomizer(int min, int max)
    {
        (Minimum, Maximum) = (min, max);
        Reset();
    }

    public Randomizer(NumberRange range) : this(range.Minimum, range.Maximum)
    {
    }

    public int Minimum { get; }

    public int Maximum { get; }

    public int NumbersLeft { get; private set; }

    public int LastNumber { get; private set; } = NoNumber;

    public static int RandomNr(int low, int high) => (int)MathF.Round(low + Dice.Shared.Float() * (high - low), MidpointRounding.ToEven);

    public int GetRandom() => NumbersLeft > 0 ? GetRandom(dontCheck: false) : throw new InvalidOperationException($"{AllDrawn}({Minimum},{Maximum})");

    /// <param name="dontCheck">Any number will do, and it is not used up.</param>
    public int GetRandom(bool dontCheck)
    {
        if (dontCheck) return LastNumber = RandomNr(Minimum, Maximum);
        if (NumbersLeft < 1) throw new InvalidOperationException(AllDrawn);

        LastNumber = CheckIfRandom(RandomNr(Minimum, Maximum), asked);
        asked.Add(LastNumber);
        NumbersLeft--;
        return LastNumber;
    }

    /// <summary>Any but the last one, where there is a choice.</summary>
    public int GetSemi() => LastNumber = Minimum == Maximum ? Minimum : CheckIfRandom(RandomNr(Minimum, Maximum), [LastNumber]);

    public void Reset()
    {
        asked.Clear();
        NumbersLeft = Math.Abs(Maximum - Minimum) + 1;
    }

    private int CheckIfRandom(int number, List<int> given)
    {
        while (given.Contains(number)) number = RandomNr(Minimum, Maximum);
        return number;
    }
}
