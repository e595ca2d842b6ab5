using System.Reflection;

namespace Framework.Utility;

/// <summary>A designer-bound question: every listener answers yes or no.</summary>
[Serializable]
public class FrameworkBoolEvent
{
    [FrameworkEventListenerMethodFilter(nameof(FilterBools))]
    public FrameworkEventListener[] listeners = [];

    /// <summary>All answers in order; null when a listener gave none.</summary>
    public bool[]? Invoke()
    {
        var answers = new bool[listeners?.Length ?? 0];
        for (var i = 0; i < answers.Length; i++)
        {
            if (Ask(listeners![i]) is not { } answer) return null;

            answers[i] = answer;
        }

        return answers;
    }

    /// <summary>Stops at the first yes.</summary>
    public bool CheckAnyTrue() => CheckAny(true);

    /// <summary>Stops at the first no.</summary>
    public bool CheckAnyFalse() => CheckAny(false);

    /// <summary>Asks everybody, also after a no.</summary>
    public bool CheckAllTrue() => Invoke() is { } answers && !answers.Contains(false);

    /// <summary>Asks everybody, also after a yes.</summary>
    public bool CheckAllFalse() => Invoke() is { } answers && !answers.Contains(true);

    private static bool FilterBools(MethodInfo method) => method.ReturnType == typeof(bool);

    private static bool? Ask(FrameworkEventListener? listener)
    {
        if (listener?.Invoke() is bool answer) return answer;

        Log.Error("Invalid return from listener expected bool:" + listener?.methodName);
        return null;
    }

    private bool CheckAny(bool wanted)
    {
        foreach (var listener in listeners ?? [])
        {
            if (Ask(listener) is not { } answer) return false;
            if (answer == wanted) return true;
        }

        return false;
    }
}

/// <summary>Names an operation of the declaring class that picks the methods designers may choose for the listeners.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FrameworkEventListenerMethodFilterAttribute(string filterMethodName) : Attribute
{
    public string FilterMethodName { get; } = filterMethodName;
}

/// <summary>The argument types that an event offers to its listeners.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EventParameterTypesAttribute(params Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}
