namespace Bench;

internal static class HeldMemory
{
    /// <summary>All that the process holds once its garbage has gone. Pictures lie outside the collector's heap.</summary>
    public static double Megabytes()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return Environment.WorkingSet / 1e6;
    }
}
