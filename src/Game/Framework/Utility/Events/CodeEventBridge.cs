using System.Linq.Expressions;
using System.Reflection;

namespace Framework.Utility;

/// <summary>Makes handlers for code events of any shape that pass the event's values on as plain objects.</summary>
internal static class CodeEventBridge
{
    /// <summary>The public code event of that name, also from a base class.</summary>
    public static EventInfo? Find(object target, string? eventName) =>
        string.IsNullOrEmpty(eventName) ? null : target.GetType().GetEvent(eventName, BindingFlags.Instance | BindingFlags.Public);

    public static ParameterInfo[]? ParametersOf(EventInfo eventInfo) => eventInfo.EventHandlerType?.GetMethod("Invoke")?.GetParameters();

    /// <summary>A handler for the event that calls <paramref name="receiver"/> with the values of each raise.</summary>
    public static Delegate MakeHandler(EventInfo eventInfo, Action<object?[]> receiver)
    {
        var invoke = eventInfo.EventHandlerType!.GetMethod("Invoke")!;
        var parameters = Array.ConvertAll(invoke.GetParameters(), parameter => Expression.Parameter(parameter.ParameterType));
        var values = Expression.NewArrayInit(typeof(object), parameters.Select(parameter => Expression.Convert(parameter, typeof(object))));
        Expression call = Expression.Invoke(Expression.Constant(receiver), values);
        if (invoke.ReturnType != typeof(void)) call = Expression.Block(call, Expression.Default(invoke.ReturnType));
        return Expression.Lambda(eventInfo.EventHandlerType, call, parameters).Compile();
    }
}
