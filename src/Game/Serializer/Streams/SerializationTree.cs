using System.Runtime.InteropServices;

namespace FastSerializer;

/// <summary>
/// Writes objects and all they refer to as one stream: a record per object, in the order in which they were met.
/// A reference is the identifier of its object's record.
/// </summary>
/// <remarks>
/// Scene objects and components are written only when they hang below the objects given. Others are named by their
/// identifier alone, so that a moved thing does not drag its old room along. Assets and templates always follow.
/// </remarks>
public sealed class SerializationTree
{
    public readonly SerializationWriter writer;

    private readonly RuntimeAssetDatabase _assetDatabase;

    /// <summary>Identifiers met in this stream.</summary>
    private IntHashSet _toBeSerialized = new(0);

    /// <summary>Instance ids of the scene objects known to hang below the objects given.</summary>
    private IntHashSet _inside = new(0);

    private ObjectDelegateList _serializeList = new(0);

    public SerializationTree(SerializationWriter writer, RuntimeAssetDatabase assetDatabase)
    {
        ArgumentNullException.ThrowIfNull(writer);
        if (assetDatabase is null) throw new ArgumentNullException(nameof(assetDatabase), "No asset db!");

        this.writer = writer;
        _assetDatabase = assetDatabase;
    }

    public RuntimeAssetDatabase GetAssetDatabase() => _assetDatabase;

    /// <summary>Writes the stream of one object, whatever its marks, and returns all objects written.</summary>
    /// <param name="obj">The object to begin with.</param>
    /// <param name="capacity">About how many objects will be written.</param>
    /// <param name="writeObjectCount">Off for records that are appended to another stream.</param>
    public ObjectDelegateList WriteObject(Object obj, int capacity, bool writeObjectCount)
    {
        Begin(capacity);
        AddRoot(obj);
        return WriteQueue(writeObjectCount);
    }

    /// <summary>Writes the stream of the first <paramref name="length"/> objects, without those that are gone or never saved.</summary>
    public ObjectDelegateList WriteObjects(Object?[] objects, int length, bool writeObjectCount)
    {
        Begin(2 * length);
        foreach (Object? root in new ReadOnlySpan<Object?>(objects, 0, length))
        {
            if (root != null && !root.IsLeaving && !root.HideFlags.HasFlag(Object.DoNotSave)) AddRoot(root);
        }

        return WriteQueue(writeObjectCount);
    }

    /// <summary>Writes a reference field and has the object follow in the stream.</summary>
    public void SerializeObject(int hash, Object? instance) => writer.WriteIntField(hash, IdentifierFor(instance));

    public void SerializeArrayObject<T>(int hash, T[]? instance) where T : Object =>
        WriteReferences<T>(hash, instance is null, instance);

    public void SerializeListObject<T>(int hash, List<T>? instance) where T : Object =>
        WriteReferences<T>(hash, instance is null, CollectionsMarshal.AsSpan(instance));

    /// <summary>Has the object follow in the stream, marked as never saved or not, without a field that refers to it.</summary>
    public void AddObjectDependency(Object? instance)
    {
        if (instance != null) Enqueue(instance);
    }

    /// <summary>Has the objects follow in the stream without a field that refers to them.</summary>
    public void AddObjectDependencys<T>(IReadOnlyList<T>? instances) where T : Object
    {
        for (int i = 0; i < instances?.Count; i++)
        {
            IdentifierFor(instances[i]);
        }
    }

    private static bool IsNeverSaved(Object instance) =>
        instance.HideFlags == Object.DoNotSave
        || (instance is Component component && component.GameObject.HideFlags == Object.DoNotSave)
        || instance.IsLeaving;

    private void Begin(int capacity)
    {
        _serializeList = new ObjectDelegateList(capacity);
        _toBeSerialized = new IntHashSet(capacity);
        _inside = new IntHashSet(capacity);
    }

    private void AddRoot(Object root)
    {
        if (OwnerOf(root) is { } owner) _inside.Insert(owner.InstanceId);
        Enqueue(root);
    }

    private ObjectDelegateList WriteQueue(bool writeObjectCount)
    {
        int countPosition = writer.GetPosition();
        if (writeObjectCount) writer.OffsetPosition(sizeof(uint));

        // Every record may add objects to the queue.
        for (int index = 0; index < _serializeList.Count; index++)
        {
            WriteRecord(_serializeList.GetElementAt(index));
        }

        if (writeObjectCount) writer.WriteIntAt(countPosition, _serializeList.Count);

        // Were the file written first and the game cut off, the next run would give its numbers to other things.
        _assetDatabase.WriteCounters();
        return _serializeList;
    }

    private void WriteRecord(ObjectDelegateList.ObjectAndSerializer element)
    {
        (Object instance, SerializationMappings.SerializeData serializeData) = element;
        int identifier = _assetDatabase.GetIdentifier(instance.InstanceId);
        writer.WriteInt(identifier);
        writer.WriteLong(serializeData.TypeId);
        writer.OffsetPosition(sizeof(int));
        int start = writer.GetPosition();

        if (serializeData.InstanceProvider.SetupInstance(instance, instance.InstanceId, identifier, this))
        {
            if (serializeData.SerializeDelegate is { } serialize)
            {
                serialize(instance, this);
            }
            else
            {
                Log.Error($"No serialize method was found for {instance} generate one or set callSerialize to false!", instance);
            }
        }

        writer.WriteIntAt(start - sizeof(int), writer.GetPosition() - start);
    }

    private void WriteReferences<T>(int hash, bool isNull, ReadOnlySpan<T> instances) where T : Object
    {
        if (isNull)
        {
            writer.WriteNullField(hash);
            return;
        }

        writer.WriteHashAndLength(hash, instances.Length * sizeof(int));
        foreach (T instance in instances)
        {
            writer.WriteInt(IdentifierFor(instance));
        }
    }

    /// <summary>The number that stands for the object in this stream; 0 for one that is gone or never saved.</summary>
    private int IdentifierFor(Object? instance) => instance == null || IsNeverSaved(instance) ? 0 : Enqueue(instance);

    private int Enqueue(Object instance)
    {
        int identifier = _assetDatabase.GetIdentifier(instance.InstanceId);
        if (_toBeSerialized.Insert(identifier) && IsInside(instance)) _serializeList.AddElementForObject(instance);
        return identifier;
    }

    private bool IsInside(Object instance)
    {
        if (OwnerOf(instance) is not { } owner) return true;

        for (Transform? at = owner.Transform; at is not null; at = at.Parent)
        {
            if (_inside.Contains(at.GameObject.InstanceId))
            {
                _inside.Insert(owner.InstanceId);
                return true;
            }

            if (at.GameObject.HideFlags == Object.DoNotSave) return false;
        }

        return false;
    }

    /// <summary>The scene object that a thing of the stage is or belongs to; null for assets and templates.</summary>
    private static GameObject? OwnerOf(Object instance)
    {
        GameObject? owner = instance as GameObject ?? (instance as Component)?.GameObject;
        return owner is { InstanceId: < 0 } ? owner : null;
    }
}
