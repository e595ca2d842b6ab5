namespace Framework.Core;

/// <summary>Something that is found under a touch, can hide what lies behind it and can be hidden itself.</summary>
public interface IBlocker
{
    SortingGroup GetSortingGroup();

    /// <summary>Its area; one without is never hidden and hides nothing.</summary>
    Collider2D? GetCollider();

    bool CanBlock(IBlocker toBlock);

    /// <summary>Whether it lets itself be hidden by these, each of which covers all of it.</summary>
    bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers);

    /// <summary>Whether it is to be found at all just now.</summary>
    bool IsValidBlocker();
}
