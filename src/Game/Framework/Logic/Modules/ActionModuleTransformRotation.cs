using Framework.Core;

namespace Framework.ActionModules;

/// <summary>Turns a thing, clockwise for values above 0, and back.</summary>
[Serializable]
public class ActionModuleTransformRotation : ActionModuleTransformChannel
{
    public PosRotType type;
    public TurnMode mode;
    public AnimateType animationType;

    /// <summary>Where an execute leads, in degrees.</summary>
    public float rotation = 90;

    /// <summary>Where a revert leads.</summary>
    public float origin;

    /// <summary>How far the destinations move on with each command.</summary>
    public float difference;

    // An added turn that was saved on its way has only the rest still to do.
    private float _rerunFrom;
    private float _doneBefore;
    private Ease _ease;

    private bool IsAdded => mode is TurnMode.AddInWorld or TurnMode.AddLocally;

    /// <summary>Turns the target there, outside of any command.</summary>
    public void Rotate(Transform target, PosRotType type, float value, float duration, float delay, Ease ease)
    {
        TakeTarget(target);
        Keep(Turn(target, type, value, duration).Delay(delay).Ease(ease));
    }

    public void UpdateByAnimateType(int multiplier)
    {
        if (animationType != AnimateType.Simple) rotation += difference * multiplier;
        if (animationType == AnimateType.Shifting) origin += difference * multiplier;
    }

    public override void BeforeSave(Room? room = null)
    {
        base.BeforeSave(room);
        savedProgress = IsAdded && lastProperty is { } property ? Done(property) : 0;
    }

    protected internal override void PrepareRerun(bool executes)
    {
        UpdateByAnimateType(executes ? -1 : 1);
        _rerunFrom = savedProgress;
    }

    protected override Tween StartTween(Transform target, ActionBasicProperty property, bool executes)
    {
        (_doneBefore, _rerunFrom) = (_rerunFrom, 0);
        var tween = Turn(target, type, (executes ? rotation : origin) * (1 - _doneBefore), property.duration);
        UpdateByAnimateType(executes ? 1 : -1);
        _ease = executes ? property.GetInEase() : property.GetOutEase();
        return tween.Delay(executes ? property.inDelay : property.outDelay).Ease(_ease);
    }

    private float Done(ActionBasicProperty property)
    {
        var passed = RunningTime - (tweenStartTime > 0 ? property.inDelay : property.outDelay);
        return _doneBefore + (1 - _doneBefore) * Eases.At(_ease, Maths.InverseLerp(0, property.duration, passed));
    }

    private Tween Turn(Transform target, PosRotType type, float value, float duration) =>
        type == PosRotType.World ? target.TweenTurn(-value, duration, mode) : target.TweenLocalTurn(-value, duration, mode);
}
