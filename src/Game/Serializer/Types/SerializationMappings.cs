using System.Collections.Concurrent;

namespace FastSerializer;

/// <summary>
/// Who writes and reads which kind of object. It is set up once, before the first room is loaded; after that only asked.
/// </summary>
public static class SerializationMappings
{
    private static readonly Lock Gate = new();
    private static readonly ConcurrentDictionary<Type, SerializeData> ObjectSerializerMethods = new();
    private static readonly ConcurrentDictionary<long, DeserializeData> ObjectDeserializeMethods = new();

    private static readonly InstanceProvider[] InstanceProviders =
    [
        new GameObjectProvider(),
        new NonSerializableObjectsProvider(),
        new AudioClipProvider(),
        new Texture2DProvider(),
        new MaterialProvider(),
        SpriteProvider.UniqueInstance,
        new ShaderProvider(),
        new ScriptableObjectProvider(),
        new ComponentProvider(),
        new DefaultInstanceProvider(),
    ];

    private static bool _initialized;
    private static bool _initializationCompleted;

    /// <summary>Writes an object's field records.</summary>
    public delegate void ObjectSerializeDelegate(Object instance, SerializationTree objectTree);

    /// <summary>Reads an object's field records, which reach to <paramref name="end"/>.</summary>
    public delegate void ObjectDeserializeDelegate(Object instance, DeserializationTree objectTree, int end);

    /// <summary>Builds the registry; later calls do nothing.</summary>
    public static void Initialize()
    {
        lock (Gate)
        {
            if (_initialized) return;

            _initialized = true;
            Array.Sort(InstanceProviders, (a, b) => a.Order.CompareTo(b.Order));
            RegisterPlatformKinds();
            SavedKind.PrepareAll();
            _initializationCompleted = true;
        }
    }

    public static void RegisterObjectSerializeDeserializeMethods(
        ObjectSerializeDelegate? serializeDelegate, ObjectDeserializeDelegate? deserializeDelegate, Type type)
    {
        if (_initializationCompleted)
        {
            Log.Info("Cannot register serialize method now, make it in InitializeCacheMethod!");
            return;
        }

        Add(serializeDelegate, deserializeDelegate, type);
    }

    /// <summary>For kinds without fields of their own: the provider writes and reads all there is.</summary>
    public static void RegisterProviderOnlyType(Type type) => RegisterObjectSerializeDeserializeMethods(null, null, type);

    /// <summary>How objects of exactly this type are written, or null.</summary>
    public static SerializeData? GetObjectSerializer(Type type)
    {
        if (!ObjectSerializerMethods.TryGetValue(type, out SerializeData? data) && AddGenerated(TypeTable.Find(type)))
        {
            ObjectSerializerMethods.TryGetValue(type, out data);
        }

        return data;
    }

    /// <summary>How records of this type id are read, or null.</summary>
    public static DeserializeData? GetObjectDeserializer(long typeId)
    {
        if (ObjectDeserializeMethods.TryGetValue(typeId, out DeserializeData? data) || TypeTable.FindId(typeId) is not { } place) return data;

        // The pair goes by the type's own number, which some older rooms do not know.
        AddGenerated(place);
        if (ObjectDeserializeMethods.TryGetValue(place.Code.TypeIds[place.Index], out data)) ObjectDeserializeMethods[typeId] = data;
        return data;
    }

    public static InstanceProvider GetProvider(Type type, IReadOnlyList<InstanceProvider> providers) =>
        providers.FirstOrDefault(provider => provider.CanProvide(type))
        ?? throw new InvalidOperationException($"No provider found for {type.FullName}");

    /// <summary>Enters a pair, also after the start: generated ones come when they are needed.</summary>
    internal static void Add(ObjectSerializeDelegate? serializeDelegate, ObjectDeserializeDelegate? deserializeDelegate, Type type)
    {
        long id = type.GetTypeID();
        if (id == 0) throw new InvalidOperationException($"{type} has no type id and cannot be saved.");

        InstanceProvider provider = GetProvider(type, InstanceProviders);
        ObjectSerializerMethods[type] = new SerializeData(serializeDelegate, provider, id, type);
        ObjectDeserializeMethods[id] = new DeserializeData(deserializeDelegate, provider, type);
    }

    /// <summary>
    /// The game has hundreds of saved types and a room shows a few dozen, so their pairs are entered when the first
    /// object of a type turns up.
    /// </summary>
    private static bool AddGenerated(TypeTable.Place? place) =>
        _initializationCompleted && place is { } found && found.Code.RegisterAt(found.Index);

    /// <summary>The kinds whose pairs are written by hand.</summary>
    private static void RegisterPlatformKinds()
    {
        GameObjectSerialization.Register();
        TransformKinds.Register();
        PhysicsKinds.Register();
        DrawingKinds.Register();
        MotionKinds.Register();
        ControlKinds.Register();
        MaterialSerializer.Register();
        foreach (WholeAssetProvider provider in InstanceProviders.OfType<WholeAssetProvider>()) provider.Register();
    }

    /// <summary>The writing side of a type.</summary>
    public sealed class SerializeData(ObjectSerializeDelegate? serializeDelegate, InstanceProvider instanceProvider, long typeId, Type type)
    {
        public ObjectSerializeDelegate? SerializeDelegate { get; } = serializeDelegate;

        public InstanceProvider InstanceProvider { get; } = instanceProvider;

        public long TypeId { get; } = typeId;

        public Type Type { get; } = type;

        /// <summary>What came after an object of this type the last time: a guess that spares looking it up.</summary>
        internal SerializeData? Follower { get; set; }
    }

    /// <summary>The reading side of a type.</summary>
    public sealed class DeserializeData(ObjectDeserializeDelegate? deserializeDelegate, InstanceProvider instanceProvider, Type type)
    {
        public ObjectDeserializeDelegate? DeserializeDelegate { get; } = deserializeDelegate;

        public InstanceProvider InstanceProvider { get; } = instanceProvider;

        public Type Type { get; } = type;
    }
}
