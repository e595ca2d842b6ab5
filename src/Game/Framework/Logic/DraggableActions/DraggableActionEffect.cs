using Framework.ActionModules;

namespace Framework.DraggableActions;

/// <summary>Hands its target on to a module.</summary>
public abstract class DraggableActionEffect : DraggableActionBase
{
    protected abstract ActionModule Module { get; }

    protected virtual ActionBasicProperty? Timing => null;

    public override void Execute()
    {
        if (!Enabled) return;

        base.Execute();
        Module.Execute(Target, Timing);
    }

    public override void Revert()
    {
        if (!Enabled) return;

        base.Revert();
        Module.Revert(Target, Timing);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Module.debugGO = GameObject;
    }

    /// <summary>Shows the state it was saved with.</summary>
    protected void RestoreState()
    {
        if (isOn) Execute();
        else Revert();
    }
}

/// <summary>An effect that takes its time and goes on after a save.</summary>
public abstract class DraggableActionTimed : DraggableActionEffect
{
    public ActionBasicProperty property = new();

    protected override ActionBasicProperty Timing => property;

    public void NoEventsNextRound() => Module.noEventsNextRound = true;

    public void SetDuration(float duration) => property.duration = duration;

    public void SetRandomDuration(float duration1, float duration2) => property.duration = Dice.Shared.Float(duration1, duration2);

    public void SetProperties(ActionBasicProperty property) => this.property = property;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Module.InitSaveLoad();
    }

    protected override void WhenDestroyed()
    {
        Module.UninitSaveLoad();
        base.WhenDestroyed();
    }
}
