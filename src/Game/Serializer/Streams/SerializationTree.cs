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
    /// <summary>The table of the last stream, to be used again: a large one is costly to make.</summary>
    [ThreadStatic]
    private static IntDictionary<Met>? _spare;

    public readonly SerializationWriter writer;

    private readonly RuntimeAssetDatabase _assetDatabase;

    /// <summary>What has become of each object met in this stream, by instance id.</summary>
    private IntDictionary<Met> _met = new(0);

    private ObjectDelegateList _serializeList = new();

    /// <summary>The latest thing whose components were all seen to.</summary>
    private GameObject? _completeOwner;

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
        Enqueue(obj, isInside: true);
        return WriteQueue(writeObjectCount);
    }

    /// <summary>Writes the stream of the first <paramref name="length"/> objects, without those that are gone or never saved.</summary>
    public ObjectDelegateList WriteObjects(Object?[] objects, int length, bool writeObjectCount)
    {
        // Each with its transform and three components.
        Begin(5 * length);
        foreach (Object? root in new ReadOnlySpan<Object?>(objects, 0, length))
        {
            if (root != null && !root.IsLeaving && !root.HideFlags.HasFlag(Object.DoNotSave)) Enqueue(root, isInside: true);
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
        if (instance != null && !_met.ContainsKey(instance.InstanceId)) Enqueue(instance, IsInside(OwnerOf(instance)));
    }

    /// <summary>Has the objects follow in the stream without a field that refers to them.</summary>
    public void AddObjectDependencys<T>(IReadOnlyList<T>? instances) where T : Object
    {
        int count = instances?.Count ?? 0;
        for (int i = 0; i < count; i++)
        {
            IdentifierFor(instances![i]);
        }
    }

    /// <summary>Has all components of the thing follow in the stream.</summary>
    internal void AddComponents(GameObject owner)
    {
        if (!ReferenceEquals(owner, _completeOwner)) AddObjectDependencys(owner.Components);
    }

    private void Begin(int capacity)
    {
        _serializeList = new ObjectDelegateList();
        _met = _spare ?? new IntDictionary<Met>(capacity);
        _met.Clear();
        _spare = null;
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
        _spare = _met;

        // Were the file written first and the game cut off, the next run would give its numbers to other things.
        _assetDatabase.TryToWriteCounters();
        return _serializeList;
    }

    private void WriteRecord(ObjectDelegateList.ObjectAndSerializer element)
    {
        (Object instance, int identifier, SerializationMappings.SerializeData serializeData) = element;
        int start = writer.BeginRecord(identifier, serializeData.TypeId);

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
    private int IdentifierFor(Object? instance)
    {
        if (instance is null) return 0;
        if (_met.TryGetValue(instance.InstanceId, out Met met)) return met.Identifier;
        if (instance == null) return _assetDatabase.IsAbsentAsset(instance!) ? Enqueue(instance!, isInside: true) : _assetDatabase.NumberOfLeftBehind(instance!);
        if (!IsSaved(instance)) return 0;

        // A component is as hidden as its object.
        GameObject? owner = OwnerOf(instance);
        if (owner?.HideFlags == Object.DoNotSave) return 0;

        bool isInside = IsInside(owner);
        return isInside && instance is Component { InstanceId: < 0 } ? EnqueueWithSiblings(instance, owner!) : Enqueue(instance, isInside);
    }

    private static bool IsSaved(Object instance) => instance.HideFlags != Object.DoNotSave && !instance.IsLeaving;

    /// <summary>
    /// The components of a thing stand in the stream in their own order, whichever of them was met first: by that they
    /// get their order back.
    /// </summary>
    private int EnqueueWithSiblings(Object wanted, GameObject owner)
    {
        _completeOwner = owner;
        int wantedIdentifier = 0;
        IReadOnlyList<Component> components = owner.Components;
        int count = components.Count;
        for (int i = 0; i < count; i++)
        {
            Component component = components[i];
            if (!IsSaved(component)) continue;

            int identifier = Enqueue(component, isInside: true);
            if (ReferenceEquals(component, wanted)) wantedIdentifier = identifier;
        }

        return wantedIdentifier;
    }

    /// <summary>Has the object follow in the stream, once and if it belongs there, and returns its identifier.</summary>
    private int Enqueue(Object instance, bool isInside)
    {
        int identifier = _assetDatabase.IdentifierOf(instance);
        bool isNew = _met.TryInsert(instance.InstanceId, new Met(identifier, isInside));
        if (isNew && isInside) _serializeList.AddElementForObject(instance, identifier);
        return identifier;
    }

    /// <summary>Whether things of this owner have a record here. Assets and templates, with ids above 0, always do.</summary>
    private bool IsInside(GameObject? owner)
    {
        if (owner is null || owner.InstanceId > 0) return true;

        for (GameObject? at = owner; at is not null && at.HideFlags != Object.DoNotSave; at = at.Transform.Parent?.GameObject)
        {
            if (_met.TryGetValue(at.InstanceId, out Met met)) return met.IsInside;
        }

        return false;
    }

    private static GameObject? OwnerOf(Object instance) => instance as GameObject ?? (instance as Component)?.GameObject;

    /// <param name="Identifier">What references to the object are written as.</param>
    /// <param name="IsInside">Whether it has a record: it hangs below the objects given, or is an asset.</param>
    private readonly record struct Met(int Identifier, bool IsInside);
}
