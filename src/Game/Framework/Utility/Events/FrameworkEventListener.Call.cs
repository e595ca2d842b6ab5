using FastSerializer;

namespace Framework.Utility;

/// <summary>The call itself. What it needs is put together once and used again as long as nothing has changed.</summary>
public partial class FrameworkEventListener
{
    private object?[] _values = [];
    private Type[] _types = [];
    private Type? _foundOn;
    private CallableMethod? _found;
    private string? _foundName;

    /// <summary>
    /// Calls the method and returns its answer; null without a living target or a fitting method. Errors of the method
    /// reach the caller.
    /// </summary>
    public object? Invoke(params ReadOnlySpan<object?> arguments)
    {
        if (!IsComplete) return null;

        RefreshTypes();
        FillValues(arguments);
        if (UsesDynamicTarget(out var source))
        {
            if (source.GetObjectType() is not { } type || FindMethod(type) is not { } method) return null;

            return source.GetObject() is { } target && target.IsAlive() ? method.Invoke(target, _values) : null;
        }

        return FindMethod(targetObject!.GetType())?.Invoke(targetObject, _values);
    }

    /// <summary>The type whose method will be called; null without a living target.</summary>
    public Type? GetTargetObjectType()
    {
        if (targetObject == null) return null;

        return UsesDynamicTarget(out var source) ? source.GetObjectType() : targetObject.GetType();
    }

    /// <summary>What the method answers with; null when there is none to call.</summary>
    public Type? GetReturnType()
    {
        if (!IsComplete || GetTargetObjectType() is not { } type) return null;

        RefreshTypes();
        return FindMethod(type)?.ReturnType;
    }

    /// <summary>The types of the call, by position.</summary>
    public Type[] GetInvokeTypes()
    {
        RefreshTypes();
        return [.. _types];
    }

    /// <summary>The values of the call, by position.</summary>
    public object?[] GetInvokeValues(params ReadOnlySpan<object?> arguments)
    {
        RefreshTypes();
        FillValues(arguments);
        return [.. _values];
    }

    private bool IsComplete => targetObject != null && !string.IsNullOrEmpty(methodName);

    private bool UsesDynamicTarget([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out DynamicEventParameter? source) =>
        (source = useDynamicParameter ? targetObject as DynamicEventParameter : null) is not null;

    /// <summary>Keeps the found method as long as target type, name and types stay the same.</summary>
    private CallableMethod? FindMethod(Type type)
    {
        if (_foundOn == type && _foundName == methodName) return _found;

        (_foundOn, _foundName) = (type, methodName);
        return _found = GetCachedMember(type, methodName!, _types) ?? FindPropertyToClear(type);
    }

    /// <summary>An empty holder tells no type, so it fits no setter of a picture or a sound. Yet any of them can be set to nothing.</summary>
    private CallableMethod? FindPropertyToClear(Type type)
    {
        if (_types.Length != 1 || TryGetDynamicParameterIndex(0) >= 0 || !methodName!.StartsWith(ListenerNotation.Setter, StringComparison.Ordinal)) return null;
        if (GetParameterFromArray(0) is not ObjectValueHolder { value: null, valueProvider: null }) return null;

        return CallableMethods.Of(type).FirstOrDefault(method => method.Name == methodName && method.ParameterTypes[0].IsSubclassOf(typeof(Object)));
    }

    private void RefreshTypes()
    {
        var count = GetSize();
        if (_types.Length != count)
        {
            _types = new Type[count];
            _values = new object?[count];
            _foundOn = null;
        }

        var eventTypes = remap is { Length: > 0 } ? dynamicTypesProvider?.Invoke() : null;
        for (var i = 0; i < count; i++)
        {
            var remapped = TryGetDynamicParameterIndex((byte)i);
            var type = remapped >= 0 && remapped < (eventTypes?.Length ?? 0)
                ? eventTypes![remapped]
                : GetParameterFromArray(i)?.GetSerializedType() ?? throw new ArgumentException($"{methodName}: nothing stands at position {i} of the call.");
            if (_types[i] == type) continue;

            _types[i] = type;
            _foundOn = null;
        }
    }

    private void FillValues(ReadOnlySpan<object?> arguments)
    {
        for (var i = 0; i < _values.Length; i++)
        {
            var remapped = TryGetDynamicParameterIndex((byte)i);
            _values[i] = remapped >= 0 && remapped < arguments.Length ? arguments[remapped] : GetParameterFromArray(i)?.GetValue();
        }
    }
}
