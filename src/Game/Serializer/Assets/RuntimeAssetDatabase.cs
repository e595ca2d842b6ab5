namespace FastSerializer;

/// <summary>
/// Gives every saved object its runtime identifier, the number that stands for it in files. Those above 0 are for
/// things of rooms, those below 0 for assets; 0 is nobody.
/// </summary>
public sealed class RuntimeAssetDatabase
{
    private const int ExpectedObjects = 512;

    private readonly IntDictionary<int> _instanceToIdentifier = new(ExpectedObjects);
    private readonly IntDictionary<Object> _runtimeIdentifierToLocalObject = new(ExpectedObjects);
    private int _objectCounter;

    /// <summary>The object's identifier; one seen for the first time gets the next free number.</summary>
    public int GetIdentifier(int instanceId)
    {
        if (_instanceToIdentifier.TryGetValue(instanceId, out int identifier)) return identifier;

        _instanceToIdentifier.InsertUnsafe(instanceId, ++_objectCounter);
        return _objectCounter;
    }

    public bool ContainsObject(int instanceId) => _instanceToIdentifier.ContainsKey(instanceId);

    /// <summary>Whether some object has that identifier. Looks at all of them.</summary>
    public bool ContainsObjectWithIdentifier(int runtimeIdentifier) => _instanceToIdentifier.ContainsValue(runtimeIdentifier);

    /// <summary>Gives a loaded object back the identifier it was saved with.</summary>
    public void AddExistingIdentifier(int instanceId, int runtimeIdentifier) =>
        _instanceToIdentifier.Insert(instanceId, runtimeIdentifier);

    /// <summary>Whether the identifier is that of an asset which the present room brought along.</summary>
    public bool IsLocalAsset(int runtimeIdentifier) =>
        runtimeIdentifier < 0 && _runtimeIdentifierToLocalObject.ContainsKey(runtimeIdentifier);

    /// <summary>The present room's asset of that identifier, or null.</summary>
    public Object? GetLocalAsset(int runtimeIdentifier) =>
        runtimeIdentifier < 0 && _runtimeIdentifierToLocalObject.TryGetValue(runtimeIdentifier, out Object asset) ? asset : null;
}
