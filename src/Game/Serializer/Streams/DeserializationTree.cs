namespace FastSerializer;

/// <summary>
/// Reads a stream of <see cref="SerializationTree"/>. It first finds all records, then makes objects as they are asked
/// for: the roots by the caller, the others by the fields that refer to them.
/// </summary>
public sealed class DeserializationTree
{
    /// <summary>Identifier, type id and length.</summary>
    private const int RecordHeaderSize = 16;

    /// <summary>
    /// References are followed so many objects deep. What lies deeper is made at once and filled later, so that a long
    /// chain of wired objects cannot exhaust the stack.
    /// </summary>
    private const int DeepestLoad = 64;

    public readonly SerializationReader reader;

    private readonly RuntimeAssetDatabase _assetDatabase;
    private readonly SimpleList<DeserializeComplete> _completedDeserialization = new(32);
    private readonly Queue<UnreadFields> _unread = new();
    private IntDictionary<ObjectDeserializeData> _headerDataRemap = new(0);
    private int _depth;

    public DeserializationTree(SerializationReader reader, RuntimeAssetDatabase assetDatabase)
    {
        ArgumentNullException.ThrowIfNull(reader);
        ArgumentNullException.ThrowIfNull(assetDatabase);
        this.reader = reader;
        _assetDatabase = assetDatabase;
    }

    /// <summary>Runs between the roots and the completion callbacks of a load.</summary>
    public delegate void BeforeLoadCompleted(DeserializationTree tree, IntDictionary<ObjectDeserializeData> loadedObjects);

    public RuntimeAssetDatabase GetAssetDatabase() => _assetDatabase;

    /// <summary>Overwrites the identifier of the given records with 0, in the reader's buffer; true when there were any.</summary>
    public static bool RemoveObjects(SerializationReader reader, int[] identifiers, int identifiersOffset, int identifiersCount)
    {
        var removed = new IntHashSet(2 * identifiersCount);
        foreach (int identifier in identifiers.AsSpan(identifiersOffset, identifiersCount))
        {
            if (identifier != 0) removed.Insert(identifier);
        }

        bool any = false;
        reader.OfsetPosition(sizeof(uint));
        while (reader.InObject(reader.Length))
        {
            int start = reader.GetPosition();
            if (removed.Contains(reader.ReadInt()))
            {
                reader.GetBuffer().AsSpan(start, sizeof(int)).Clear();
                any = true;
            }

            reader.ReadLong();
            reader.IgnoreField();
        }

        return any;
    }

    /// <summary>Loads the stream with one root; null when it is missing or no <typeparamref name="T"/>.</summary>
    public T? LoadObject<T>(
        out IntDictionary<ObjectDeserializeData> loaded, BeforeLoadCompleted? beforeLoadCompleted, int runtimeIdentifier) where T : Object =>
        LoadObjects<T>(out loaded, beforeLoadCompleted, [runtimeIdentifier])[0];

    /// <summary>Loads the stream with these roots; the result is as long and holds null for those not found.</summary>
    public T?[] LoadObjects<T>(
        out IntDictionary<ObjectDeserializeData> loaded, BeforeLoadCompleted? beforeLoadCompleted, int[] runtimeIdentifiers) where T : Object
    {
        // Hooks run when everything has been read and hangs in its place.
        using LoadQueue.Scope load = Stage.Current.Loads.Open();
        ReadHeaders();
        loaded = _headerDataRemap;

        var roots = new T?[runtimeIdentifiers.Length];
        for (int i = 0; i < roots.Length; i++)
        {
            roots[i] = GetObjectDependency(runtimeIdentifiers[i], DeserializeLoadFlags.RootObjectLoad) as T;
        }

        beforeLoadCompleted?.Invoke(this, loaded);
        if (reader.HasImpossibleMeasure) GiveUp();

        OrderComponents();
        RunCompletions();
        return roots;
    }

    /// <summary>Loads, as roots, all records of that type or a derived one that were not loaded yet.</summary>
    public void LoadAllObjectsOfType(Type type)
    {
        int count = _headerDataRemap.GetValues(out ObjectDeserializeData[] records);
        foreach (ObjectDeserializeData record in records.AsSpan(0, count))
        {
            if (!record.WasDeserialized && type.IsAssignableFrom(record.GetObjectType))
            {
                record.GetObject(this, DeserializeLoadFlags.RootObjectLoad);
            }
        }
    }

    /// <summary>Finds all records of the stream that starts at the reader's position.</summary>
    /// <exception cref="DamagedDataException">The counted records are not whole. Damage behind them costs only what lies there.</exception>
    public void ReadHeaders()
    {
        int count = reader.ReadCount(RecordHeaderSize, reader.Length);
        _headerDataRemap = new IntDictionary<ObjectDeserializeData>(count + 128);
        var unknownTypes = new Dictionary<long, int>();

        int number = 0;
        try
        {
            for (; number < count || reader.InObject(reader.Length); number++)
            {
                ReadHeader(isOverflow: number >= count, unknownTypes);
            }
        }
        catch (DamagedDataException error) when (number >= count)
        {
            ReportDamage($"The objects appended behind record {number} are lost", error);
        }

        foreach ((long typeId, int objects) in unknownTypes)
        {
            Log.Info($"Deserializer for {typeId} not found, skipping {objects} objects !");
            reader.HasSkipped = true;
        }
    }

    /// <summary>The object of that record, loaded if need be; null for 0 and for an identifier that is not in the stream.</summary>
    public Object? GetObjectDependency(int runtimeIdentifier, DeserializeLoadFlags flags) =>
        _headerDataRemap.TryGetValue(runtimeIdentifier, out ObjectDeserializeData record) ? record.GetObject(this, flags) : null;

    /// <summary>Reads a reference field.</summary>
    public Object? DeserializeObject(DeserializeLoadFlags flags = DeserializeLoadFlags.DependencyLoad) =>
        GetObjectDependency(reader.ReadIntField(), flags);

    /// <summary>
    /// Reads a reference field; null when the object is no <typeparamref name="T"/>. A field for any object is what events are
    /// wired with: it remembers who has stayed behind in another room.
    /// </summary>
    public T? DeserializeObject<T>(DeserializeLoadFlags flags = DeserializeLoadFlags.DependencyLoad) where T : Object
    {
        int identifier = reader.ReadIntField();
        bool hasStayedBehind = identifier > 0 && typeof(T) == typeof(Object) && !_headerDataRemap.ContainsKey(identifier);
        return (hasStayedBehind ? _assetDatabase.GetLeftBehind(identifier) : GetObjectDependency(identifier, flags)) as T;
    }

    /// <summary>Reads an array of references. Each keeps its place, also when its object is missing.</summary>
    public T[]? DeserializeArrayObject<T>(DeserializeLoadFlags flags = DeserializeLoadFlags.DependencyLoad) where T : Object
    {
        int count = reader.ReadElementCount<int>();
        if (count < 0) return null;

        var objects = new T[count];
        for (int i = 0; i < count; i++)
        {
            objects[i] = (GetObjectDependency(reader.ReadInt(), flags) as T)!;
        }

        return objects;
    }

    /// <summary>Reads a list of references. Those that led nowhere when they were written are left out.</summary>
    public List<T>? DeserializeListObject<T>(DeserializeLoadFlags flags = DeserializeLoadFlags.DependencyLoad) where T : Object
    {
        int count = reader.ReadElementCount<int>();
        if (count < 0) return null;

        var objects = new List<T>(count);
        for (int i = 0; i < count; i++)
        {
            int identifier = reader.ReadInt();
            if (identifier != 0) objects.Add((GetObjectDependency(identifier, flags) as T)!);
        }

        return objects;
    }

    /// <summary>Has the callback run when the whole load has been read.</summary>
    public void WhenCompletedDeserialization(DeserializeComplete callback) => _completedDeserialization.Add(callback);

    internal void Load(
        ObjectDeserializeData record, SerializationMappings.DeserializeData data, int streamPosition, DeserializeLoadFlags flags)
    {
        int callerPosition = reader.GetPosition();
        _depth++;
        try
        {
            reader.SetPosition(streamPosition);
            int end = reader.GetEndOfObject();
            Object? instance = data.InstanceProvider.GetInstance(this, data.Type, record.RuntimeIdentifier, flags, out bool hasFields);
            record.SetObject(instance);
            if (instance == null)
            {
                DoWithout(record, data);
                return;
            }

            _assetDatabase.AddExistingIdentifier(instance.InstanceId, record.RuntimeIdentifier);
            if (!hasFields) return;

            var fields = new UnreadFields(instance, data, reader.GetPosition(), end);
            if (_depth > DeepestLoad) _unread.Enqueue(fields);
            else ReadFields(fields);
        }
        catch (Exception error)
        {
            ReportDamage($"Object {record.RuntimeIdentifier} of type {data.Type} cannot be made", error);
        }
        finally
        {
            _depth--;
            reader.SetPosition(callerPosition);
        }

        if (_depth == 0) ReadUnread(callerPosition);
    }

    /// <summary>The record's object is not to be had.</summary>
    private void DoWithout(ObjectDeserializeData record, SerializationMappings.DeserializeData data)
    {
        int identifier = record.RuntimeIdentifier;
        if (identifier < 0 && data.InstanceProvider.KeepsAbsentAssets)
        {
            record.SetObject(_assetDatabase.GetAbsentAsset(identifier, data.Type));
        }
        else if (typeof(Component).IsAssignableFrom(data.Type))
        {
            // It waits for its scene object, which may come later in this load.
            record.AllowAnotherTry();
        }
        else if (identifier < 0)
        {
            Log.Warning($"The reference to the {data.Type.Name} {identifier} is dropped: neither this game nor the asset file has it.");
        }
        else
        {
            Log.Info($"The reference to the {data.Type.Name} {identifier} is dropped: it was made while playing.");
        }
    }

    private void ReadHeader(bool isOverflow, Dictionary<long, int> unknownTypes)
    {
        int identifier = reader.ReadInt();
        long typeId = reader.ReadLong();
        int position = reader.GetPosition();
        reader.IgnoreField();

        // Removed records have the identifier 0; of two with the same identifier the first counts.
        if (identifier == 0 || _headerDataRemap.ContainsKey(identifier)) return;

        var record = new ObjectDeserializeData(position, identifier, isOverflow);
        _headerDataRemap.InsertUnsafe(identifier, record);
        if (SerializationMappings.GetObjectDeserializer(typeId) is { } data)
        {
            record.Setup(data);
        }
        else
        {
            unknownTypes[typeId] = unknownTypes.GetValueOrDefault(typeId) + 1;
        }
    }

    /// <summary>Takes all that was made off the stage again, before any hook has run.</summary>
    private void GiveUp()
    {
        int count = _headerDataRemap.GetValues(out ObjectDeserializeData[] records);
        foreach (ObjectDeserializeData record in records.AsSpan(0, count))
        {
            if (record.GetDeserialized is GameObject { InstanceId: < 0 } thing) Object.DestroyNow(thing);
        }

        throw DamagedDataException.ImpossibleMeasure();
    }

    /// <summary>An object that fails keeps what it has got; the others load all the same.</summary>
    private void ReadFields(UnreadFields fields)
    {
        if (fields.Data.DeserializeDelegate is not { } deserialize)
        {
            Log.Error($"No deserializer for {fields.Instance} generate a serializer or set callDeserialize false!", fields.Instance);
            return;
        }

        try
        {
            reader.SetPosition(fields.Position);
            deserialize(fields.Instance, this, fields.End);
        }
        catch (Exception error)
        {
            ReportDamage($"{fields.Instance} could be read only in part", error);
        }
    }

    private void ReadUnread(int callerPosition)
    {
        if (_unread.Count == 0) return;

        _depth++;
        while (_unread.TryDequeue(out UnreadFields fields))
        {
            ReadFields(fields);
        }

        _depth--;
        reader.SetPosition(callerPosition);
    }

    /// <summary>
    /// Components were made as references led to them, but look-ups go by their order on the object: the first of several
    /// colliders has to be the first again. Those of a template stay as they are.
    /// </summary>
    private void OrderComponents()
    {
        int count = _headerDataRemap.GetValues(out ObjectDeserializeData[] records);
        foreach (ObjectDeserializeData record in records.AsSpan(0, count))
        {
            if (record.GetDeserialized is Component { InstanceId: < 0 } component && component != null) component.GameObject.MoveToEnd(component);
        }
    }

    private void RunCompletions()
    {
        // A callback may add others.
        for (int i = 0; i < _completedDeserialization.GetCount(); i++)
        {
            DeserializeComplete callback = _completedDeserialization.GetAtIndex(i);
            try
            {
                callback.CompletedDeserialize();
            }
            catch (Exception error)
            {
                ReportDamage($"{callback.GetType().Name} failed after the load", error);
            }
        }
    }

    private void ReportDamage(string what, Exception error)
    {
        reader.HasSkipped = true;

        // Damage explains itself; anything else is a mistake in the game, to be found by its trace.
        Log.Error($"{what}: {(error is DamagedDataException ? error.Message : error)}");
    }

    private readonly record struct UnreadFields(Object Instance, SerializationMappings.DeserializeData Data, int Position, int End);
}
