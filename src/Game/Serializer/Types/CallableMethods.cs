using System.Collections.Concurrent;

namespace FastSerializer;

/// <summary>
/// Finds methods by the names that stored listeners hold. What is not public, or belongs to anything but scene
/// objects, components and data assets, is not in the tables and so cannot be called from a file.
/// </summary>
public static class CallableMethods
{
    private static readonly ConcurrentDictionary<Type, CallableMethod[]> ByType = new();

    /// <summary>All callable methods of a type: its own first, then those of its bases, nearest first.</summary>
    public static IReadOnlyList<CallableMethod> Of(Type type) => ByType.GetOrAdd(type, Collect);

    /// <summary>
    /// The method with that name which takes arguments of these types, or null. Of several the most specific one is
    /// taken, so an exact match goes first.
    /// </summary>
    public static CallableMethod? Find(Type target, string name, params ReadOnlySpan<Type> callTypes)
    {
        CallableMethod? best = null;
        foreach (CallableMethod method in Of(target))
        {
            if (method.Name != name || !method.Takes(callTypes)) continue;

            // Equally specific: the nearest class hides the ones above it.
            if (best is null || (method.IsAsSpecificAs(best) && !best.IsAsSpecificAs(method))) best = method;
        }

        return best;
    }

    private static CallableMethod[] Collect(Type type)
    {
        var methods = new List<CallableMethod>();
        for (Type? current = type; current is not null; current = current.BaseType)
        {
            if (TypeTable.Find(current) is { } place) methods.AddRange(place.Code.MethodsAt(place.Index) ?? []);
        }

        return [.. methods];
    }
}
