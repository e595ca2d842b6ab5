using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Sets up the <see cref="Clickable"/> of something large, such as a cupboard's door: it is touched on all that shows of it just
/// now, and a finger that wanders over it slides the view. What a tap does is wired.
/// </summary>
[SavedLast, Needs(typeof(SortingGroup)), Needs(typeof(BoxCollider2D)), Needs(typeof(Clickable))]
public class Touchable : Behaviour
{
    public FrameworkEvent Tapped = new();

    public void Tap()
    {
        Tapped.Invoke();
        FitArea();
    }

    /// <summary>To be called when its pictures are others by themselves.</summary>
    public void FitArea()
    {
        if (GameObjectCapture.CalculateSpritesView(GameObject, onlySolid: true) is not { width: > 0 } seen || Get<BoxCollider2D>() is not { } area) return;

        var scale = Transform.WorldScale;
        area.Offset = Transform.WorldToLocal(seen.Center);
        area.Size = new Vector2(seen.width / scale.x, seen.height / scale.y);
    }

    protected override void WhenDesigned()
    {
        var clickable = Get<Clickable>()!;
        var area = Get<BoxCollider2D>()!;
        area.IsTrigger = true;
        (clickable.clickableCollider, clickable.sortingGroup) = (area, Get<SortingGroup>());
    }

    protected override void WhenCreated()
    {
        var clickable = Get<Clickable>()!;
        clickable.shouldIgnoreBackground = false;
        clickable.canBeBlocked += static _ => false;
        clickable.onPointerTap += _ => Tap();
    }

    protected override void WhenStarted() => FitArea();
}
