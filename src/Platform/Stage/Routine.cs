using System.Collections;

namespace Platform;

/// <summary>
/// Work that goes on over several frames, written as an enumerator. It may yield null to go on in the next frame, a
/// <see cref="Wait"/>, another routine, or an enumerator to run first.
/// </summary>
public sealed class Routine
{
    // An enumerator that yields another one waits for it; the innermost stands last.
    private readonly Stack<IEnumerator> _steps = new();
    private bool _isStepping;

    internal Routine(Component host, IEnumerator steps)
    {
        Host = host;
        Operation = steps;
        _steps.Push(steps);
    }

    public Component Host { get; }

    public bool IsRunning { get; private set; } = true;

    internal IEnumerator Operation { get; }

    internal Wait Waiting { get; private set; }

    internal bool WaitsForFrameEnd => IsRunning && Waiting.Kind == WaitKind.FrameEnd;

    public void Stop()
    {
        if (!IsRunning) return;

        IsRunning = false;
        // One that stops itself is still inside its enumerator and ends there.
        if (!_isStepping) DisposeSteps();
    }

    internal void Step()
    {
        if (_isStepping) return;

        _isStepping = true;
        try
        {
            while (_steps.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    End(_steps.Pop());
                    if (_steps.Count == 0) IsRunning = false;
                    continue;
                }

                if (!IsRunning) break;

                if (steps.Current is IEnumerator inner)
                {
                    _steps.Push(inner);
                    continue;
                }

                Waiting = Wait.For(steps.Current);
                return;
            }
        }
        catch (Exception error)
        {
            IsRunning = false;
            Log.Error(error, Host);
        }
        finally
        {
            _isStepping = false;
            if (!IsRunning) DisposeSteps();
        }
    }

    private void DisposeSteps()
    {
        while (_steps.TryPop(out var steps)) End(steps);
    }

    /// <summary>Runs what the routine wants done in any case. An error there stops neither the others nor whoever ends it.</summary>
    private void End(IEnumerator steps)
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception error)
        {
            Log.Error(error, Host);
        }
    }
}
