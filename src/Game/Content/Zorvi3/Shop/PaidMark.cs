using Framework.Extensions;

namespace Framework.Custom;

/// <summary>What till and gate agree on.</summary>
internal static class PaidMark
{
    /// <summary>Any holder of yes and no on a thing is its paid mark; an empty one says no.</summary>
    public static bool SaysUnpaid(this DataHolderBool? mark) => mark is not null && !mark.GetValue(0);
}
