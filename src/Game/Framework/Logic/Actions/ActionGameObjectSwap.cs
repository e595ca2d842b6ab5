using Framework.ActionModules;

namespace Framework.Actions;

/// <summary>Shows one object in the place of another while it is on.</summary>
public sealed class ActionGameObjectSwap : ActionBase
{
    public ActionModuleGameObjectSwap actionModule = new();

    /// <summary>Fits the shape that can be grabbed to what shows.</summary>
    public bool updateColliders;

    public override void Execute()
    {
        if (!AcceptsCommand()) return;

        actionModule.Execute();
        isOn = true;
        if (updateColliders) FitColliders();
    }

    public override void Revert()
    {
        if (!AcceptsCommand()) return;

        actionModule.Revert();
        isOn = false;
        if (updateColliders) FitColliders();
    }

    /// <summary>Turns over whatever shows, and leaves the action's own state as it was.</summary>
    public void Toggle()
    {
        if (!AcceptsCommand()) return;

        actionModule.Toggle();
        if (updateColliders) FitColliders();
    }
}
