global using BlockerHits = (Framework.Core.IBlocker[] Blockers, Platform.Collider2D[] Colliders);
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Finds the touchable things in a place and sorts them front to back. Whoever looks in every frame hands in the last
/// answer, and gets it back for as long as it is true; so the arrays of an answer are never changed.
/// </summary>
public static class IBlockerExtensions
{
    /// <summary>The things at a point, each once, and the colliders through which they were found.</summary>
    public static BlockerHits PointCastForBlockers(Vector2 point, int layerMask, BlockerHits last = default)
    {
        using var hits = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapPoint(point, (LayerMask)layerMask, hits.Items);
        return Sift(hits.Items, last);
    }

    /// <inheritdoc cref="PointCastForBlockers"/>
    public static BlockerHits CircleCastForBlockers(Vector2 point, float radius, int layerMask, BlockerHits last = default)
    {
        using var hits = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapCircle(point, radius, (LayerMask)layerMask, hits.Items);
        return Sift(hits.Items, last);
    }

    /// <summary>Adds all of one kind around a place, front to back, also what others cover.</summary>
    public static void ListAround<T>(Vector2 point, float radius, LayerMask layerMask, List<T> found) where T : class
    {
        using var hits = PooledList<Collider2D>.Rent();
        using var blockers = PooledList<IBlocker>.Rent();
        Stage.Current.Physics.OverlapCircle(point, radius, layerMask, hits.Items);
        foreach (var collider in hits.Items)
        {
            if (FindBlocker(collider) is { } blocker && !blockers.Items.Contains(blocker)) blockers.Items.Add(blocker);
        }

        Sort(blockers.Items);
        foreach (var blocker in blockers.Items) (blocker as Component)?.GameObject.GetAll(found);
    }

    /// <inheritdoc cref="PointCastForBlockers"/>
    public static BlockerHits BoxCastForBlockers(Vector2 point, Vector2 size, float angle, int layerMask, BlockerHits last = default)
    {
        using var hits = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapBox(point, size, angle, (LayerMask)layerMask, hits.Items);
        return Sift(hits.Items, last);
    }

    /// <summary>The things that overlap a collider where it stands; the collider itself may be held or switched off.</summary>
    public static BlockerHits CastColliderForBlockers(Collider2D? collider2D, int layerMask, BlockerHits last = default)
    {
        if (collider2D == null) return ([], []);

        using var hits = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.Overlap(collider2D!, (LayerMask)layerMask, hits.Items);
        return Sift(hits.Items, last);
    }

    /// <summary>
    /// Sorts things front to back, leaves out those that one in front of them covers, and lists with each the others on
    /// its object.
    /// </summary>
    public static IBlocker[] GetSortedBlockers(IBlocker[] blockers) => GetSortedBlockers<IBlocker>(blockers);

    /// <summary>The same, of which only those of one kind.</summary>
    public static T[] GetSortedBlockers<T>(IBlocker[] blockers, T[]? last = null)
    {
        using var sorted = PooledList<IBlocker>.Rent();
        sorted.Items.AddRange(blockers);
        Sort(sorted.Items);

        using var visible = PooledList<IBlocker>.Rent();
        for (var i = 0; i < sorted.Items.Count; i++)
        {
            if (IsCovered(sorted.Items, i)) continue;

            if (sorted.Items[i] is Component component) component.GameObject.GetAll(visible.Items);
            else visible.Items.Add(sorted.Items[i]);
        }

        using var wanted = PooledList<T>.Rent();
        foreach (var blocker in visible.Items)
        {
            if (blocker is T fitting) wanted.Items.Add(fitting);
        }

        return wanted.ToArray(last);
    }

    private static BlockerHits Sift(List<Collider2D> hits, BlockerHits last)
    {
        using var blockers = PooledList<IBlocker>.Rent();
        using var colliders = PooledList<Collider2D>.Rent();
        foreach (var collider in hits)
        {
            if (FindBlocker(collider) is not { } blocker) continue;

            if (!blockers.Items.Contains(blocker)) blockers.Items.Add(blocker);
            colliders.Items.Add(collider);
        }

        return (blockers.ToArray(last.Blockers), colliders.ToArray(last.Colliders));
    }

    private static IBlocker? FindBlocker(Collider2D collider) =>
        collider.IsTrigger && (collider.Get<IBlocker>() ?? collider.Body?.Get<IBlocker>()) is { } blocker && blocker.IsValidBlocker() ? blocker : null;

    private static void Sort(List<IBlocker> blockers) => blockers.SortStable(static (a, b) => IsInFront(b, a) ? 1 : 0);

    private static bool IsInFront(IBlocker a, IBlocker b)
    {
        var (groupA, groupB) = (a.GetSortingGroup(), b.GetSortingGroup());

        // What has no place in the order of drawing lies behind all that has one.
        if (groupA == null || groupB == null) return groupA != null;

        // Of two that tie, as a box and a bag on a table, the later one in the tree is drawn in front.
        if (groupA.FindTie(groupB) is var (wholeA, wholeB)) return wholeA.Transform.ComesAfter(wholeB.Transform);
        if (groupA.IsInFront(groupB)) return true;
        if (groupB.IsInFront(groupA)) return false;

        // Again the later one in the tree, so that a part lies in front of the whole whose group it shares.
        return ReferenceEquals(groupA, groupB) && a is Component partA && b is Component partB
            ? partA.Transform.ComesAfter(partB.Transform)
            : groupA.Transform.ComesAfter(groupB.Transform);
    }

    private static bool IsCovered(List<IBlocker> blockers, int index)
    {
        var blocker = blockers[index];
        if (blocker.GetCollider().OrNull() is not { } area) return false;

        using var covering = PooledList<IBlocker>.Rent();
        for (var i = index - 1; i >= 0; i--)
        {
            if (!blockers[i].CanBlock(blocker) || blockers[i].GetCollider().OrNull() is not { IsActiveAndEnabled: true } cover) continue;
            if (Physics2DExtensions.IsInsideCollider(area, cover)) covering.Items.Add(blockers[i]);
        }

        return covering.Items.Count > 0 && blocker.CanBeBlockedBy(covering.Items);
    }
}
