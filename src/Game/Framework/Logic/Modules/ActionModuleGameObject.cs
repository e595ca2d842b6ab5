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
        if (inited) return;

        inited = true;
        if (targetGameObject == null) targetGameObject = target.GameObject;
    }

    protected void RaiseExecuteStart() => Raise(OnExecuteStart, ExecuteStart);

    protected void RaiseExecuteEnd() => Raise(OnExecuteEnd, ExecuteEnd);

    protected void RaiseRevertStart() => Raise(OnRevertStart, RevertStart);

    protected void RaiseRevertEnd() => Raise(OnRevertEnd, RevertEnd);

    protected void RaiseToggleStart() => Raise(OnToggleStart, ToggleStart);

    protected void RaiseToggleEnd() => Raise(OnToggleEnd, ToggleEnd);

    private static void Raise(Action? inCode, FrameworkEvent? wired)
    {
        inCode?.Invoke();
        wired?.Invoke();
    }
}
