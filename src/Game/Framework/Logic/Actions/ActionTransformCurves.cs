using Framework.ActionModules;

namespace Framework.Actions;

/// <summary>Moves, turns and resizes its target along drawn curves.</summary>
public sealed class ActionTransformCurves : ActionTimed
{
    public ActionModuleTransformCurves curves = new();

    protected override ActionModule Module => curves;

    public void Halt(bool finish)
    {
        if (AcceptsCommand()) curves.Halt(finish);
    }
}
