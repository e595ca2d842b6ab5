using Framework.Core;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>
/// A finger gets what it points at: where the picture of the front-most thing is empty, and something behind shows through,
/// that one is touched. So small things can be taken out from behind big ones.
/// </summary>
[NotSaved]
public class TouchBySight : Behaviour
{
    /// <summary>A finger covers more than a point.</summary>
    private const float FingerRadius = 0.07f;

    private const byte Faint = 40;

    private static readonly Vector2[] s_finger = [Vector2.Zero, new(FingerRadius, 0), new(-FingerRadius, 0), new(0, FingerRadius), new(0, -FingerRadius)];

    private InputManager? _input;

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _input) == true) _input!.shouldIgnoreIInput += LetsThrough;
    }

    protected override void WhenDestroyed()
    {
        if (_input != null) _input!.shouldIgnoreIInput -= LetsThrough;
    }

    private static bool IsSeenAt(IInput input, Vector2 position)
    {
        foreach (var picture in ((Component)input).GetAllBelow<SpriteRenderer>())
        {
            if (picture.Enabled && picture.Sprite.OrNull() is { } sprite && Array.Exists(s_finger, point => HasColorAt(picture, sprite, position + point))) return true;
        }

        return false;
    }

    private static bool HasColorAt(SpriteRenderer picture, Sprite sprite, Vector2 position)
    {
        Vector2 place = picture.Transform.WorldToLocal(position);
        if (picture.FlipX) place.x = -place.x;
        if (picture.FlipY) place.y = -place.y;

        var pixel = place * sprite.PixelsPerUnit + sprite.Pivot;
        var rect = sprite.Rect;
        if (pixel.x < 0 || pixel.y < 0 || pixel.x >= rect.width || pixel.y >= rect.height) return false;

        return sprite.Texture.GetPixel((int)(rect.x + pixel.x), (int)(rect.y + pixel.y)).a > Faint;
    }

    private bool LetsThrough(IInput input, Vector2 position)
    {
        if (!Enabled || input is not Draggable || IsSeenAt(input, position)) return false;

        var (blockers, _) = IBlockerExtensions.PointCastForBlockers(position, _input!.raycastLayerMask);
        return Array.Exists(blockers, other => !ReferenceEquals(other, input) && other is IInput behind and Component && IsSeenAt(behind, position));
    }
}
