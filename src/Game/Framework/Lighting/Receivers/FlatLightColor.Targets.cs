/*
 * Changes which pictures a receiver lights while it is already in use. Adding and removing both
 * build a new array and hand it to SetTargets, which swaps it in and notes the unlit colours anew,
 * so originals matches renderers place by place. The new array is itself the signal: HasNewTargets
 * compares references with the array last shown, so the next KeepUp lights the targets again.
 * Editing renderers in place would go unnoticed.
 */
namespace Framework.Core.FlatLight;

/// <summary>Pictures that come and go later, as the layers of clothes do. New ones are lit before they are first drawn.</summary>
public abstract partial class FlatLightColor<T>
{
    /// <summary>Returns their places in the list; null when they are refused.</summary>
    public int[]? AddTargets(T?[]? targetRenderers, Color[]? originalColors, bool suppressErrors = false)
    {
        if (targetRenderers is not { Length: > 0 } || originalColors is not { Length: > 0 })
        {
            Complain($"The renderers or colors array was null or empty when tried to add Targets on {Name}", suppressErrors);
            return null;
        }

        if (targetRenderers.Length != originalColors.Length)
        {
            Complain($"The renderers and colors arrays had different lengths when tried to add Targets on {Name}", suppressErrors);
            return null;
        }

        // Its own pictures come first, also when it has not been shown yet.
        if (!inited) Init(manager);
        // Taken before the list grows: with 3 targets and 2 new ones, the places returned are 3
        // and 4.
        var first = renderers.Length;
        // The colour goes onto the picture first, because GetColors in SetTargets reads the unlit
        // colours back from there. A null entry is skipped here but still takes a place.
        for (var i = 0; i < targetRenderers.Length; i++) SetRendererColor(targetRenderers[i], originalColors[i]);
        SetTargets([.. renderers, .. targetRenderers]);
        return [.. Enumerable.Range(first, targetRenderers.Length)];
    }

    /// <summary>Returns its place in the list, or -1.</summary>
    public int AddTarget(T? targetRenderer, Color originalColor) => AddTargets([targetRenderer], [originalColor])?[0] ?? -1;

    public void RemoveTargets(int[]? indexes, bool suppressErrors = false)
    {
        if (!HasAny(indexes, suppressErrors)) return;

        foreach (var index in indexes!.Where(index => index < 0 || index >= renderers.Length))
        {
            Complain($"Trying to remove a target with a non-existant index of {index} on {Name}", suppressErrors);
        }

        // Wrong indexes were only reported; the valid ones still go. Later targets move up: once
        // index 1 is gone, the target at 3 is at 2, so places kept from AddTargets no longer fit.
        SetTargets([.. renderers.Where((_, index) => !indexes.Contains(index))]);
    }

    public void RemoveTargets(T?[]? targetRenderers, bool suppressErrors = false)
    {
        if (!HasAny(targetRenderers, suppressErrors)) return;

        foreach (var target in targetRenderers!)
        {
            if (target == null) Complain($"Trying to remove a target that is null on {Name}", suppressErrors);
            else if (!renderers.Contains(target)) Complain($"Trying to remove a target that is not in the list of targets on {Name}", suppressErrors);
        }

        // Entries that are gone are kept here; CleanTargets drops them.
        SetTargets([.. renderers.Where(target => target == null || !targetRenderers.Contains(target))]);
    }

    /// <summary>Gives up these pictures and those that are shown below them.</summary>
    public void CleanRenderersAndChildren(SpriteRenderer?[]? sprites) =>
        RemoveTargets([.. (sprites ?? []).SelectMany(static sprite => sprite.OrNull()?.GetAllBelow<T>() ?? [])], suppressErrors: true);

    public override void CleanTargets()
    {
        // The array is replaced only when something is gone, since a new one makes HasNewTargets
        // ask for light again.
        if (Array.Exists(renderers, static target => target == null)) renderers = Array.FindAll(renderers, static target => target != null);
        GetColors();
    }

    private void SetTargets(T?[] targets)
    {
        renderers = targets;
        GetColors();
    }

    private bool HasAny(Array? toRemove, bool suppressErrors)
    {
        if (toRemove is { Length: > 0 }) return true;

        Complain($"The indexes array was null or empty when tried to remove Targets on {Name}", suppressErrors);
        return false;
    }

    private void Complain(string text, bool suppressErrors)
    {
        if (!suppressErrors) Log.Error(text, GameObject);
    }
}
