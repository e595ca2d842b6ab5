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

    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() => CPParentalControl.Instance!.Answer(IsCorrect));
}
