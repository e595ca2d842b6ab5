namespace Services.CrossPromo.UI;

/// <summary>The gate's blackboard: a sum below ten, and three answers.</summary>
public class CPMathBoard : UIObject
{
    private const string BoardPicture = "math-question-board";
    private const int LargestAddend = 8;
    private const int LargestSum = 9;

    [NotSaved]
    public Image? Image;

    [NotSaved]
    public TextLabel? Equation;

    [NotSaved]
    public TextLabel? TryAgain;

    public MathBoardAnswers[] Answers = [];

    private Sprite? _resourceImage;

    public override void Show()
    {
        Image!.Sprite = _resourceImage = Stage.Current.Resources.Get<Sprite>(BoardPicture) ?? throw new InvalidOperationException("The gate has no board.");
        TryAgain!.Enabled = false;
        base.Show();
        Setup();
    }

    public override void Hide()
    {
        Image?.Sprite = null;
        if (_resourceImage is not null) Stage.Current.Resources.Unload(_resourceImage);
        _resourceImage = null;
        base.Hide();
    }

    public void Retry()
    {
        TryAgain!.Enabled = true;
        Setup();
    }

    public void Setup()
    {
        var addends = new Randomizer(1, LargestAddend);
        var first = addends.GetRandom();
        var second = Draw(addends, number => first + number <= LargestSum);
        var sum = first + second;

        var mistakes = new Randomizer(1, LargestAddend);
        var places = new Randomizer(0, Answers.Length - 1);
        foreach (var value in (int[])[sum, Draw(mistakes, number => number != sum), Draw(mistakes, number => number != sum)])
        {
            var answer = Answers[places.GetRandom()];
            (answer.Text, answer.IsCorrect) = (FormattableString.Invariant($"{value}"), value == sum);
        }

        Equation!.Text = FormattableString.Invariant($"{first}+{second} = ?");
    }

    private static int Draw(Randomizer numbers, Func<int, bool> fits)
    {
        while (true)
        {
            if (numbers.GetRandom() is var number && fits(number)) return number;
        }
    }
}
