namespace Framework.Core;

/// <summary>Something that is found under a touch, can hide what lies behind it and can be hidden itself.</summary>
public interface IBlocker
{
    SortingGroup GetSortingGroup();

    /// <summary>Its area; one without is never hidden and hides nothing.</summary>
    Collider2D? GetCollider();

    bool CanBlock(IBlocker toBlock);

    bool CanBeBlockedBy(IBlocker[] blockers);

    /// <summary>Whether it is to be found at all just now.</summary>
    bool IsValidBlocker();
}
