namespace Platform;

/// <summary>The public kinds that content may name. The game brings a table made at compile time.</summary>
public interface ITypeCatalog
{
    IEnumerable<Type> All { get; }

    /// <summary>By full name, whatever the case of its letters.</summary>
    Type? Find(string fullName);

    object Create(Type type);
}

public static class TypeCatalog
{
    private static ShortNames? s_shortNames;

    /// <summary>Unless the game brings its own table, this one looks through the assemblies that build on the layer.</summary>
    public static ITypeCatalog Current
    {
        get => field ??= new ReflectedTypes();
        set
        {
            field = value;
            s_shortNames = null;
        }
    }

    private static ShortNames Short => s_shortNames is { } names && names.Source == Current ? names : s_shortNames = new ShortNames(Current);

    /// <summary>Finds a kind by the name that designers write: its short name, or the full one where several share it.</summary>
    public static Type FindWritten(string name, Type kind, WorldNode place)
    {
        // Built files hold full names, which need no search.
        if (Current.Find(name) is { } exact && exact.FullName == name && kind.IsAssignableFrom(exact)) return exact;

        var found = (Short.ByName.GetValueOrDefault(name) ?? []).FindAll(kind.IsAssignableFrom);
        if (found.Count == 1) return found[0];
        if (found.Count > 1) throw place.Error($"several kinds are called \"{name}\": write one of {string.Join(", ", found.Select(static type => $"\"{type.FullName}\""))}");

        var known = Short.ByName.Where(entry => entry.Value.Exists(type => kind.IsAssignableFrom(type) && !type.IsAbstract)).Select(static entry => entry.Key);
        throw place.Error($"there is no {Describe(kind)} \"{name}\".{NearestName.Hint(name, known)}");
    }

    private static string Describe(Type kind) =>
        kind == typeof(Component) ? "component" : kind == typeof(DataAsset) ? "kind of data" : kind.Name;

    private sealed class ShortNames
    {
        public ShortNames(ITypeCatalog source)
        {
            Source = source;
            foreach (var type in source.All)
            {
                if (!ByName.TryGetValue(type.Name, out var same)) ByName[type.Name] = same = [];
                same.Add(type);
            }
        }

        public ITypeCatalog Source { get; }

        public Dictionary<string, List<Type>> ByName { get; } = [];
    }

    private sealed class ReflectedTypes : ITypeCatalog
    {
        private readonly Dictionary<string, Type> _byName = new(StringComparer.OrdinalIgnoreCase);

        public ReflectedTypes()
        {
            var layer = typeof(Object).Assembly;
            foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            {
                if (assembly != layer && !assembly.GetReferencedAssemblies().Any(name => name.Name == layer.GetName().Name)) continue;

                foreach (var type in assembly.GetTypes())
                {
                    if (type.IsVisible && !type.IsGenericTypeDefinition) _byName.TryAdd(type.FullName!, type);
                }
            }
        }

        public IEnumerable<Type> All => _byName.Values;

        public Type? Find(string fullName) => _byName.GetValueOrDefault(fullName);

        public object Create(Type type) => Activator.CreateInstance(type)!;
    }
}
