using System.Collections;
using System.Diagnostics;

namespace Framework.Utility;

public static class ActionExtensions
{
    /// <summary>Runs the action once, on a freshly tidied heap, and tells how long it took.</summary>
    public static TimeSpan MeasureTime(this Action method)
    {
        GC.Collect();
        var start = Stopwatch.GetTimestamp();
        method();
        return Stopwatch.GetElapsedTime(start);
    }

    public static TimeSpan MeasureTime(this Action method, object? message, Object? context = null)
    {
        var elapsed = method.MeasureTime();
        var label = message is null ? "" : message + "  ";
        Log.Info(FormattableString.Invariant($"{label}Elapsed miliseconds: {elapsed.TotalMilliseconds}"), context);
        return elapsed;
    }
}

public static class CorutineExtensions
{
    /// <summary>A routine that repeats an action every frame, at least once, as long as the condition then holds.</summary>
    public static IEnumerator ExecuteWhile(this Func<bool> shouldExecute, Action executeCallback, Action? endCallback = null)
    {
        while (true)
        {
            executeCallback();
            if (!shouldExecute()) break;

            yield return null;
        }

        endCallback?.Invoke();
    }
}
