namespace FastSerializer;

/// <summary>One record of a stream that is being loaded, and the object made from it.</summary>
public sealed class ObjectDeserializeData(int streamPosition, int runtimeIdentifier, bool isOverflow)
{
    private SerializationMappings.DeserializeData? _data;

    /// <summary>Overflow records, appended to the stream later, load only when this is on.</summary>
    public bool LoadOverflow { get; set; }

    public int RuntimeIdentifier => runtimeIdentifier;

    public bool IsOverflow => isOverflow;

    /// <summary>Loading has been tried.</summary>
    public bool WasDeserialized { get; private set; }

    /// <summary>Loading has been tried, and the object is there.</summary>
    public bool WasDeserializedAndNotNull => WasDeserialized && GetDeserialized != null;

    public Object? GetDeserialized { get; private set; }

    /// <summary>The type the record was written for; null when nobody can read it.</summary>
    public Type? GetObjectType => _data?.Type;

    /// <summary>Names who reads the record.</summary>
    public void Setup(SerializationMappings.DeserializeData data) => _data = data;

    /// <summary>The record's object, made and filled by the first request that may load it.</summary>
    public Object? GetObject(DeserializationTree tree, DeserializeLoadFlags flags)
    {
        bool mayLoad = (flags & DeserializeLoadFlags.DoNotLoad) == 0 && (!isOverflow || LoadOverflow);
        if (WasDeserialized || !mayLoad) return GetDeserialized;

        WasDeserialized = true;
        if (_data is not null) tree.Load(this, _data, streamPosition, flags);
        return GetDeserialized;
    }

    /// <summary>From here on references find the object, also those of the object itself.</summary>
    internal void SetObject(Object? instance) => GetDeserialized = instance;

    internal void AllowAnotherTry() => WasDeserialized = false;
}
