using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Sets up the <see cref="Clickable"/> of something large, such as a cupboard's door: it is touched on all that shows of it just
/// now, a slow tap counts too, and a finger that wanders over it slides the view. What a tap does is wired.
/// </summary>
[SavedLast, Needs(typeof(SortingGroup)), Needs(typeof(BoxCollider2D)), Needs(typeof(Clickable))]
public class Touchable : Behaviour
{
    /// <summary>So far a finger may slip on the screen, in world units, and still tap, however long that takes.</summary>
    private const float TapSlip = 0.2f;

    public FrameworkEvent Tapped = new();

    private Vector2 _touched;

    public void Tap()
    {
        Tapped.Invoke();
        FitArea();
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
        clickable.onPointerDown += data => _touched = OnScreen(data.worldPosition);
        clickable.onPointerUp += Release;
    }

    protected override void WhenStarted() => FitArea();

    private void FitArea()
    {
        if (GameObjectCapture.CalculateSpritesView(GameObject) is not { width: > 0 } seen || Get<BoxCollider2D>() is not { } area) return;

        var scale = Transform.WorldScale;
        area.Offset = Transform.WorldToLocal(seen.Center);
        area.Size = new Vector2(seen.width / scale.x, seen.height / scale.y);
    }

    private static Vector2 OnScreen(Vector2 point) => point - (Vector2)(Camera.Main.OrNull()?.Transform.Position ?? Vector3.Zero);

    private void Release(UpInputData data)
    {
        if ((OnScreen(data.worldPosition) - _touched).Length < TapSlip) Tap();
    }
}
