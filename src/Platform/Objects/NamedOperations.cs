using System.Collections.Concurrent;
using System.Reflection;

namespace Platform;

/// <summary>Operations of components that are known by their name only: inherited, overridden and, in the game, private ones too.</summary>
internal static class NamedOperations
{
    private static readonly ConcurrentDictionary<(Type, string), Action<Component>?> s_plain = new();
    private static readonly ConcurrentDictionary<(Type, string), Action<Component, int>?> s_numbered = new();

    /// <summary>The operation without arguments, or null.</summary>
    public static Action<Component>? Find(Type type, string name) => s_plain.GetOrAdd((type, name), static key =>
        Search(key, []) switch
        {
            null => null,
            { ReturnType: var result } method when result != typeof(void) => component => method.Invoke(component, null),
            var method => (Action<Component>)Open(nameof(BindPlain), method),
        });

    /// <summary>The operation that takes a whole number, or null.</summary>
    public static Action<Component, int>? FindNumbered(Type type, string name) => s_numbered.GetOrAdd((type, name), static key =>
        Search(key, [typeof(int)]) switch
        {
            null => null,
            { ReturnType: var result } method when result != typeof(void) => (component, number) => method.Invoke(component, [number]),
            var method => (Action<Component, int>)Open(nameof(BindNumbered), method),
        });

    private static MethodInfo? Search((Type Type, string Name) key, Type[] arguments)
    {
        for (var type = key.Type; type is not null && type != typeof(Object); type = type.BaseType)
        {
            // What the layer's own kinds keep to themselves is nobody's business.
            var own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
            if (type.Assembly != typeof(Component).Assembly) own |= BindingFlags.NonPublic;
            if (type.GetMethod(key.Name, own, arguments) is { } method) return method;
        }

        return null;
    }

    /// <summary>Open over the declaring class, so that one delegate serves all instances, overridden operations included.</summary>
    private static object Open(string binder, MethodInfo method) => typeof(NamedOperations)
        .GetMethod(binder, BindingFlags.Static | BindingFlags.NonPublic)!
        .MakeGenericMethod(method.DeclaringType!)
        .Invoke(null, [method])!;

    private static Action<Component> BindPlain<T>(MethodInfo method) where T : Component
    {
        var open = method.CreateDelegate<Action<T>>();
        return component => open((T)component);
    }

    private static Action<Component, int> BindNumbered<T>(MethodInfo method) where T : Component
    {
        var open = method.CreateDelegate<Action<T, int>>();
        return (component, number) => open((T)component, number);
    }
}
