using Framework.Utility;

namespace Framework.Actions;

/// <summary>An action that works at once and tells code first, then the designers' listeners, before and after.</summary>
public abstract class ActionWithEvents : ActionBase
{
    public FrameworkEvent OnExecuteStart = new();
    public FrameworkEvent OnExecuteEnd = new();
    public FrameworkEvent OnRevertStart = new();
    public FrameworkEvent OnRevertEnd = new();
    public FrameworkEvent OnToggleStart = new();
    public FrameworkEvent OnToggleEnd = new();

    public event Action? ExecuteStart;

    public event Action? ExecuteEnd;

    public event Action? RevertStart;

    public event Action? RevertEnd;

    public event Action? ToggleStart;

    public event Action? ToggleEnd;

    protected void RaiseExecuteStart() => Raise(ExecuteStart, OnExecuteStart);

    protected void RaiseExecuteEnd() => Raise(ExecuteEnd, OnExecuteEnd);

    protected void RaiseRevertStart() => Raise(RevertStart, OnRevertStart);

    protected void RaiseRevertEnd() => Raise(RevertEnd, OnRevertEnd);

    protected void RaiseToggleStart() => Raise(ToggleStart, OnToggleStart);

    protected void RaiseToggleEnd() => Raise(ToggleEnd, OnToggleEnd);

    private static void Raise(Action? inCode, FrameworkEvent? wired)
    {
        inCode?.Invoke();
        wired?.Invoke();
    }
}
