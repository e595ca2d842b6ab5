namespace Framework.Utility;

/// <summary>
/// An event that designers wire: each listener names an object, a method of it and what to call it with. A listener that
/// fails ends the raise. Nobody may replace the listeners of the event that is calling him.
/// </summary>
[Serializable]
public class FrameworkEvent
{
    public FrameworkEventListener[] listeners = [];

    /// <summary>Calls all listeners in order and returns their answers.</summary>
    public object?[] Invoke() => ListenerArray.Call(listeners);
}

/// <summary>A <see cref="FrameworkEvent"/> that hands one value to the listeners that ask for it.</summary>
[Serializable]
public class FrameworkEvent<T> : IStoreHooks
{
    private static readonly Type[] s_types = [typeof(T)];

    public FrameworkEventListener[] listeners = [];

    /// <inheritdoc cref="FrameworkEvent.Invoke"/>
    public object?[] Invoke(T param1) => ListenerArray.Call(listeners, param1);

    public virtual void OnBeforeSerialize()
    {
    }

    public virtual void OnAfterDeserialize() => ListenerArray.Bind(listeners, TypeProvider);

    private static Type[] TypeProvider() => s_types;
}

/// <summary>A <see cref="FrameworkEvent"/> with two values.</summary>
[Serializable]
public class FrameworkEvent<T, T1> : IStoreHooks
{
    private static readonly Type[] s_types = [typeof(T), typeof(T1)];

    public FrameworkEventListener[] listeners = [];

    /// <inheritdoc cref="FrameworkEvent.Invoke"/>
    public object?[] Invoke(T param1, T1 param2) => ListenerArray.Call(listeners, param1, param2);

    public virtual void OnBeforeSerialize()
    {
    }

    public virtual void OnAfterDeserialize() => ListenerArray.Bind(listeners, TypeProvider);

    private static Type[] TypeProvider() => s_types;
}

/// <summary>A <see cref="FrameworkEvent"/> with three values.</summary>
[Serializable]
public class FrameworkEvent<T, T1, T2> : IStoreHooks
{
    private static readonly Type[] s_types = [typeof(T), typeof(T1), typeof(T2)];

    public FrameworkEventListener[] listeners = [];

    /// <inheritdoc cref="FrameworkEvent.Invoke"/>
    public object?[] Invoke(T param1, T1 param2, T2 param3) => ListenerArray.Call(listeners, param1, param2, param3);

    public virtual void OnBeforeSerialize()
    {
    }

    public virtual void OnAfterDeserialize() => ListenerArray.Bind(listeners, TypeProvider);

    private static Type[] TypeProvider() => s_types;
}

[Serializable]
public class FrameworkEventTransform : FrameworkEvent<Transform>;

[Serializable]
public class FrameworkEventVector2 : FrameworkEvent<Vector2>;

/// <summary>What all forms of the event do with their listeners.</summary>
internal static class ListenerArray
{
    /// <summary>Events that set each other off so many times go round in a circle. Left alone, that would end the game.</summary>
    private const int LongestChain = 500;

    [ThreadStatic]
    private static int t_chain;

    // Listeners rarely answer, so raises without answers share their results.
    private static readonly object?[][] s_silence = [.. Enumerable.Range(0, 16).Select(count => new object?[count])];

    public static object?[] Call(FrameworkEventListener[]? listeners, params ReadOnlySpan<object?> arguments)
    {
        var count = listeners?.Length ?? 0;
        if (t_chain == LongestChain) throw new InvalidOperationException("These listeners set each other off without end.");

        object?[]? answers = null;
        t_chain++;
        try
        {
            for (var i = 0; i < count; i++)
            {
                if (listeners![i]?.Invoke(arguments) is { } answer) (answers ??= new object?[count])[i] = answer;
            }
        }
        finally
        {
            t_chain--;
        }

        return answers ?? (count < s_silence.Length ? s_silence[count] : new object?[count]);
    }

    public static void Bind(FrameworkEventListener[]? listeners, FrameworkEventListener.DynamicTypesDelegate types)
    {
        foreach (var listener in listeners ?? [])
        {
            if (listener is not null) listener.dynamicTypesProvider = types;
        }
    }
}
