using Framework.ActionModules;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformRotation : DraggableActionTimed
{
    public ActionModuleTransformRotation rotation = new();

    protected override ActionModule Module => rotation;

    public void SetExecuteValue(float amount) => rotation.rotation = amount;

    public void SetRevertValue(float amount) => rotation.origin = amount;
}
