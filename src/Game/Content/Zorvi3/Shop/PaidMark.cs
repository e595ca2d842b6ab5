using Framework.Extensions;

namespace Framework.Custom;

/// <summary>What till and gate agree on.</summary>
internal static class PaidMark
{
    /// <summary>What the shop sells has a holder of yes and no, which is empty until the till says yes. Whoever brings a cup with a no of its own owes nothing.</summary>
    public static bool SaysUnpaid(this DataHolderBool? mark) => mark is { Count: 0 };
}
