/*
 * Resizes the target through a scale module; the execute value is its scale, the revert value its
 * origin.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformScale : DraggableActionTimed
{
    public ActionModuleTransformScale scale = new();

    protected override ActionModule Module => scale;

    protected override LookParts Moves => LookParts.Size;

    /// <summary>
    /// A single number keeps the proportions: 1.5 becomes (1.5, 1.5).
    /// </summary>
    public void SetExecuteValue(float amount) => SetExecuteValue(new Vector2(amount, amount));

    public void SetExecuteValue(Vector2 amount) => scale.scale = amount;

    public void SetRevertValue(float amount) => SetRevertValue(new Vector2(amount, amount));

    public void SetRevertValue(Vector2 amount) => scale.origin = amount;
}
