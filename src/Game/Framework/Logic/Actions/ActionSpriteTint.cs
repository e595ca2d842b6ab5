/*
 * Ties one tint module to the command flow of ActionTimed, which hands it target and timing; the
 * colour setters write to the module directly without asking AcceptsCommand, while Halt asks
 * first.
 */
using Framework.ActionModules;

namespace Framework.Actions;

/// <summary>Blends pictures to a colour and back.</summary>
public sealed class ActionSpriteTint : ActionTimed
{
    public ActionModuleSpriteTint tint = new();

    protected override ActionModule Module => tint;

    public void SetExecuteColor(Color color) => tint.executeValue = color;

    public void SetRevertColor(Color color) => tint.revertValue = color;

    public void Halt(bool finish)
    {
        if (AcceptsCommand()) tint.Halt(finish);
    }
}
