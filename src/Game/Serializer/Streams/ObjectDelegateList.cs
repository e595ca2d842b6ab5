namespace FastSerializer;

/// <summary>The objects of one stream with the way each is written, in the order of their records.</summary>
/// <remarks>They lie in blocks: one long array would be a burden for the garbage collector.</remarks>
public sealed class ObjectDelegateList
{
    private const int BlockSize = 256;

    private readonly List<ObjectAndSerializer[]> _blocks = [];
    private SerializationMappings.SerializeData? _latest;

    public int Count { get; private set; }

    public ObjectAndSerializer GetElementAt(int index) => _blocks[index / BlockSize][index % BlockSize];

    /// <summary>Appends the object; one of an unregistered type is reported and left out.</summary>
    public void AddElementForObject(Object obj, int runtimeIdentifier)
    {
        if (FindSerializer(obj.GetType()) is { } serializeData)
        {
            if (Count == _blocks.Count * BlockSize) _blocks.Add(new ObjectAndSerializer[BlockSize]);
            _blocks[^1][Count++ % BlockSize] = new ObjectAndSerializer(obj, runtimeIdentifier, serializeData);
            return;
        }

        Log.Error($"No serializeData was found for {obj} {obj.GetType().FullName}", obj);
    }

    /// <summary>Things of a room are much alike: mostly the same type follows as the last time.</summary>
    private SerializationMappings.SerializeData? FindSerializer(Type type)
    {
        SerializationMappings.SerializeData? found = _latest?.Follower;
        if (found?.Type != type)
        {
            found = SerializationMappings.GetObjectSerializer(type);
            if (_latest is not null) _latest.Follower = found;
        }

        return _latest = found;
    }

    public readonly record struct ObjectAndSerializer(Object Object, int RuntimeIdentifier, SerializationMappings.SerializeData Serializer);
}
