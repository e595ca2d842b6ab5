namespace FastSerializer;

/// <summary>A public method or property setter of a scene object, component or data asset, ready to be called.</summary>
public sealed class CallableMethod(
    string name, Type returnType, Type[] parameterTypes, CallableMethod.Caller caller, int number)
{
    /// <summary>Generated: calls one of a type's methods by its number.</summary>
    public delegate object? Caller(int method, object? target, object?[] arguments);

    /// <summary>A setter is called "set_" and the property's name.</summary>
    public string Name { get; } = name;

    /// <summary><c>void</c> for a method without result.</summary>
    public Type ReturnType { get; } = returnType;

    public IReadOnlyList<Type> ParameterTypes => parameterTypes;

    /// <summary>Calls the method; errors it raises reach the caller unchanged.</summary>
    public object? Invoke(object? target, params object?[] arguments)
    {
        if (arguments.Length != parameterTypes.Length)
        {
            throw new ArgumentException($"{Name} takes {parameterTypes.Length} arguments, not {arguments.Length}.", nameof(arguments));
        }

        return caller(number, target, arguments);
    }

    /// <summary>An argument as the method takes it; nothing stands for zero or false where a value is asked for.</summary>
    public static T? Argument<T>(object?[] arguments, int index) => arguments[index] is { } value ? (T)value : default;

    /// <summary>Whether a call with arguments of these types fits.</summary>
    internal bool Takes(ReadOnlySpan<Type> callTypes)
    {
        if (callTypes.Length != parameterTypes.Length) return false;

        for (int i = 0; i < parameterTypes.Length; i++)
        {
            if (!parameterTypes[i].IsAssignableFrom(callTypes[i])) return false;
        }

        return true;
    }

    /// <summary>Whether all that this method takes, the other one takes as well.</summary>
    internal bool IsAsSpecificAs(CallableMethod other) => other.Takes(parameterTypes);
}
