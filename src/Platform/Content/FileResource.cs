namespace Platform;

/// <summary>An asset that is made from one file, on whichever thread needs it first.</summary>
internal sealed class FileResource<T>(string path, string file, Func<string, string, T> make) : Resource(path) where T : Object
{
    private readonly Lock _lock = new();
    private T? _asset;

    public T Asset
    {
        get
        {
            Prepare();
            return _asset!;
        }
    }

    public override bool Gives(Type type) => type.IsAssignableFrom(typeof(T));

    public override Object? Get(Type type) => Asset;

    public override bool Holds(Object asset) => ReferenceEquals(asset, _asset);

    public override void Prepare()
    {
        lock (_lock)
        {
            if (_asset is not null) return;

            using var assets = InstanceIds.MakingAssets();
            _asset = make(Name, file);
        }
    }

    public override void Release()
    {
        lock (_lock) (_asset as IMadeFromFile)?.LetGoOfFile(() => ReadFile(file));
    }
}

/// <summary>An asset that stays the same thing while its content is not in memory.</summary>
internal interface IMadeFromFile
{
    /// <summary>Gives back the memory of what its file holds, unless somebody has changed it.</summary>
    void LetGoOfFile(Func<byte[]> readAgain);
}
