namespace Framework.Custom;

/// <summary>Whether something that moves by itself is still on its ground.</summary>
internal static class Roaming
{
    /// <summary>Without an area or without colliders nobody is inside.</summary>
    /// <param name="area">The ground.</param>
    /// <param name="mover">Who is asked about.</param>
    /// <param name="colliders">One of them must touch the area.</param>
    /// <param name="picture">If there is one it counts instead: all four of its sides must lie within, unscaled and unturned.</param>
    public static bool Holds(this Collider2D? area, Transform mover, Collider2D?[] colliders, SpriteRenderer? picture)
    {
        if (area.OrNull() is not { } ground || colliders.Length == 0) return false;
        if (picture.OrNull()?.Sprite.OrNull() is { } sprite)
        {
            Vector2 place = mover.Position;
            var (across, up) = (new Vector2(sprite.Size.x / 2, 0), new Vector2(0, sprite.Size.y / 2));
            return ground.Contains(place - across) && ground.Contains(place + across) && ground.Contains(place + up) && ground.Contains(place - up);
        }

        foreach (var collider in colliders)
        {
            if (collider.OrNull()?.Touches(ground) == true) return true;
        }

        return false;
    }
}
