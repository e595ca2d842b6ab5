using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Where the children are. Those in sight have the slots from 0 on; the others come and go through the slot on either side.</summary>
public sealed partial class Scrollable
{
    /// <summary>Shows a child if it is among those from <paramref name="min"/> up to, but without, <paramref name="max"/>.</summary>
    public bool ActivateRange(int index, int min, int max)
    {
        var isShown = index >= min && index < max;
        modules[index].SetActive(isShown);
        return isShown;
    }

    private int Wrap(int index) => modules.Count == 0 ? 0 : (index % modules.Count + modules.Count) % modules.Count;

    private void LayOut(bool wraps)
    {
        for (var i = 0; i < modules.Count; i++)
        {
            var first = wraps && i < current ? current - modules.Count : current;
            if (ActivateRange(i, first, first + items)) Place(modules[i], i - first);
        }
    }

    /// <summary>All move at one speed: what comes in sets off late, and what leaves is gone early.</summary>
    private void Slide(int delta)
    {
        var steps = Math.Abs(delta);
        var first = Math.Min(current, current + delta);
        for (var n = 0; n < modules.Count; n++)
        {
            var module = modules[Wrap(first + n)];
            module.SetActive(n < steps + items);
            if (n >= steps + items || module.item.OrNull() is not { } child) continue;

            var (far, near) = (Math.Min(n, items), Math.Max(-1, n - steps));
            var (from, to) = delta > 0 ? (far, near) : (near, far);
            var seconds = duration * (far - near) / steps;
            var leaves = to < 0 || to >= items;
            Place(module, from);
            module.tweener = (scrollType == ScrollType.Horizontal ? child.TweenLocalMoveX(to * spacing, seconds) : child.TweenLocalMoveY(to * spacing, seconds))
                .Ease(ease)
                .Delay(leaves ? 0 : duration - seconds);
            if (leaves) module.tweener.OnCompleted(module.Disable);
        }
    }

    private void Place(Module module, int slot)
    {
        if (scrollType == ScrollType.Horizontal) module.item.OrNull()?.SetLocalXPosition(slot * spacing);
        else module.item.OrNull()?.SetLocalYPosition(slot * spacing);
    }
}
