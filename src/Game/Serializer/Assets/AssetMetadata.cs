namespace FastSerializer;

/// <summary>One entry of the asset file.</summary>
/// <param name="StreamPosition">Where its data begin, just behind the header.</param>
/// <param name="DataSize">Bytes of data; none for a mere reference.</param>
/// <param name="AssetHashCode">Names the asset in all runs and all games of the family.</param>
/// <param name="TypeId">What the data are.</param>
internal readonly record struct AssetMetadata(long StreamPosition, int DataSize, int AssetHashCode, AssetKind TypeId)
{
    public const int ReferenceSize = 5;
    public const int HeaderSize = 9;

    public long End => StreamPosition + DataSize;

    /// <summary>The entry whose header begins at <paramref name="start"/>.</summary>
    public static AssetMetadata At(long start, AssetKind kind, int hash, int size) =>
        kind == AssetKind.Reference ? new(start + ReferenceSize, 0, hash, kind) : new(start + HeaderSize, size, hash, kind);
}

internal enum AssetKind : byte
{
    /// <summary>Only its number is kept: the asset itself comes with the rooms that use it.</summary>
    Reference = 0,
    Texture = 1,
    AudioClip = 2,
}
