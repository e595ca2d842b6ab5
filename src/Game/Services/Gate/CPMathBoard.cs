namespace Services.CrossPromo.UI;

/// <summary>The gate's blackboard: a sum below ten, and three answers.</summary>
public class CPMathBoard : UIObject
{
    private const string BoardPicture = "math-question-board";
    private const int LargestAddend = 8;
    private const int LargestSum = 9;
    private const float RestAfterMistake = 1;

    [NotSaved]
    public Image? Image;

    [NotSaved]
    public TextLabel? Equation;

    [NotSaved]
    public TextLabel? TryAgain;

    public MathBoardAnswers[] Answers = [];

    private readonly List<MathBoardAnswers> _touched = [];
    private Sprite? _resourceImage;
    private float _restsUntil;

    /// <summary>After a mistake no answer counts for a moment: whoever only tries has to wait.</summary>
    public bool IsResting => Time.Now < _restsUntil;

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
        _restsUntil = Time.Now + RestAfterMistake;
        foreach (var answer in Answers) answer.Rest(RestAfterMistake);
        Setup();
    }

    /// <summary>A palm touches several answers at once, and one of them is always right.</summary>
    internal bool IsOnlyChoice(MathBoardAnswers answer) => _touched.TrueForAll(touched => touched == answer);

    public void Setup()
    {
        _touched.Clear();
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

    /// <summary>Fingers that lie on the board together count together, also those that no button hears of. A new one alone begins anew.</summary>
    protected override void WhenFrame()
    {
        var touches = Stage.Current.Input.Touches;
        if (IsHidden || touches.Count == 0) return;
        if (touches is [{ Phase: TouchPhase.Began }]) _touched.Clear();

        for (var i = 0; i < touches.Count; i++)
        {
            if (Stage.Current.Ui.Find(touches[i].Position)?.GameObject.GetAbove<MathBoardAnswers>() is { } answer && !_touched.Contains(answer)) _touched.Add(answer);
        }
    }

    private static int Draw(Randomizer numbers, Func<int, bool> fits)
    {
        while (true)
        {
            if (numbers.GetRandom() is var number && fits(number)) return number;
        }
    }
}
