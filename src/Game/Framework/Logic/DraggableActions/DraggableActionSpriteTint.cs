using Framework.ActionModules;

namespace Framework.DraggableActions;

public sealed class DraggableActionSpriteTint : DraggableActionTimed
{
    public ActionModuleSpriteTint tint = new();

    protected override ActionModule Module => tint;

    public void Halt(bool finish)
    {
        if (Enabled) tint.Halt(finish);
    }

    public void SetExecuteColor(Color color) => tint.executeValue = color;

    public void SetRevertColor(Color color) => tint.revertValue = color;

    /// <summary>A thing comes into the room in its plain colours, whatever was going on when it was saved.</summary>
    protected override void WhenStarted() => tint.Revert(Target, new ActionBasicProperty());
}
