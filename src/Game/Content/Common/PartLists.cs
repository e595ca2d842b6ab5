namespace Content.Common;

internal static class PartLists
{
    /// <summary>Shows all of them, or hides them. Gaps in the list are passed over.</summary>
    public static void SetActive(this IReadOnlyList<GameObject?> parts, bool active)
    {
        for (var i = 0; i < parts.Count; i++) parts[i].OrNull()?.SetActive(active);
    }

    /// <summary>The same, but nobody lively comes out of thin air or vanishes into it.</summary>
    public static void ComeOrGo(this GameObject part, bool comes)
    {
        if (part.Get<Lively>() is not { } friend) part.SetActive(comes);
        else if (comes) friend.Appear();
        else friend.Vanish();
    }
}
