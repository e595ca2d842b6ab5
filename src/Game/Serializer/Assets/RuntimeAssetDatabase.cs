namespace FastSerializer;

/// <summary>
/// Gives every saved object its runtime identifier, the number that stands for it in files. Those above 0 are for
/// things of rooms, those below 0 for assets; 0 is nobody.
/// </summary>
/// <remarks>
/// Pictures and sounds are kept in the database's own file too, so that a thing that was carried off still looks and
/// sounds the same where its old room, or its old game, is not at hand.
/// </remarks>
public sealed class RuntimeAssetDatabase
{
    private const int ExpectedObjects = 512;

    private static readonly TimeSpan StandardPatience = TimeSpan.FromSeconds(5);

    private readonly IntDictionary<int> _instanceToIdentifier = new(ExpectedObjects);
    private readonly IntDictionary<Object> _runtimeIdentifierToLocalObject = new(ExpectedObjects);

    /// <summary>What was unpacked from the file, by identifier.</summary>
    private readonly IntDictionary<Object> _cachedLoad = new(0);

    private (int InstanceId, int Identifier) _latest;
    private AssetFile? _file;
    private int _objectCounter;
    private int _assetCount;

    /// <summary>Opens or creates the family's database file; no other game can until it is unlocked.</summary>
    /// <param name="filePath">Its place in the folder that the games share.</param>
    /// <param name="patience">How long to wait for another game that has it; some seconds when left out.</param>
    /// <exception cref="FileHeldException">The other game did not let go in time.</exception>
    public void LockDatabaseFile(string filePath, TimeSpan? patience = null)
    {
        UnlockDatabaseFile();
        _file = AssetFile.Open(filePath, patience ?? StandardPatience);
        _objectCounter = Math.Max(_objectCounter, _file.ObjectCounter);

        // Another game has been here.
        if (_file.Entries.Count != _assetCount) ResetDiskObjectCache();
        _assetCount = _file.Entries.Count;
    }

    /// <summary>Lets other games have the file. The identifiers given so far stay valid.</summary>
    public void UnlockDatabaseFile()
    {
        if (_file is null) return;

        using AssetFile file = _file;
        _file = null;
        file.WriteCounters(_objectCounter);
    }

    /// <summary>Empties the family's database file after a reset. No identifier of old is given again.</summary>
    public void EmptyDatabaseFile() => _file?.Empty(_objectCounter);

    /// <summary>
    /// Returns when the disk knows of all identifiers given so far. Every object stream sees to it by itself; call it
    /// before writing identifiers into any other file, since a number unknown there is given again in the next run.
    /// </summary>
    public void WriteCounters() => _file?.WriteCounters(_objectCounter);

    /// <summary>The object's identifier; one seen for the first time gets the next free number.</summary>
    public int GetIdentifier(int instanceId)
    {
        // The parts of a thing are written one after the other, and each asks for the thing.
        if (instanceId == _latest.InstanceId) return _latest.Identifier;

        if (!_instanceToIdentifier.TryGetValue(instanceId, out int identifier))
        {
            identifier = ++_objectCounter;
            _instanceToIdentifier.InsertUnsafe(instanceId, identifier);
        }

        _latest = (instanceId, identifier);
        return identifier;
    }

    public bool ContainsObject(int instanceId) => _instanceToIdentifier.ContainsKey(instanceId);

    /// <summary>Whether some object has that identifier. Looks at all of them.</summary>
    public bool ContainsObjectWithIdentifier(int runtimeIdentifier) => _instanceToIdentifier.ContainsValue(runtimeIdentifier);

    /// <summary>Gives a loaded object back the identifier it was saved with.</summary>
    public void AddExistingIdentifier(int instanceId, int runtimeIdentifier)
    {
        _latest = default;
        _instanceToIdentifier.Insert(instanceId, runtimeIdentifier);
    }

    /// <summary>Whether the identifier is that of an asset which a room of this game brought along.</summary>
    public bool IsLocalAsset(int runtimeIdentifier) =>
        runtimeIdentifier < 0 && _runtimeIdentifierToLocalObject.ContainsKey(runtimeIdentifier);

    /// <summary>The asset of that identifier, if a room of this game brought it along.</summary>
    public Object? GetLocalAsset(int runtimeIdentifier) =>
        runtimeIdentifier < 0 && _runtimeIdentifierToLocalObject.TryGetValue(runtimeIdentifier, out Object asset) ? asset.OrNull() : null;

    /// <summary>The picture or sound of that identifier, unpacked from the database file.</summary>
    public Object? GetDiskAsset(int runtimeIdentifier)
    {
        if (runtimeIdentifier >= 0) return null;
        if (_cachedLoad.TryGetValue(runtimeIdentifier, out Object known) && known != null) return known;
        if (_file is null || ~runtimeIdentifier >= _file.Entries.Count) return null;

        if (Unpack(_file, _file.Entries[~runtimeIdentifier]) is not { } asset) return null;

        AddExistingIdentifier(asset.InstanceId, runtimeIdentifier);
        _cachedLoad.Insert(runtimeIdentifier, asset);
        return asset;
    }

    /// <summary>Gives the assets of a room their identifiers: those they had before, or new ones.</summary>
    public void LoadContainerDatas(ResourcesContainer container)
    {
        if (_file is null) throw new InvalidOperationException("The asset database has no file open.");

        var identifiers = new Dictionary<int, int>();
        for (int place = 0; place < _file.Entries.Count; place++)
        {
            identifiers[_file.Entries[place].AssetHashCode] = ~place;
        }

        foreach (ResourcesContainer.ContainerEntry entry in container.Entries)
        {
            if (entry.Asset is not { } asset || asset == null) continue;

            if (!identifiers.TryGetValue(entry.Hash, out int identifier))
            {
                identifier = ~_file.Entries.Count;
                Pack(_file, asset, entry.Hash);
            }

            _runtimeIdentifierToLocalObject.Insert(identifier, asset);
            AddExistingIdentifier(asset.InstanceId, identifier);
        }

        _assetCount = _file.Entries.Count;
        WriteCounters();
    }

    /// <summary>Forgets what was unpacked from the file.</summary>
    public void ResetDiskObjectCache() => _cachedLoad.Clear();

    /// <summary>Forgets which object has which identifier, but for the assets that rooms brought along.</summary>
    public void ResetInstancesCache()
    {
        _latest = default;
        _instanceToIdentifier.Clear();
        int count = _runtimeIdentifierToLocalObject.GetData(out KeyValuePair<int, Object>[] assets);
        foreach ((int identifier, Object asset) in assets.AsSpan(0, count))
        {
            AddExistingIdentifier(asset.InstanceId, identifier);
        }
    }

    private static void Pack(AssetFile file, Object asset, int hash)
    {
        switch (asset)
        {
            case Texture2D texture:
                file.Append(AssetKind.Texture, hash, TextureEncoder.Serialize(texture));
                break;
            case AudioClip clip:
                file.Append(AssetKind.AudioClip, hash, AudioClipEncoder.Serialize(clip));
                break;
            default:
                file.Append(AssetKind.Reference, hash, []);
                break;
        }
    }

    private static Object? Unpack(AssetFile file, AssetMetadata entry) => entry.TypeId switch
    {
        AssetKind.Texture => TextureEncoder.Deserialize(file.ReadData(entry)),
        AssetKind.AudioClip => AudioClipEncoder.Deserialize(file.ReadData(entry)),
        _ => null,
    };
}
