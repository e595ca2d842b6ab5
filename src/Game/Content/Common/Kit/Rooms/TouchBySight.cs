using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// A finger gets what it points at: the thing whose picture is in front there, whatever the areas are that hear touches. A wig
/// is not taken by its hair behind a shirt, and what lies below a table shows between its legs and can be picked up.
/// </summary>
[NotSaved]
public class TouchBySight : Behaviour
{
    /// <summary>A finger covers more than a point.</summary>
    private const float FingerRadius = 0.07f;

    /// <summary>So near to a button, a finger means the button and not the wall behind it.</summary>
    private const float NearMiss = 0.3f;

    /// <summary>So far below the edge of a bowl a finger means what looks out of it.</summary>
    private const float EdgeOfBowl = 0.2f;

    /// <summary>So far pictures reach out of the areas that hear touches: plaits, wings, branches.</summary>
    private const float Overhang = 1.5f;

    private const float Faint = 0.16f;

    /// <summary>Through glass and light things are seen.</summary>
    private const float Opaque = 0.8f;

    private static readonly Vector2[] s_finger = Ring(FingerRadius, 4);
    private static readonly Vector2[] s_nearMiss = [.. Ring(NearMiss / 2, 8), .. Ring(NearMiss, 12)];

    private InputManager? _input;

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _input) == true) _input!.look += FindMeant;
    }

    protected override void WhenDestroyed()
    {
        if (_input != null) _input.look -= FindMeant;
    }

    private static Vector2[] Ring(float radius, int points) =>
        [Vector2.Zero, .. Enumerable.Range(0, points).Select(i => new Vector2(MathF.Cos(i * MathF.Tau / points), MathF.Sin(i * MathF.Tau / points)) * radius)];

    /// <param name="found">The front-most thing by the areas that hear touches.</param>
    /// <param name="position">Where the finger comes down.</param>
    private IInput? FindMeant(IInput? found, Vector2 position)
    {
        if (!Enabled) return found;

        using var things = PooledList<IInput>.Rent();
        IBlockerExtensions.ListAround(position, Overhang, _input!.raycastLayerMask, things.Items);
        if (things.Items.Count == 0) return found;

        using var pictures = PooledList<SpriteRenderer>.Rent();
        ListPicturesAround(position, pictures.Items);
        if (FindSeen(found, position, things.Items, pictures.Items, out var shown) is not { } seen || ReferenceEquals(seen, found)) return found;

        return FindInside(seen, found, position, things.Items, pictures.Items) ?? (IsMeant(found, seen, pictures.Items, shown, position) ? found : seen);
    }

    /// <param name="found">Of several that show there together, this one is meant.</param>
    /// <param name="position">The very point that is looked at.</param>
    /// <param name="things">All around.</param>
    /// <param name="pictures">All around, the first in front.</param>
    /// <param name="shown">The picture that shows there.</param>
    private IInput? FindSeen(IInput? found, Vector2 position, List<IInput> things, List<SpriteRenderer> pictures, out int shown)
    {
        for (shown = 0; shown < pictures.Count; shown++)
        {
            var opacity = pictures[shown].OpacityAt(position);
            if (opacity <= Faint) continue;
            if (found is not null && IsLookOf(found, pictures[shown])) return found;
            if (FindOwner(pictures[shown], things, position, isSolid: opacity > Opaque) is { } seen) return seen;
            if (opacity > Opaque) break;
        }

        return null;
    }

    /// <summary>What looks out of a bowl is also taken by a finger that comes down a little below its edge.</summary>
    private IInput? FindInside(IInput bowl, IInput? found, Vector2 position, List<IInput> things, List<SpriteRenderer> pictures)
    {
        if (found is not DraggableBase || !IsIn(found, bowl) || ((Component)bowl).Get<CharacterBase>() is not null) return null;

        for (var up = EdgeOfBowl / 2; up <= EdgeOfBowl; up += EdgeOfBowl / 2)
        {
            if (FindSeen(null, position + new Vector2(0, up), things, pictures, out _) is DraggableBase inside && IsIn(inside, bowl)) return inside;
        }

        return null;
    }

    private static bool IsIn(IInput thing, IInput other) => !ReferenceEquals(thing, other) && ((Component)thing).Transform.IsChildOf(((Component)other).Transform);

    /// <summary>All that may show within reach of a near miss, the first in front.</summary>
    private static void ListPicturesAround(Vector2 position, List<SpriteRenderer> pictures)
    {
        foreach (var scene in Stage.Current.Scenes.All) scene.GetAll(pictures);
        pictures.RemoveAll(picture => !picture.Enabled || !IsWithin(picture.WorldBounds, position, NearMiss));
        pictures.SortStable(static (a, b) => ReferenceEquals(a, b) ? 0 : a.IsDrawnOver(b) ? -1 : 1);
    }

    private static bool IsWithin(Bounds area, Vector2 position, float distance) =>
        MathF.Abs(position.x - area.center.x) < area.extents.x + distance && MathF.Abs(position.y - area.center.y) < area.extents.y + distance;

    private IInput? FindOwner(SpriteRenderer picture, List<IInput> things, Vector2 position, bool isSolid)
    {
        foreach (var thing in things)
        {
            var hears = ((IBlocker)thing).GetCollider() is { } area && area.Contains(position);
            var isOwner = hears ? IsLookOf(thing, picture) : isSolid && !IsDrawnOn(thing) && IsPictureOf(thing, picture);
            if (isOwner && !_input!.shouldIgnoreIInput.AnyTrue(thing, position)) return thing;
        }

        return null;
    }

    /// <summary>Chalk does not write on a board's frame, and nothing wipes the bricks above the paint.</summary>
    private static bool IsDrawnOn(IInput thing) => thing is Blackboard || ((Component)thing).Get<GraffitiWall>() is not null;

    /// <summary>Fingers are broad: whether what was found by its area is meant although something else shows there.</summary>
    /// <param name="found">By its area.</param>
    /// <param name="seen">What shows there.</param>
    /// <param name="pictures">All around, the first in front.</param>
    /// <param name="shown">Which of them shows there.</param>
    /// <param name="position">Where the finger is.</param>
    private static bool IsMeant(IInput? found, IInput seen, List<SpriteRenderer> pictures, int shown, Vector2 position)
    {
        if (found is null) return false;

        // The wood of furniture leaves everything to what lies on it and in it.
        if (!IsPictureOf(seen, pictures[shown])) return true;

        // What can be carried is picked up right where it is seen, unless the finger is beside a button on it.
        var isFixed = found is not DraggableBase;
        var areFixed = isFixed && seen is not DraggableBase;
        var finger = areFixed || (isFixed && IsIn(found, seen)) ? s_nearMiss : s_finger;
        for (var i = 0; i < pictures.Count; i++)
        {
            // What is seen through glass may be meant as well.
            if (IsUnder(finger, pictures[i], position) && IsLookOf(found, pictures[i])) return i < shown || pictures[shown].OpacityAt(position) <= Opaque;
        }

        return areFixed;
    }

    private static bool IsUnder(Vector2[] finger, SpriteRenderer picture, Vector2 position)
    {
        foreach (var point in finger)
        {
            if (picture.OpacityAt(position + point) > Faint) return true;
        }

        return false;
    }

    private static bool IsLookOf(IInput thing, SpriteRenderer picture) => IsPictureOf(thing, picture) || StandsFor(thing, picture);

    /// <summary>Whether it is one of the thing's own pictures. What lies in a thing or is worn on it has its own.</summary>
    private static bool IsPictureOf(IInput thing, SpriteRenderer picture) =>
        ((Component)thing).Get<Outfit>() is { character: not null } garment
            ? Array.Exists(garment.allLayerClones, layers => layers?.Contains(picture) == true)
            : IsPartOf(picture, ((Component)thing).Transform);

    /// <summary>An area without a picture is a part of what is around it: of its door, of the table that it is the wood of.</summary>
    private static bool StandsFor(IInput thing, SpriteRenderer picture)
    {
        if (thing is not Clickable area) return false;
        if (area.GetSortingGroup().OrNull() is { } group && IsPartOf(picture, group.Transform)) return true;

        return area.Transform.Parent is { } whole && IsPartOf(picture, whole) && area.GetBelow<SpriteRenderer>() is null;
    }

    private static bool IsPartOf(SpriteRenderer picture, Transform whole)
    {
        for (var at = picture.Transform; at is not null; at = at.Parent)
        {
            if (ReferenceEquals(at, whole)) return true;

            // The star that calls from the edge of the view hangs on a key far away.
            // What is switched off, as spaghetti on a plate, is carried along with what it lies in.
            if (at.Get<DraggableBase>() is { Enabled: true } || at.Get<SortingGroup>() is { StandsAlone: true }) return false;
        }

        return false;
    }
}
