using Framework.Core;

namespace Framework.Custom;

/// <summary>A light box, beside the surface that sheets stand on. While its lamp is on they show in full colour.</summary>
[SavedLast]
public sealed class Zorvi3XRayShelf : Behaviour
{
    private const string SheetName = "Xray ";
    private const float Seconds = 0.01f;

    public Color fullColor = Color.White;
    public Color halfColor = Color.White;

    /// <summary>The lamp is on while the renderer beside this shows a picture.</summary>
    public Clickable? lightClickable;

    private readonly List<Transform> _sheets = [];
    private SpriteRenderer? lightSpriteRenderer;

    private Color Shine => lightSpriteRenderer.OrNull()?.Sprite != null ? fullColor : halfColor;

    protected override void WhenStarted()
    {
        lightSpriteRenderer = lightClickable.OrNull()?.Get<SpriteRenderer>();
        lightClickable.OrNull()?.onPointerTap += Clicked;
        WhenChildrenChanged();
    }

    protected override void WhenDestroyed() => lightClickable?.onPointerTap -= Clicked;

    protected override void WhenContactBegan(Contact contact)
    {
        if (contact.GameObject is { } thing) Take(thing.Transform);
    }

    /// <summary>What stands still makes no contacts; but it hangs on its surface until it leaves.</summary>
    protected override void WhenChildrenChanged()
    {
        if (!HasBegun || GameObject.Scene.IsUnloading) return;

        for (var i = _sheets.Count - 1; i >= 0; i--)
        {
            if (_sheets[i].OrNull()?.Parent == Transform) continue;

            if (_sheets[i] != null) Tint(_sheets[i], halfColor);
            _sheets.RemoveAt(i);
        }

        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).Get<Draggable>() is not { IsFalling: true }) Take(Transform.GetChild(i));
        }
    }

    private static void Tint(Transform sheet, Color colour)
    {
        if (sheet.GetAllBelow<SpriteRenderer>() is not [_, var film, ..]) return;

        film.KillTweens();
        film.TweenColor(colour, Seconds);
    }

    private void Take(Transform thing)
    {
        if (!thing.Name.Contains(SheetName) || _sheets.Contains(thing)) return;

        _sheets.Add(thing);
        Tint(thing, Shine);
    }

    private void Clicked(UpInputData touch)
    {
        foreach (var sheet in _sheets)
        {
            if (sheet != null) Tint(sheet, Shine);
        }
    }
}
