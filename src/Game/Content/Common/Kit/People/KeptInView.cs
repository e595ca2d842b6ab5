using Framework.Core;
using Framework.Extensions;

namespace Content.Common;

/// <summary>
/// Moves buttons that are about to open away from the edges of the view, as little as will do. A narrow view has them smaller,
/// also when it gets narrow while they are open.
/// </summary>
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

        var (place, size) = (Transform.Position, 1f);
        if (Area.width > 0)
        {
            size = MathF.Min(view.width / Area.width, 1);
            Transform.LocalScale = new Vector3(size, size, 1);
        }

        var (left, right) = OpensToLeft(place.x, view) ? (-Area.Max.x, -Area.x) : (Area.x, Area.Max.x);
        place.x = MathF.Max(MathF.Min(place.x, view.Max.x - size * right), view.x - size * left);
        place.y = MathF.Max(MathF.Min(place.y, view.Max.y - size * Area.Max.y), view.y - size * Area.y);
        Transform.Position = place;
    }

    protected override void WhenEnabled() => Stage.Current.Screen.OnResized += FindRoomAgain;

    protected override void WhenDisabled() => Stage.Current.Screen.OnResized -= FindRoomAgain;

    /// <summary>A ring changes sides where it finds no room. In a narrow view there may be too little on both, and more on one.</summary>
    private bool OpensToLeft(float middle, in Rect view)
    {
        if (Get<ContextMenu>() is not { flipMode: ContextMenu.FlipMode.IfOutsideScreen } ring) return false;

        return ring is IOverlay { IsOpen: true } ? ring.modules[0].flippedX : middle + Area.Max.x > view.Max.x && middle > view.Center.x;
    }

    /// <summary>What is folded stays with its owner, who may be far out of view.</summary>
    private void FindRoomAgain()
    {
        if (GetBelow<Renderer>() is not null) FindRoom();
    }
}
