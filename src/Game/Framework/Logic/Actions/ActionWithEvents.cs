/*
 * Gives an action six moments to announce: start and end of execute, revert and toggle. Each has a
 * C# event for code and a FrameworkEvent for designers, and a protected Raise method hands the two
 * to EventPair.Raise. A subclass has to call these methods around its own work, since Execute and
 * Revert are not overridden here.
 */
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

    /// <summary>
    /// Null until somebody subscribes and handed on like that, whereas the FrameworkEvent fields
    /// start out as objects.
    /// </summary>
    public event Action? ExecuteStart;

    public event Action? ExecuteEnd;

    public event Action? RevertStart;

    public event Action? RevertEnd;

    public event Action? ToggleStart;

    public event Action? ToggleEnd;

    protected void RaiseExecuteStart() => EventPair.Raise(ExecuteStart, OnExecuteStart);

    protected void RaiseExecuteEnd() => EventPair.Raise(ExecuteEnd, OnExecuteEnd);

    protected void RaiseRevertStart() => EventPair.Raise(RevertStart, OnRevertStart);

    protected void RaiseRevertEnd() => EventPair.Raise(RevertEnd, OnRevertEnd);

    protected void RaiseToggleStart() => EventPair.Raise(ToggleStart, OnToggleStart);

    protected void RaiseToggleEnd() => EventPair.Raise(ToggleEnd, OnToggleEnd);
}
