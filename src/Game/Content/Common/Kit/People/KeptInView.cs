namespace Content.Common;

/// <summary>Moves buttons that are about to open away from the edges of the view, as little as will do.</summary>
[SavedLast]
public class KeptInView : Component
{
    /// <summary>Its place in its parent while there is room.</summary>
    public Vector2 Home;

    /// <summary>What must be seen, counted from that place.</summary>
    public Rect Area;

    public void FindRoom()
    {
        Transform.LocalPosition = Home;
        if (Camera.Main?.WorldRect is not { } view) return;

        var place = Transform.Position;
        place.x = MathF.Max(MathF.Min(place.x, view.Max.x - Area.Max.x), view.x - Area.x);
        place.y = MathF.Max(MathF.Min(place.y, view.Max.y - Area.Max.y), view.y - Area.y);
        Transform.Position = place;
    }
}
