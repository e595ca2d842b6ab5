using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;
using Services.CrossPromo.UI;

namespace Content.Common;

/// <summary>
/// For a title picture: what comes to lie behind the banner slides out beside it. A finger there would only find the other game. And
/// what lay at the side of a wider window comes back into view. Each shape of window shows and covers another part of the room.
/// </summary>
[NotSaved]
public class BesideBanner : Behaviour
{
    /// <summary>Closer, one toy would hide the other.</summary>
    private const float Apart = 0.6f;

    /// <summary>Between a toy and the banner.</summary>
    private const float Gap = 0.1f;

    private RectTransform? _banner;
    private Rect _view;

    protected override void WhenStarted() => _banner = Stage.Current.Scenes.Get<CPBanner>()?.RectTransform;

    protected override void WhenFrame()
    {
        if (_banner == null || Camera.Main is not { } camera || ManagerRunner.FindManager<RoomManager>() is not { IsChangingRoom: false, CurrentRoom.SaveScene: { } scene }) return;

        // The banner follows a view that has changed with the next frame.
        var (before, view) = (_view, camera.WorldRect);
        _view = view;
        if (view != before) return;

        // While it is hidden it is squeezed to its middle, and soon back. Between it and the side of the view nothing shows, either.
        var size = _banner.Rect.Size * _banner.Parent!.WorldScale.x;
        var (side, top) = (_banner.Position.x - size.x / 2, _banner.Position.y + size.y / 2);
        using var toys = PooledList<Draggable>.Rent();
        scene.GetAll(toys.Items);
        foreach (var toy in toys.Items)
        {
            var isComingDown = toy.IsFalling && !toy.ignoreGravity;
            if (toy.IsInHand || isComingDown || toy.Get<SocketHandlerBase>() is { InSocket: true }) continue;

            var place = MiddleOf(toy);
            var last = place.y < top ? side : view.Max.x;
            if (place.x > last) SlideIn(toy, last, fromLeft: false, toys.Items);
            else if (place.x < view.x) SlideIn(toy, view.x, fromLeft: true, toys.Items);
        }
    }

    private static void SlideIn(Draggable toy, float side, bool fromLeft, List<Draggable> toys)
    {
        var (before, place, area) = (toy.Transform.Position, MiddleOf(toy), toy.draggableCollider!.WorldBounds);
        var way = fromLeft ? side + Gap - area.Min.x : side - Gap - area.Max.x;
        while (toys.Exists(other => other != toy && (MiddleOf(other) - place - new Vector2(way, 0)).Length < Apart)) way += fromLeft ? Apart : -Apart;
        toy.SetXPosition(before.x + way);
        toy.Get<GlimmerdelLumifay>()?.FlyHere();
        toy.GlideFrom(before);
    }

    private static Vector2 MiddleOf(Draggable toy) => toy.draggableCollider.OrNull()?.WorldBounds.center ?? toy.Transform.Position;
}
