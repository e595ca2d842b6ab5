using Framework.Core.Managers;

namespace Framework.Extensions;

/// <summary>What all pads that steer a toy have in common: they hang before the camera, and the view trails behind their toy.</summary>
internal static class ToyPad
{
    public const float CameraDistance = 10;

    /// <summary>Touches beside a pad that has opened so many seconds ago do not count: children tap twice.</summary>
    private const float SecondsToOpen = 0.5f;

    /// <param name="pad">It leaves its toy.</param>
    /// <param name="place">From the middle of the view.</param>
    /// <param name="picture">Has its pivot in the middle.</param>
    public static void HangBeforeCamera(Transform pad, Vector2 place, SpriteRenderer? picture)
    {
        pad.SetParent(Camera.Main?.Transform, keepWorld: false);
        KeepInView(pad, place, picture);
    }

    /// <summary>For each frame, as the window may get another size. In a narrow view it hangs farther in, and above its toy.</summary>
    public static void KeepInView(Transform pad, Vector2 place, SpriteRenderer? picture)
    {
        if (Camera.Main?.WorldRect.width is { } width && picture.OrNull()?.WorldBounds.extents is { } half)
        {
            var farthest = MathF.Max(width / 2 - half.x, 0);
            if (MathF.Abs(place.x) > farthest) place = new Vector2(Math.Clamp(place.x, -farthest, farthest), MathF.Max(place.y, half.y));
        }

        pad.LocalPosition = new Vector3(place.x, place.y, CameraDistance);
    }

    public static void ReturnTo(Transform toy, Transform pad)
    {
        pad.SetParent(toy, keepWorld: false);
        pad.LocalPosition = Vector3.Zero;
    }

    /// <summary>Whether a touch misses the pad, whose picture has its pivot in the middle.</summary>
    public static bool IsBeside(Transform pad, SpriteRenderer? picture, Vector2 touch)
    {
        var (away, reach) = (touch - (Vector2)pad.Position, picture.OrNull()?.WorldBounds.extents ?? default);
        return MathF.Abs(away.x) > reach.x || MathF.Abs(away.y) > reach.y;
    }

    public static bool HasJustOpened(float openedAt) => Time.Now - openedAt < SecondsToOpen;

    /// <summary>For each frame in which the toy moves. The next one replaces this slide, so it has to get somewhere in this one.</summary>
    public static void Trail(Transform toy) => ManagerRunner.FindManager<RoomManager>()?.TweenCamera(toy.Position.x).PlayFrom(Time.Delta);
}
