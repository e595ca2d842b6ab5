namespace FastSerializer;

/// <summary>
/// Gives every saved object its runtime identifier, the number that stands for it in files. Those above 0 are for
/// things of rooms, those below 0 for assets; 0 is nobody.
/// </summary>
/// <remarks>
/// An asset's number leads to the hash of its name, and by that to the asset as this program ships it, in whatever room.
/// Pictures and sounds are kept in the database's own file too, so that a thing still looks and sounds the same in a
/// sister game that has other ones.
/// </remarks>
public sealed class RuntimeAssetDatabase
{
    private const int ExpectedObjects = 512;

    private static readonly TimeSpan StandardPatience = TimeSpan.FromSeconds(5);

    private readonly IntDictionary<int> _instanceToIdentifier = new(ExpectedObjects);
    private readonly IntDictionary<Object> _runtimeIdentifierToLocalObject = new(ExpectedObjects);

    /// <summary>What was unpacked from the file, by identifier.</summary>
    private readonly IntDictionary<Object> _cachedLoad = new(0);

    /// <summary>What holds the places of assets that only a sister has, by identifier.</summary>
    private readonly IntDictionary<Object> _absent = new(0);

    /// <summary>The identifiers of things in other rooms, by what holds their places here. They are on no stage, so no object has them.</summary>
    private readonly IntDictionary<int> _leftBehind = new(0);

    private readonly AssetNumbers _assetNumbers = new();

    private (int InstanceId, int Identifier) _latest;
    private AssetFile? _file;
    private int _objectCounter;

    /// <summary>Numbers are given without a look into the file.</summary>
    public bool IsBlind { get; private set; }

    /// <summary>The file is open, and not just for reading.</summary>
    public bool CanWrite => _file is { CanWrite: true };

    /// <summary>What is written to the open file is found by whoever opens it next.</summary>
    public bool IsFileInPlace => _file is { IsInPlace: true };

    /// <summary>The file knows of no number: it has just been made.</summary>
    public bool HasEmptyFile => _file is { ObjectCounter: 0, Entries.Count: 0 };

    /// <summary>
    /// Numbers that were given while the disk refused them mean something else in the file. Nothing that bears them may be
    /// saved, and the database has to be renewed.
    /// </summary>
    public bool IsAtOddsWithFile { get; private set; }

    private ShippedAssets Shipped => field ??= new ShippedAssets(Stage.Current.Resources);

    /// <summary>Opens or creates the family's database file; no other game can until it is unlocked.</summary>
    /// <param name="filePath">Its place in the folder that the games share.</param>
    /// <param name="patience">How long to wait for another game that has it; some seconds when left out.</param>
    /// <exception cref="FileHeldException">The other game did not let go in time.</exception>
    public void LockDatabaseFile(string filePath, TimeSpan? patience = null)
    {
        UnlockDatabaseFile();
        Take(AssetFile.Open(filePath, patience ?? StandardPatience));
    }

    /// <summary>For a file that the disk refuses: reads of it what it can, and keeps new numbers in mind until it is locked.</summary>
    public void LookAtDatabaseFile(string filePath)
    {
        UnlockDatabaseFile();
        if (AssetFile.OpenToRead(filePath) is { } file) Take(file);
        else IsBlind |= _objectCounter == 0 && _assetNumbers.Written == 0;
    }

    /// <summary>Lets other games have the file. The identifiers given so far stay valid.</summary>
    public void UnlockDatabaseFile()
    {
        TryToWriteCounters();
        _file?.Dispose();
        _file = null;
    }

    /// <summary>A database that knows nothing but the file, which it takes over: no other game can slip in between.</summary>
    public RuntimeAssetDatabase Renew()
    {
        var renewed = new RuntimeAssetDatabase { _objectCounter = _objectCounter, IsBlind = _file is null };
        if (_file is not null) renewed.Take(_file);
        _file = null;
        return renewed;
    }

    /// <summary>Empties the family's database file after a reset. No identifier of old is given again.</summary>
    public void EmptyDatabaseFile()
    {
        if (!CanWrite) return;

        _assetNumbers.ReadFrom(null);
        _file!.Empty(_objectCounter);
    }

    /// <summary>
    /// Returns when the disk knows of all identifiers given so far, if the file is locked. Call it before any file with
    /// identifiers goes to the disk, since a number unknown there is given again in the next run.
    /// </summary>
    /// <exception cref="IOException">The disk refuses. The numbers stay valid here, and the next call tries again.</exception>
    public void WriteCounters()
    {
        if (!CanWrite || IsAtOddsWithFile) return;

        _assetNumbers.WriteTo(_file!);
        _file!.WriteCounters(_objectCounter);
    }

    /// <summary>The same, where a refusal need not stop anything. Every object stream does so by itself.</summary>
    public void TryToWriteCounters()
    {
        try
        {
            WriteCounters();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The asset file has to wait: {error.Message}");
        }
    }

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

    /// <summary>Like <see cref="GetIdentifier"/>; but a shipped asset gets its number as an asset, whether or not a room lists it.</summary>
    public int IdentifierOf(Object instance)
    {
        bool isNewAsset = instance.InstanceId > 0 && !ContainsObject(instance.InstanceId);
        if (isNewAsset && Shipped.HashOf(instance) is { } hash) Register(instance, hash);
        return GetIdentifier(instance.InstanceId);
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

    /// <summary>For an object that is about to be destroyed and read again: its identifier is free for the new one.</summary>
    public void ReleaseIdentifier(int instanceId) => AddExistingIdentifier(instanceId, 0);

    /// <summary>Whether the identifier is that of an asset of this program that has turned up so far.</summary>
    public bool IsLocalAsset(int runtimeIdentifier) =>
        runtimeIdentifier < 0 && _runtimeIdentifierToLocalObject.ContainsKey(runtimeIdentifier);

    /// <summary>The asset of that identifier, if this program has it.</summary>
    /// <param name="runtimeIdentifier">As a file has it.</param>
    /// <param name="kind">The exact type, where a component of a template is meant.</param>
    public Object? GetLocalAsset(int runtimeIdentifier, Type? kind = null)
    {
        if (runtimeIdentifier >= 0) return null;
        if (_runtimeIdentifierToLocalObject.TryGetValue(runtimeIdentifier, out Object known) && known != null) return known;
        if (_assetNumbers.HashOf(runtimeIdentifier) is not { } hash || Shipped.Find(hash, kind) is not { } asset) return null;

        AddLocalAsset(asset, runtimeIdentifier);
        return asset;
    }

    /// <summary>
    /// What a field gets for an asset that only a sister has. To the game it is nothing; a save writes its number again.
    /// </summary>
    public Object GetAbsentAsset(int runtimeIdentifier, Type kind)
    {
        if (_absent.TryGetValue(runtimeIdentifier, out Object absent)) return absent;

        absent = Object.Absent(kind);
        _absent.Insert(runtimeIdentifier, absent);
        AddExistingIdentifier(absent.InstanceId, runtimeIdentifier);
        return absent;
    }

    public bool IsAbsentAsset(Object instance) =>
        _instanceToIdentifier.TryGetValue(instance.InstanceId, out int identifier) && _absent.ContainsKey(identifier);

    /// <summary>The same for a thing that has stayed in another room: once they are in one room again, the field finds it.</summary>
    public Object GetLeftBehind(int runtimeIdentifier)
    {
        var absent = Object.Absent(typeof(GameObject));
        _leftBehind.Insert(absent.InstanceId, runtimeIdentifier);
        return absent;
    }

    /// <summary>0 for whatever else is gone.</summary>
    public int NumberOfLeftBehind(Object instance) => _leftBehind.TryGetValue(instance.InstanceId, out int identifier) ? identifier : 0;

    /// <summary>Whether a record need say no more than the number: every game that has the asset finds it by that.</summary>
    public bool IsKnownByNumber(int runtimeIdentifier) =>
        IsLocalAsset(runtimeIdentifier) || (runtimeIdentifier < 0 && _absent.ContainsKey(runtimeIdentifier));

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
        foreach (ResourcesContainer.ContainerEntry entry in container.Entries)
        {
            if (entry.Asset is { } asset && asset != null) Register(asset, entry.Hash);
        }

        TryToWriteCounters();
    }

    /// <summary>Forgets what was unpacked from the file.</summary>
    public void ResetDiskObjectCache() => _cachedLoad.Clear();

    /// <summary>Forgets which object has which identifier, but for the assets of this program.</summary>
    public void ResetInstancesCache()
    {
        _latest = default;
        _instanceToIdentifier.Clear();
        _absent.Clear();
        _leftBehind.Clear();
        int count = _runtimeIdentifierToLocalObject.GetData(out KeyValuePair<int, Object>[] assets);
        foreach ((int identifier, Object asset) in assets.AsSpan(0, count))
        {
            AddExistingIdentifier(asset.InstanceId, identifier);
        }
    }

    private void Take(AssetFile file)
    {
        _file = file;
        _assetNumbers.GiveBack(file, number => GetLocalAsset(number));
        bool hasOtherAssets = file.Entries.Count != _assetNumbers.Written;
        IsAtOddsWithFile |= (hasOtherAssets && _assetNumbers.AreWaiting) || (IsBlind && file.ObjectCounter > 0);
        IsBlind = false;
        _objectCounter = Math.Max(_objectCounter, file.ObjectCounter);
        if (!hasOtherAssets) return;

        // Another game has been here.
        ResetDiskObjectCache();
        _assetNumbers.ReadFrom(file);
    }

    private void Register(Object asset, int hash) => AddLocalAsset(asset, _assetNumbers.Give(hash, asset));

    private void AddLocalAsset(Object asset, int identifier)
    {
        _runtimeIdentifierToLocalObject.Insert(identifier, asset);
        AddExistingIdentifier(asset.InstanceId, identifier);
    }

    private static Object? Unpack(AssetFile file, AssetMetadata entry) => entry.TypeId switch
    {
        AssetKind.Texture => TextureEncoder.Deserialize(file.ReadData(entry)),
        AssetKind.AudioClip => AudioClipEncoder.Deserialize(file.ReadData(entry)),
        _ => null,
    };
}
