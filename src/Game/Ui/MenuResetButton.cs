/// <summary>The arrow of the reset button, which is its first child: it goes round once while the button is held.</summary>
[NotSaved]
public class MenuResetButton : Behaviour
{
    private const float SecondsBack = 0.1f;

    /// <summary>Of the whole turn, in seconds.</summary>
    public float duration;

    private Transform? arrow;

    public virtual void BeginPress()
    {
        KillTweens();
        arrow?.TweenLocalTurn(-360f, duration, TurnMode.AddLocally).Ease(Ease.InCirc);
    }

    public virtual void EndPress(float progress)
    {
        KillTweens();
        arrow?.TweenLocalTurn(0f, SecondsBack).Ease(Ease.OutBounce);
    }

    public virtual void KillTweens() => arrow?.KillTweens();

    protected override void WhenCreated() => arrow = Transform.Children.FirstOrDefault();
}
