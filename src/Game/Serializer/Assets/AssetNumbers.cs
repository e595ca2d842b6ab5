namespace FastSerializer;

/// <summary>
/// Which hash has which number: those that the asset file has, and behind them those that still wait for the disk to take
/// them. So play goes on while it refuses.
/// </summary>
internal sealed class AssetNumbers
{
    private readonly List<int> _hashes = [];
    private readonly Dictionary<int, int> _identifiers = [];
    private readonly Queue<Object?> _waiting = new();

    /// <summary>How many of them the file has.</summary>
    public int Written => _hashes.Count - _waiting.Count;

    public bool AreWaiting => _waiting.Count > 0;

    public int? HashOf(int identifier) => ~identifier < _hashes.Count ? _hashes[~identifier] : null;

    /// <summary>The number that the hash had before, or a new one.</summary>
    public int Give(int hash, Object asset)
    {
        if (_identifiers.TryGetValue(hash, out int known)) return known;

        _waiting.Enqueue(asset);
        return Add(hash);
    }

    /// <summary>Forgets all but what the file has.</summary>
    public void ReadFrom(AssetFile? file)
    {
        _hashes.Clear();
        _identifiers.Clear();
        _waiting.Clear();
        foreach (AssetMetadata entry in file?.Entries ?? []) Add(entry.AssetHashCode);
    }

    /// <summary>A file that has lost its last entries, or all, gets them again under the same numbers.</summary>
    /// <param name="file">One that has other entries is left as it is.</param>
    /// <param name="assetOf">Finds an asset by its number.</param>
    public void GiveBack(AssetFile file, Func<int, Object?> assetOf)
    {
        int kept = file.Entries.Count;
        if (kept >= Written || !file.Entries.Select(static entry => entry.AssetHashCode).SequenceEqual(_hashes.Take(kept))) return;

        _waiting.Clear();
        for (int place = kept; place < _hashes.Count; place++) _waiting.Enqueue(assetOf(~place));
    }

    /// <summary>Appends those that wait, as far as the disk lets it.</summary>
    public void WriteTo(AssetFile file)
    {
        for (; _waiting.TryPeek(out Object? asset); _waiting.Dequeue())
        {
            int hash = _hashes[Written];
            if (asset is Texture2D texture) file.Append(AssetKind.Texture, hash, TextureEncoder.Serialize(texture));
            else if (asset is AudioClip clip) file.Append(AssetKind.AudioClip, hash, AudioClipEncoder.Serialize(clip));
            else file.Append(AssetKind.Reference, hash, []);
        }
    }

    private int Add(int hash)
    {
        _hashes.Add(hash);
        return _identifiers[hash] = ~(_hashes.Count - 1);
    }
}
