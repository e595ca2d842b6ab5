namespace Services.CrossPromo.UI;

/// <summary>One of the answers on the gate's blackboard.</summary>
public class MathBoardAnswers : UIClickable
{
    private TextLabel? _text;

    public bool IsCorrect { get; set; }

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    private TextLabel Label => _text ??= Get<TextLabel>()!;

    private static CPMathBoard Board => CPParentalControl.Instance!.MathBoard!;

    public override void OnPointerClick(in PointerEvent pointer)
    {
        if (Board.IsResting) return;

        OnClick(() =>
        {
            // Another answer, given while this one shook, may have brought a new sum.
            if (!Board.IsResting) CPParentalControl.Instance!.Answer(IsCorrect && Board.IsOnlyChoice(this));
        });
    }

    /// <summary>Pale for that time.</summary>
    internal void Rest(float seconds)
    {
        Label.KillTweens();
        Label.Color = Label.Color with { a = 0.2f };
        Label.TweenAlpha(1, seconds);
    }
}
