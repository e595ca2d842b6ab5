/*
 * Holds the object a derived effect acts on, and raises the start and end of its execute, revert
 * and toggle. Derived classes do the work and call the Raise methods around it; nothing here
 * raises a moment by itself.
 */
using Framework.Utility;

namespace Framework.ActionModules;

/// <summary>An effect on a whole object that is done at once; each moment goes to code first, then to the designers' listeners.</summary>
[Serializable]
public abstract class ActionModuleGameObject
{
    public GameObject? targetGameObject;
    public FrameworkEvent ExecuteStart = new();
    public FrameworkEvent ExecuteEnd = new();
    public FrameworkEvent RevertStart = new();
    public FrameworkEvent RevertEnd = new();
    public FrameworkEvent ToggleStart = new();
    public FrameworkEvent ToggleEnd = new();

    private bool inited;

    public event Action? OnExecuteStart;

    public event Action? OnExecuteEnd;

    public event Action? OnRevertStart;

    public event Action? OnRevertEnd;

    public event Action? OnToggleStart;

    public event Action? OnToggleEnd;

    public void Init(Transform target)
    {
        // Only the first call counts, so a later one with another target changes nothing.
        if (inited) return;

        inited = true;
        // An object that has been set beforehand wins; the owner's own object only fills the gap.
        if (targetGameObject == null) targetGameObject = target.GameObject;
    }

    protected void RaiseExecuteStart() => EventPair.Raise(OnExecuteStart, ExecuteStart);

    protected void RaiseExecuteEnd() => EventPair.Raise(OnExecuteEnd, ExecuteEnd);

    protected void RaiseRevertStart() => EventPair.Raise(OnRevertStart, RevertStart);

    protected void RaiseRevertEnd() => EventPair.Raise(OnRevertEnd, RevertEnd);

    protected void RaiseToggleStart() => EventPair.Raise(OnToggleStart, ToggleStart);

    protected void RaiseToggleEnd() => EventPair.Raise(OnToggleEnd, ToggleEnd);
}
