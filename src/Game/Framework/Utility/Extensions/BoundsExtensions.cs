namespace Framework.Utility;

/// <summary>How large a thing is, by its colliders or by its pictures, and what the camera sees.</summary>
public static partial class ComponentExtensions
{
    private const float RoomHeight = 7.68f;
    private const int FrontOrder = 31000;

    /// <summary>The box around the accepted colliders on and below the object, measured at its natural size.</summary>
    public static Bounds GetPhysicsBounds(this Component component, Func<Collider2D, bool>? isOk = null)
    {
        using (component.Transform.AtNaturalSize()) return component.GameObject.GetPhysicsBounds(isOk);
    }

    /// <summary>
    /// The area of the pictures on and below the object, measured at its natural size. x and y of the result are the
    /// middle of the area; it is empty when there is nothing to measure.
    /// </summary>
    public static Rect CalculateBoundsFromRenderers(this Component component, SpriteRenderer? customSpriteRenderer = null) =>
        PictureArea.Measure(component.Transform, customSpriteRenderer, alsoDisabled: true);

    /// <summary>The area of the given pictures, while the object has its natural size.</summary>
    public static Rect CalculateBoundsFromRenderers(this Component component, SpriteRenderer[] renderers) =>
        PictureArea.Measure(component.Transform, renderers, only: null, alsoDisabled: true);

    public static Rect CalculateMainCameraBounds() => Camera.Main!.WorldRect;

    /// <summary>The lower a thing stands, the further in front it is drawn. Above the room's height it turns negative.</summary>
    public static int GetOrderByY(float y) => y < 0 ? FrontOrder : (int)(((y + 0.001f) / -RoomHeight + 1f) * FrontOrder);

    /// <summary>Gives the object the scale 1 until the result is disposed, also after an error.</summary>
    internal static NaturalSize AtNaturalSize(this Transform transform) => new(transform);

    internal readonly ref struct NaturalSize
    {
        private readonly Transform _transform;
        private readonly Vector3 _scale;

        public NaturalSize(Transform transform)
        {
            _transform = transform;
            _scale = transform.LocalScale;
            transform.LocalScale = Vector3.One;
        }

        public void Dispose() => _transform.LocalScale = _scale;
    }
}

public static partial class GameObjectExtensions
{
    /// <summary>The box around the accepted colliders on and below the object, as large as they are now.</summary>
    public static Bounds GetPhysicsBounds(this GameObject gameObject, Func<Collider2D, bool>? isOk = null)
    {
        Bounds? bounds = null;
        foreach (var collider in gameObject.GetAllBelow<Collider2D>(includeInactive: true))
        {
            if (isOk is not null && !isOk(collider)) continue;

            var box = collider.WorldBounds;
            if (bounds is { } known) box.Encapsulate(known);
            bounds = box;
        }

        return bounds ?? new Bounds(gameObject.Transform.Position, new Vector3(0.01f, 0.01f, 0.01f));
    }

    /// <inheritdoc cref="ComponentExtensions.CalculateBoundsFromRenderers(Component, SpriteRenderer?)"/>
    public static Rect CalculateBoundsFromRenderers(this GameObject gameObject, SpriteRenderer? customSpriteRenderer = null) =>
        PictureArea.Measure(gameObject.Transform, customSpriteRenderer, alsoDisabled: false);
}
