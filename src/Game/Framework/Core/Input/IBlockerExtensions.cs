using Framework.Utility;

namespace Framework.Core;

/// <summary>Finds the touchable things in a place and sorts them front to back.</summary>
public static class IBlockerExtensions
{
    private const int MostHits = 64;

    /// <summary>The things at a point, each once, and the colliders through which they were found.</summary>
    public static (IBlocker[] Blockers, Collider2D[] Colliders) PointCastForBlockers(Vector2 point, int layerMask)
    {
        var hits = new Collider2D[MostHits];
        return Sift(hits, Stage.Current.Physics.OverlapPoint(point, (LayerMask)layerMask, hits));
    }

    /// <inheritdoc cref="PointCastForBlockers"/>
    public static (IBlocker[] Blockers, Collider2D[] Colliders) CircleCastForBlockers(Vector2 point, float radius, int layerMask)
    {
        var hits = new Collider2D[MostHits];
        return Sift(hits, Stage.Current.Physics.OverlapCircle(point, radius, (LayerMask)layerMask, hits));
    }

    /// <inheritdoc cref="PointCastForBlockers"/>
    public static (IBlocker[] Blockers, Collider2D[] Colliders) BoxCastForBlockers(Vector2 point, Vector2 size, float angle, int layerMask)
    {
        var hits = new Collider2D[MostHits];
        return Sift(hits, Stage.Current.Physics.OverlapBox(point, size, angle, (LayerMask)layerMask, hits));
    }

    /// <summary>The things that overlap a collider where it stands; the collider itself may be held or switched off.</summary>
    public static (IBlocker[] Blockers, Collider2D[] Colliders) CastColliderForBlockers(Collider2D? collider2D, int layerMask)
    {
        if (collider2D == null) return ([], []);

        var hits = new Collider2D[MostHits];
        return Sift(hits, Stage.Current.Physics.Overlap(collider2D!, (LayerMask)layerMask, hits));
    }

    /// <summary>
    /// Sorts things front to back, leaves out those that one in front of them covers, and lists with each the others on
    /// its object. The given array is used up.
    /// </summary>
    public static IBlocker[] GetSortedBlockers(IBlocker[] blockers)
    {
        blockers.AsSpan().SortStable(static (a, b) => IsInFront(b, a) ? 1 : 0);
        var visible = new List<IBlocker>(blockers);
        for (var i = visible.Count - 1; i > 0; i--)
        {
            if (IsCovered(visible, i)) visible.RemoveAt(i);
        }

        var result = new List<IBlocker>();
        foreach (var blocker in visible)
        {
            if (blocker is Component component) component.GameObject.GetAll(result);
            else result.Add(blocker);
        }

        return [.. result];
    }

    /// <summary>The same, of which only those of one kind.</summary>
    public static T[] GetSortedBlockers<T>(IBlocker[] blockers) => [.. GetSortedBlockers(blockers).OfType<T>()];

    private static (IBlocker[] Blockers, Collider2D[] Colliders) Sift(Collider2D[] hits, int count)
    {
        var blockers = new List<IBlocker>();
        var colliders = new List<Collider2D>();
        foreach (var collider in hits.AsSpan(0, count))
        {
            if (!collider.IsTrigger) continue;
            if ((collider.Get<IBlocker>() ?? collider.Body?.Get<IBlocker>()) is not { } blocker || !blocker.IsValidBlocker()) continue;

            if (!blockers.Contains(blocker)) blockers.Add(blocker);
            colliders.Add(collider);
        }

        return ([.. blockers], [.. colliders]);
    }

    private static bool IsInFront(IBlocker a, IBlocker b)
    {
        var (groupA, groupB) = (a.GetSortingGroup(), b.GetSortingGroup());
        if (groupA.IsInFront(groupB)) return true;
        if (groupB.IsInFront(groupA)) return false;

        // Of two that tie, the later one in the tree is drawn in front.
        return groupA.Transform.ComesAfter(groupB.Transform);
    }

    private static bool IsCovered(List<IBlocker> blockers, int index)
    {
        var blocker = blockers[index];
        if (blocker.GetCollider().OrNull() is not { } area) return false;

        var covering = new List<IBlocker>();
        var areas = new List<Collider2D>();
        for (var i = index - 1; i >= 0; i--)
        {
            if (!blockers[i].CanBlock(blocker) || blockers[i].GetCollider().OrNull() is not { } cover) continue;

            covering.Add(blockers[i]);
            areas.Add(cover);
        }

        return blocker.CanBeBlockedBy([.. covering]) && Physics2DExtensions.IsColliderAInsideColliders(area, [.. areas]);
    }
}
