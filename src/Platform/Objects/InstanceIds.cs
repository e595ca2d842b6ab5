namespace Platform;

/// <summary>Hands out instance ids; assets count up from 1, everything made while playing counts down from -1.</summary>
internal static class InstanceIds
{
    private static int s_lastAsset;
    private static int s_lastRuntime;

    [ThreadStatic]
    private static int t_assetScopes;

    public static int Next() =>
        t_assetScopes > 0 ? Interlocked.Increment(ref s_lastAsset) : Interlocked.Decrement(ref s_lastRuntime);

    /// <summary>What is made until the result is disposed counts as an asset.</summary>
    public static AssetScope MakingAssets()
    {
        t_assetScopes++;
        return default;
    }

    public readonly struct AssetScope : IDisposable
    {
        public void Dispose() => t_assetScopes--;
    }
}
