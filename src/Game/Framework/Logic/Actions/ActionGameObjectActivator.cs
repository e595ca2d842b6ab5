namespace Framework.Actions;

/// <summary>Hides an object and shows it again: to execute is to switch it off.</summary>
public class ActionGameObjectActivator : ActionWithEvents
{
    public override void Execute()
    {
        if (!AcceptsCommand()) return;

        RaiseExecuteStart();
        Switch(false);
        isOn = true;
        RaiseExecuteEnd();
    }

    public override void Revert()
    {
        if (!AcceptsCommand()) return;

        RaiseRevertStart();
        Switch(true);
        isOn = false;
        RaiseRevertEnd();
    }

    /// <summary>Turns over whatever the object is, and leaves the action's own state as it was.</summary>
    public virtual void Toggle()
    {
        if (!AcceptsCommand()) return;

        RaiseToggleStart();
        if (target != null) Switch(!target.GameObject.IsActive);
        RaiseToggleEnd();
    }

    private void Switch(bool active)
    {
        if (target != null) target.GameObject.IsActive = active;
    }
}
