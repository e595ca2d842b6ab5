using Framework.ActionModules;
using Framework.Core;

namespace Framework.Actions;

/// <summary>An action whose effect takes its time: it hands its target and timing on to a module.</summary>
public abstract class ActionTimed : ActionBase, IPutToRest
{
    public ActionBasicProperty property = new();

    protected abstract ActionModule Module { get; }

    public override void Execute()
    {
        if (!AcceptsCommand()) return;

        Module.Execute(target, property);
        isOn = true;
    }

    public override void Revert()
    {
        if (!AcceptsCommand()) return;

        Module.Revert(target, property);
        isOn = false;
    }

    public void SetDuration(float duration) => property.duration = duration;

    public void SetRandomDuration(float duration1, float duration2) => property.duration = Dice.Shared.Float(duration1, duration2);

    public void SetProperties(ActionBasicProperty property) => this.property = property;

    /// <summary>It takes commands before its first frame, and even while it is hidden.</summary>
    bool IPutToRest.HasBegun => Module.FollowsRooms;

    void IPutToRest.PutToRest() => Module.BeforeSave();

    protected override void WhenPrepared()
    {
        base.WhenPrepared();
        Module.debugGO = GameObject;
        Module.InitSaveLoad();
    }

    protected override void WhenDestroyed() => Module.UninitSaveLoad();
}
