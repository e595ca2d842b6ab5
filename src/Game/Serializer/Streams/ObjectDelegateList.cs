namespace FastSerializer;

/// <summary>The objects of one stream with the way each is written, in the order of their records.</summary>
public sealed class ObjectDelegateList(int capacity)
{
    private readonly SimpleList<Object, SerializationMappings.SerializeData> _elements = new(capacity);

    public int Count => _elements.GetCount();

    public ObjectAndSerializer GetElementAt(int index) => new(_elements.GetFirstAtIndex(index), _elements.GetSecondAtIndex(index));

    /// <summary>Appends the object; one of an unregistered type is reported and left out.</summary>
    public void AddElementForObject(Object obj)
    {
        if (SerializationMappings.GetObjectSerializer(obj.GetType()) is { } serializeData)
        {
            _elements.Add(obj, serializeData);
            return;
        }

        Log.Error($"No serializeData was found for {obj} {obj.GetType().FullName}", obj);
    }

    public readonly record struct ObjectAndSerializer(Object Object, SerializationMappings.SerializeData Serializer);
}
