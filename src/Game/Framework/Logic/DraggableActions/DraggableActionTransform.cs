/*
 * Runs one module that can move, turn and resize the target, and lets callers change the values
 * for executing and reverting. The setters write to the module without calling Execute or Revert.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

/// <summary>Moves, turns and resizes a thing in any combination.</summary>
public sealed class DraggableActionTransform : DraggableActionTimed
{
    public ActionModuleTransform m_transform = new();

    protected override ActionModule Module => m_transform;

    /// <summary>
    /// Adds one flag for each part that is switched on, read anew at each call: doPosition and
    /// doScale alone give Place | Size, and none gives 0.
    /// </summary>
    protected override LookParts Moves =>
        (m_transform.doPosition ? LookParts.Place : 0) | (m_transform.doRotation ? LookParts.Turn : 0) | (m_transform.doScale ? LookParts.Size : 0);

    public void SetExecutePositionValue(Vector2 amount) => m_transform.Position.offset = amount;

    public void SetRevertPositionValue(Vector2 amount) => m_transform.Position.origin = amount;

    public void SetExecuteRotationValue(float amount) => m_transform.Rotation.rotation = amount;

    public void SetRevertRotationValue(float amount) => m_transform.Rotation.origin = amount;

    /// <summary>
    /// One number serves both axes: 2 becomes (2, 2).
    /// </summary>
    public void SetExecuteScaleValue(float amount) => SetExecuteScaleValue(new Vector2(amount, amount));

    public void SetExecuteScaleValue(Vector2 amount) => m_transform.Scale.scale = amount;

    public void SetRevertScaleValue(float amount) => SetRevertScaleValue(new Vector2(amount, amount));

    public void SetRevertScaleValue(Vector2 amount) => m_transform.Scale.origin = amount;
}
