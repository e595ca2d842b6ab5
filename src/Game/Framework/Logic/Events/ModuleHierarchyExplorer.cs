using Framework.Utility;

namespace Framework.Extensions;

/// <summary>One step from a thing to a related one in the tree.</summary>
[Serializable]
public class ModuleHierarchyExplorer : Module
{
    public Find find;

    /// <summary>How many levels up.</summary>
    public int nth;

    public int byIndex;
    public string? byName;

    /// <summary>The whole name must be right; else a part of it will do, in small or capital letters.</summary>
    public bool strictCompare;

    /// <summary>Looks for names at any depth.</summary>
    public bool recursive;

    public enum Find
    {
        Parent = 0,
        NthParent = 1,
        ParentByName = 2,
        ChildByName = 3,
        ChildByIndex = 4,
        SiblingByName = 5,
        SiblingByIndex = 6,
    }

    /// <summary>Takes all steps, up to the first that leads nowhere.</summary>
    public static Transform? GetTransform(ModuleHierarchyExplorer[]? modules, Transform? transform)
    {
        foreach (var step in modules ?? []) transform = step.GetTransform(transform);
        return transform.OrNull();
    }

    public Transform? GetTransform(Transform? transform)
    {
        if (transform == null) return null;

        return find switch
        {
            Find.Parent => transform.Parent,
            Find.NthParent => transform.GetNthParent(nth),
            Find.ParentByName => FindAbove(transform!),
            Find.ChildByName => FindBelow(transform),
            Find.ChildByIndex => ChildAt(transform),
            Find.SiblingByName => FindBelow(transform.Parent),
            Find.SiblingByIndex => ChildAt(transform.Parent),
            _ => null,
        };
    }

    private Transform? FindAbove(Transform from)
    {
        var above = from.Parent;
        while (above is not null && !Fits(above)) above = above.Parent;
        return above;
    }

    private Transform? FindBelow(Transform? parent)
    {
        if (parent is null) return null;
        if (recursive) return parent.GameObject.GetBelow<Transform>(candidate => candidate != parent && Fits(candidate));
        if (strictCompare) return parent.Find(byName ?? "");

        for (var i = 0; i < parent.ChildCount; i++)
        {
            if (Fits(parent.GetChild(i))) return parent.GetChild(i);
        }

        return null;
    }

    private Transform? ChildAt(Transform? parent) =>
        parent is not null && byIndex >= 0 && byIndex < parent.ChildCount ? parent.GetChild(byIndex) : null;

    private bool Fits(Transform candidate) => strictCompare
        ? candidate.Name == byName
        : candidate.Name.ToLowerInvariant().Contains((byName ?? "").ToLowerInvariant(), StringComparison.Ordinal);
}
