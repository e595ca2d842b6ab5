using Framework.Extensions;

namespace Framework.Custom;

/// <summary>What till and gate agree on.</summary>
internal static class PaidMark
{
    /// <summary>What is for sale has a holder of yes and no, whose first value is yes once it is paid.</summary>
    /// <param name="mark">The holder.</param>
    /// <param name="onlyIfBlank">It must be empty: whoever brings a cup with a no of its own owes nothing.</param>
    public static bool SaysUnpaid(this DataHolderBool? mark, bool onlyIfBlank) => mark is not null && (onlyIfBlank ? mark.Count == 0 : !mark.GetValue(0));
}
