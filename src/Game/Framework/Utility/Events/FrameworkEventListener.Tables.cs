using FastSerializer;

namespace Framework.Utility;

/// <summary>What all listeners share: the methods found so far, and which holder takes which kind of value.</summary>
public partial class FrameworkEventListener
{
    private static readonly Dictionary<Type, List<CacheEntry>> cachedMembers = [];

    // The order counts: the first kind that is general enough takes a type that has no entry of its own yet.
    private static readonly OrderedDictionary<Type, Func<ParameterBase>> typeToInstance = new()
    {
        [typeof(bool)] = static () => new BoolValueHolder(),
        [typeof(byte)] = static () => new ByteValueHolder(),
        [typeof(float)] = static () => new FloatValueHolder(),
        [typeof(int)] = static () => new IntValueHolder(),
        [typeof(string)] = static () => new StringValueHolder(),
        [typeof(Object)] = static () => new ObjectValueHolder(),
        [typeof(Vector2)] = static () => new Vector2ValueHolder(),
        [typeof(Vector3)] = static () => new Vector3ValueHolder(),
        [typeof(Vector4)] = static () => new Vector4ValueHolder(),
        [typeof(Color)] = static () => new ColorValueHolder(),
        [typeof(Enum)] = static () => new EnumValueHolder(),
        [typeof(Type)] = static () => new TypeValueHolder(),
    };

    /// <summary>The method of that name which takes such arguments. Misses are remembered too.</summary>
    public static CallableMethod? GetCachedMember(Type targetType, string methodName, Type[] callTypes)
    {
        if (!cachedMembers.TryGetValue(targetType, out var entries)) cachedMembers[targetType] = entries = [];

        foreach (var entry in entries)
        {
            if (entry.MethodName == methodName && entry.ParamTypes.AsSpan().SequenceEqual(callTypes)) return entry.MethodInfo;
        }

        var method = CallableMethods.Find(targetType, methodName, callTypes);
        entries.Add(new CacheEntry(methodName, [.. callTypes], method));
        return method;
    }

    /// <summary>Makes holders for values of that type; null for a type that cannot be stored.</summary>
    public static Func<ParameterBase>? GetInstantiator(Type valueType)
    {
        if (typeToInstance.TryGetValue(valueType, out var known)) return known;

        foreach (var (type, create) in typeToInstance)
        {
            if (!type.IsAssignableFrom(valueType)) continue;

            typeToInstance.Add(valueType, create);
            return create;
        }

        return null;
    }

    public static bool CanCreateFromTypes(Type[] types) => Array.TrueForAll(types, type => GetInstantiator(type) is not null);

    /// <summary>A new holder for each type; null when one of them cannot be stored.</summary>
    public static ParameterBase[]? GetFromTypes(Type[] types)
    {
        var holders = new ParameterBase[types.Length];
        for (var i = 0; i < types.Length; i++)
        {
            if (GetInstantiator(types[i]) is not { } create)
            {
                Log.Info("null for " + types[i].FullName);
                return null;
            }

            holders[i] = create();
            holders[i].SetSerializedType(types[i]);
        }

        return holders;
    }

    private readonly record struct CacheEntry(string MethodName, Type[] ParamTypes, CallableMethod? MethodInfo);
}
