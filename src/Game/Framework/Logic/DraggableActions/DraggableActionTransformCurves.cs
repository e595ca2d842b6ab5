/*
 * Runs a curve module on the target and names place, turn and size as moved, whatever the curves
 * hold.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformCurves : DraggableActionTimed
{
    public ActionModuleTransformCurves curves = new();

    protected override ActionModule Module => curves;

    protected override LookParts Moves => LookParts.Place | LookParts.Turn | LookParts.Size;

    public void Halt() => curves.Halt(finish: false);
}
