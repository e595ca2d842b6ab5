using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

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

    private const float Faint = 0.16f;

    private static readonly Vector2[] s_finger = [Vector2.Zero, new(FingerRadius, 0), new(-FingerRadius, 0), new(0, FingerRadius), new(0, -FingerRadius)];

    private InputManager? _input;

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _input) == true) _input!.shouldIgnoreIInput += LetsThrough;
    }

    protected override void WhenDestroyed()
    {
        if (_input != null) _input.shouldIgnoreIInput -= LetsThrough;
    }

    private static bool IsSeenAt(IInput input, Vector2 position)
    {
        var thing = (Component)input;
        if (thing.Get<Outfit>() is not { } garment || garment.character.OrNull() is not { } wearer)
        {
            var hiddenBelow = WearersHeadAt(thing, position)?.SortingOrder ?? int.MinValue;
            return thing.GetAllBelow<SpriteRenderer>().Exists(picture => picture.SortingOrder >= hiddenBelow && IsUnderFinger(picture, position));
        }

        // Worn clothes are drawn on the body, in layers: the finger is on the outermost.
        return wearer.Outfits.Max(worn => OrderAt(worn, position)) is { } outermost && OrderAt(garment, position) == outermost;
    }

    /// <summary>A wig is also behind the face, where the finger means its wearer.</summary>
    private static SpriteRenderer? WearersHeadAt(Component thing, Vector2 position) =>
        thing.Transform.Parent?.GetAbove<CharacterBase>()?.Head.OrNull() is { } head && IsUnderFinger(head, position) ? head : null;

    private static int? OrderAt(Outfit garment, Vector2 position) => garment.GetClonedRenderers(needTorso: true, needArms: true, needLegs: true, needInactives: false)
        .Where(picture => IsUnderFinger(picture, position))
        .Max(static picture => (int?)picture.SortingOrder);

    private static bool IsUnderFinger(SpriteRenderer picture, Vector2 position) =>
        Array.Exists(s_finger, point => picture.OpacityAt(position + point) > Faint);

    private bool LetsThrough(IInput input, Vector2 position)
    {
        if (!Enabled || input is not Draggable || IsSeenAt(input, position)) return false;

        var (blockers, _) = IBlockerExtensions.PointCastForBlockers(position, _input!.raycastLayerMask);
        return Array.Exists(blockers, other => !ReferenceEquals(other, input) && other is IInput behind and Component && IsSeenAt(behind, position));
    }
}
