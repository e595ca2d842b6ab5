namespace Framework.ActionModules;

/// <summary>Moves a thing to a place and back to another one.</summary>
[Serializable]
public class ActionModuleTransformPosition : ActionModuleTransformChannel
{
    public PosRotType type;
    public AnimateType animationType;

    /// <summary>Where an execute leads.</summary>
    public Vector2 offset;

    /// <summary>Where a revert leads.</summary>
    public Vector2 origin;

    /// <summary>How far the destinations move on with each command.</summary>
    public Vector2 difference;

    /// <summary>Moves the target there, outside of any command.</summary>
    public void Offset(Transform target, PosRotType type, Vector2 value, float duration, float delay, Ease ease)
    {
        TakeTarget(target);
        Keep(Move(target, type, value, duration).Delay(delay).Ease(ease));
    }

    public void UpdateByAnimateType(int multiplier)
    {
        if (animationType != AnimateType.Simple) offset += difference * multiplier;
        if (animationType == AnimateType.Shifting) origin += difference * multiplier;
    }

    protected internal override void PrepareRerun(bool executes) => UpdateByAnimateType(executes ? -1 : 1);

    protected override Tween StartTween(Transform target, ActionBasicProperty property, bool executes)
    {
        var tween = Move(target, type, executes ? offset : origin, property.duration);
        UpdateByAnimateType(executes ? 1 : -1);
        return executes ? tween.Delay(property.inDelay).Ease(property.GetInEase()) : tween.Delay(property.outDelay).Ease(property.GetOutEase());
    }

    private static Tween Move(Transform target, PosRotType type, Vector2 to, float duration) =>
        type == PosRotType.World ? target.TweenMove(to, duration) : target.TweenLocalMove(to, duration);
}
