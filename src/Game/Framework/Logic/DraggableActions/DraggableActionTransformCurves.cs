using Framework.ActionModules;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformCurves : DraggableActionTimed
{
    public ActionModuleTransformCurves curves = new();

    protected override ActionModule Module => curves;

    public void Halt() => curves.Halt(finish: false);
}
