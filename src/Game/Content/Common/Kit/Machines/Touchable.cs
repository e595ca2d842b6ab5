using Framework.Core;

namespace Content.Common;

/// <summary>Something in the room that stays where it is and answers a touch anywhere on its pictures.</summary>
[SavedLast, Needs(typeof(SortingGroup)), Needs(typeof(BoxCollider2D)), Needs(typeof(Clickable))]
public abstract class Touchable : Behaviour
{
    /// <summary>So far a finger may slip on the screen, in world units, and still tap, however long that takes.</summary>
    private const float TapSlip = 0.2f;

    private Vector2 _touched;

    public abstract void Tap();

    protected override void WhenCreated()
    {
        var clickable = Get<Clickable>()!;
        var area = Get<BoxCollider2D>()!;
        area.IsTrigger = true;
        (clickable.clickableCollider, clickable.sortingGroup) = (area, Get<SortingGroup>());

        // A finger that wanders over furniture slides the view.
        clickable.shouldIgnoreBackground = false;
        clickable.canBeBlocked += static _ => false;
        clickable.onPointerDown += data => _touched = OnScreen(data.worldPosition);
        clickable.onPointerUp += Release;
    }

    /// <summary>Makes all that is seen of it now the part to touch.</summary>
    protected void FitArea()
    {
        Bounds? seen = null;
        foreach (var picture in GetAllBelow<SpriteRenderer>())
        {
            if (!picture.Enabled || picture.Sprite == null) continue;

            var box = picture.WorldBounds;
            if (seen is { } known) box.Encapsulate(known);
            seen = box;
        }

        if (seen is not { } bounds || Get<BoxCollider2D>() is not { } area) return;

        var scale = Transform.WorldScale;
        area.Offset = Transform.WorldToLocal(bounds.center);
        area.Size = new Vector2(bounds.Size.x / scale.x, bounds.Size.y / scale.y);
    }

    private static Vector2 OnScreen(Vector2 point) => point - (Vector2)(Camera.Main.OrNull()?.Transform.Position ?? Vector3.Zero);

    private void Release(UpInputData data)
    {
        if ((OnScreen(data.worldPosition) - _touched).Length < TapSlip) Tap();
    }
}
