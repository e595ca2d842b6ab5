namespace Framework.Utility;

/// <summary>Measures the pictures of a thing.</summary>
internal static class PictureArea
{
    /// <summary>All on and below the owner. This makes no garbage, as it is asked in each frame in which something is held over a bag.</summary>
    public static Rect Measure(Transform owner, SpriteRenderer? only, bool alsoDisabled)
    {
        using var pictures = PooledList<SpriteRenderer>.Rent();
        owner.GetAllBelow(pictures.Items);
        return Measure(owner, pictures.Items, only, alsoDisabled);
    }

    public static Rect Measure(Transform owner, IReadOnlyList<SpriteRenderer> renderers, SpriteRenderer? only, bool alsoDisabled)
    {
        if (renderers.Count == 0) return default;

        using var natural = owner.AtNaturalSize();
        Bounds? area = null;
        if (only is not null)
        {
            Encapsulate(ref area, only);
        }
        else
        {
            // By number, since an enumerator of the interface would be an object.
            for (var i = 0; i < renderers.Count; i++)
            {
                if (IsCounted(renderers[i]) && (alsoDisabled || renderers[i].Enabled)) Encapsulate(ref area, renderers[i]);
            }
        }

        return area is { } box ? new Rect(box.center.x, box.center.y, box.Size.x, box.Size.y) : default;
    }

    private static bool IsCounted(SpriteRenderer renderer) =>
        renderer.GameObject.Layer is not (GameLayers.IgnoreBounds or GameLayers.LeftOutOfBounds) && renderer.Sprite != null;

    private static void Encapsulate(ref Bounds? area, SpriteRenderer renderer)
    {
        // The place of the picture counts as well, even where its pivot lies outside of it.
        var box = area ?? new Bounds(renderer.Transform.Position, Vector3.Zero);
        box.Encapsulate(renderer.Transform.Position);
        foreach (var vertex in renderer.Sprite!.Vertices)
        {
            var point = new Vector3(renderer.FlipX ? -vertex.x : vertex.x, renderer.FlipY ? -vertex.y : vertex.y);
            box.Encapsulate(renderer.Transform.LocalToWorld(point));
        }

        area = box;
    }
}
