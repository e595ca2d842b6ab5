using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Something that a canvas shows in the rectangle of its object.</summary>
[Needs(typeof(RectTransform))]
public abstract class Graphic : Renderer, IHasColor
{
    public Color Color { get; set; } = Color.White;

    [Derived]
    public float Alpha
    {
        get => Color.a;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Whether a finger on it belongs to it; otherwise it goes through to what lies behind.</summary>
    public bool TakesHits { get; set; } = true;

    public override Bounds WorldBounds
    {
        get
        {
            var area = Area;
            ref readonly var world = ref Transform.World;
            var bounds = new Bounds(world.At(area.x, area.y), Vector3.Zero);
            bounds.Encapsulate(world.At(area.x, area.Max.y));
            bounds.Encapsulate(world.At(area.Max.x, area.Max.y));
            bounds.Encapsulate(world.At(area.Max.x, area.y));
            return bounds;
        }
    }

    /// <summary>The rectangle of its object, in the object's own space.</summary>
    internal Rect Rect => (Transform as RectTransform)?.Rect ?? default;

    /// <summary>Encloses all it shows, in the object's own space.</summary>
    private protected virtual Rect Area => Rect;

    /// <summary>What is squeezed to nothing cannot be touched.</summary>
    internal bool IsTouchable => TakesHits && !IsFlat(Transform.World);

    /// <summary>Whether a point of the screen lies on it.</summary>
    /// <param name="screenPoint">In pixels.</param>
    /// <param name="margin">How far beside it still counts, in canvas units.</param>
    internal bool IsUnder(Vector2 screenPoint, float margin = 0)
    {
        var around = Surroundings.Of(this);
        if (around.IsHidden || around.Canvas?.Viewer is not { } camera) return false;

        Vector2 point = camera.ScreenToWorld(screenPoint);
        if (around.Clip is { } clip && !clip.Contains(point)) return false;

        ref readonly var world = ref Transform.World;
        if (IsFlat(world)) return false;

        Vector2 local = Transform.WorldToLocal(new Vector3(point.x, point.y, world.M43));
        var rect = Rect;
        return new Rect(rect.x - margin, rect.y - margin, rect.width + 2 * margin, rect.height + 2 * margin).Contains(local);
    }

    protected internal sealed override void Draw(DrawBuffer buffer)
    {
        if (Color.a <= 0) return;

        var around = Surroundings.Of(this);
        if (around.IsHidden || around.Canvas?.IsShownBy(buffer.Camera) == false) return;

        buffer.Clip = around.Clip;
        Paint(buffer, around.PlaceOf(Transform), Color.WithAlpha(Color.a * around.Opacity) * ShownLight);
        buffer.Clip = null;
    }

    private static bool IsFlat(in Matrix4x4 world) => world.M11 * world.M22 - world.M12 * world.M21 == 0;

    /// <param name="buffer">Takes what it shows.</param>
    /// <param name="place">From the object's own space to the world, as it looks at this moment.</param>
    /// <param name="color">Its colour, paler when it cannot be used.</param>
    private protected abstract void Paint(DrawBuffer buffer, in Matrix4x4 place, Color color);
}
