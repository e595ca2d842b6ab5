/*
 * Feeds one transform module through the Execute and Revert of ActionTimed, which pass it target
 * and timing. The setters write straight into the module's Position, Rotation and Scale and do not
 * ask AcceptsCommand, so they work also while commands are refused. Halt does ask, and then does
 * nothing when refused.
 */
using Framework.ActionModules;
using Framework.Core.Sockets;

namespace Framework.Actions;

/// <summary>Moves, turns and resizes its target, and brings it back.</summary>
public class ActionTransform : ActionTimed
{
    public ActionModuleTransform m_transform = new();

    protected override ActionModule Module => m_transform;

    public void Execute(Socket? socket) => Log.Info($"Execute (Socket) is not working for {socket} on {target}", this);

    public virtual void Halt(bool finish)
    {
        if (AcceptsCommand()) m_transform.Halt(finish);
    }

    public void NoEventsNextRound() => m_transform.noEventsNextRound = true;

    public void SetExecutePositionValue(Vector2 amount) => m_transform.Position.offset = amount;

    public void SetRevertPositionValue(Vector2 amount) => m_transform.Position.origin = amount;

    public void SetExecuteRotationValue(float amount) => m_transform.Rotation.rotation = amount;

    public void SetRevertRotationValue(float amount) => m_transform.Rotation.origin = amount;

    /// <summary>
    /// One number stands for both axes: 2 becomes (2, 2) and goes through the Vector2 overload,
    /// which is the one to call for uneven scales.
    /// </summary>
    public void SetExecuteScaleValue(float amount) => SetExecuteScaleValue(new Vector2(amount, amount));

    public void SetExecuteScaleValue(Vector2 amount) => m_transform.Scale.scale = amount;

    public void SetRevertScaleValue(float amount) => SetRevertScaleValue(new Vector2(amount, amount));

    public void SetRevertScaleValue(Vector2 amount) => m_transform.Scale.origin = amount;
}
