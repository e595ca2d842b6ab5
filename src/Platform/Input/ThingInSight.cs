namespace Platform;

/// <summary>Finds things by name, as somebody who looks at the stage would point at them.</summary>
public static class ThingInSight
{
    /// <summary>
    /// The thing at a path such as "teddy" or "fridge/Door", whose first name may be anywhere. Of several the one nearest
    /// to the middle of the view.
    /// </summary>
    public static Transform? Find(string path)
    {
        var names = path.Split('/', 2);
        Vector2 middle = Camera.Main?.Transform.Position ?? default;
        return Stage.Current.Scenes.GetAll<Transform>()
            .Where(thing => thing.Name == names[0])
            .Select(thing => names.Length == 1 ? thing : thing.Find(names[1]))
            .OfType<Transform>()
            .MinBy(thing => ((Vector2)thing.Position - middle).Length);
    }

    /// <summary>The middle of what shows of it, in pixels of the screen; null when it is out of sight.</summary>
    public static Vector2? PlaceToTouch(Transform thing)
    {
        if (Camera.Main is not { } camera) return null;

        // What hears a touch is an area of its own, mostly larger than the picture.
        var area = thing.GameObject.GetBelow<Collider2D>(static collider => collider is { IsTrigger: true, Enabled: true })?.WorldBounds
            ?? thing.GetBelow<Renderer>()?.WorldBounds
            ?? new Bounds(thing.Position, default);
        var view = camera.WorldRect;
        var low = Vector2.Max(area.Min, view.Min);
        var high = Vector2.Min(area.Max, view.Max);
        return low.x <= high.x && low.y <= high.y ? camera.WorldToScreen((low + high) / 2) : null;
    }
}
