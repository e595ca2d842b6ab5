namespace Framework.Utility;

public static class SortingGroupExtensions
{
    /// <summary>
    /// Whether the first is drawn in front of the second. For two that tie in everything both ways answer false, so
    /// sorting by this needs a rule for ties.
    /// </summary>
    public static bool IsInFront(this SortingGroup a, SortingGroup b)
    {
        using var aboveA = GroupsAbove(a);
        using var aboveB = GroupsAbove(b);
        var (chainA, chainB) = (aboveA.Items, aboveB.Items);
        if (IsWithin(b, chainB, a)) return false;
        if (IsWithin(a, chainA, b)) return true;

        for (var level = 0; level < Math.Max(chainA.Count, chainB.Count); level++)
        {
            if (level >= chainB.Count) return IsInFront(chainA[level], b, onTie: true);
            if (level >= chainA.Count) return IsInFront(a, chainB[level], onTie: false);
            if (!IsTie(chainA[level], chainB[level])) return IsInFront(chainA[level], chainB[level], onTie: false);
        }

        return IsInFront(a, b, onTie: false);
    }

    /// <summary>
    /// The outermost groups in which two things are drawn apart from each other, if these tie: one is drawn after the other then, with all
    /// that is in it.
    /// </summary>
    public static (SortingGroup OfA, SortingGroup OfB)? FindTie(this SortingGroup a, SortingGroup b)
    {
        using var aboveA = GroupsAbove(a);
        using var aboveB = GroupsAbove(b);
        for (var level = 0; level < Math.Min(aboveA.Items.Count, aboveB.Items.Count); level++)
        {
            var (partA, partB) = (aboveA.Items[level], aboveB.Items[level]);
            if (!ReferenceEquals(partA, partB)) return IsTie(partA, partB) ? (partA, partB) : null;
        }

        return null;
    }

    /// <summary>The one group that settles what a thing is drawn before and behind; none for what is drawn on its own.</summary>
    public static SortingGroup? FindOutermostGroup(this Component part)
    {
        SortingGroup? outermost = null;
        for (var at = part.Transform; at is not null && outermost is not { StandsAlone: true }; at = at.Parent)
        {
            if (at.Get<SortingGroup>() is { Enabled: true } group) outermost = group;
        }

        return outermost;
    }

    private static bool IsWithin(SortingGroup inner, List<SortingGroup> chain, SortingGroup outer) =>
        inner.Transform.IsChildOf(outer.Transform) && (chain is not [{ StandsAlone: true } top, ..] || outer.Transform.IsChildOf(top.Transform));

    private static bool IsTie(SortingGroup a, SortingGroup b) =>
        a.SortingOrder == b.SortingOrder && a.GetZPosition() == b.GetZPosition();

    private static bool IsInFront(SortingGroup a, SortingGroup b, bool onTie)
    {
        if (a.SortingOrder != b.SortingOrder) return a.SortingOrder > b.SortingOrder;

        var (za, zb) = (a.GetZPosition(), b.GetZPosition());
        return za < zb || (onTie && za == zb);
    }

    /// <summary>The groups that the object is drawn in, the outermost first.</summary>
    private static PooledList<SortingGroup> GroupsAbove(SortingGroup group)
    {
        var chain = PooledList<SortingGroup>.Rent();
        var groups = chain.Items;
        group.GameObject.GetAllAbove(groups);
        if (groups.FindIndex(static above => above.StandsAlone) is >= 0 and var top) groups.RemoveRange(top + 1, groups.Count - top - 1);
        groups.Reverse();
        return chain;
    }
}
