namespace Framework.Extensions;

/// <summary>A picture of the gift book: a dark shape until its day has come.</summary>
[NotSaved]
public class GiftItem : Behaviour
{
    public Color disabledColor = new(0, 0, 0, 0.5f);

    private List<Graphic> graphics = [];

    public void SetActive(bool active)
    {
        foreach (var graphic in graphics) graphic.Color = active ? Color.White : disabledColor;
    }

    protected override void WhenCreated() => graphics = GetAllBelow<Graphic>(includeInactive: true);
}
