using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace WorldBuilder.Scenes;

/// <summary>
/// Doors are kept clear. Whoever aims at a place in a door's area would leave the room instead, and whoever arrives in
/// front of a door would take its taps.
/// </summary>
internal static class DoorRules
{
    /// <summary>A surface that reaches so far towards the player is one to stand about on: a floor or a carpet.</summary>
    private const float DepthOfFloors = 0.5f;

    private const float Opaque = 0.5f;

    private static readonly float[] s_samples = [0.1f, 0.3f, 0.5f, 0.7f, 0.9f];

    /// <summary>Half as wide as a grown-up.</summary>
    private const float RoomBesideMats = 0.8f;

    /// <summary>What is in the way in a room, whose scenes have been built but not brought to life.</summary>
    public static IEnumerable<Fault> Check(params Scene[] scenes)
    {
        var components = scenes.SelectMany(static scene => scene.GetAll<Component>(includeInactive: true)).ToList();
        foreach (var way in components.OfType<RoomNavigator>())
        {
            if (way.Get<Clickable>()?.sortingGroup.OrNull()?.Get<Furniture>() is { } frame && IsHidden(frame, components))
            {
                yield return new(way, $"\"{PathOf(way.Transform)}\" is wholly behind other furniture: who stands lower is drawn in front");
            }

            if (way.Get<Zone>()?.GetCollider()?.WorldBounds is not { } door) continue;

            // Whoever stands there has a place for each shoe, hat and toy, and all of these move along.
            foreach (var place in components.Where(component => PlaceOf(component) is { } area && Overlap(door, area)).DistinctBy(static component => component.Transform.Root))
            {
                yield return new(way, $"\"{PathOf(place.Transform)}\" reaches into the area of \"{PathOf(way.Transform)}\" (x {door.Min.x:0.##} to {door.Max.x:0.##}, y {door.Min.y:0.##} to {door.Max.y:0.##}): keep doors clear", place);
            }

            foreach (var mat in components.OfType<RoomSpawnPoint>().Where(mat => LiesBefore(door, mat.Transform.Position)))
            {
                yield return new(way, $"\"{PathOf(mat.Transform)}\" lies in front of \"{PathOf(way.Transform)}\": a mat lies beside a door, {door.extents.x + RoomBesideMats:0.##} or more from its middle", mat);
            }
        }
    }

    /// <summary>A door of which nothing shows, for all that stands before it.</summary>
    private static bool IsHidden(Furniture frame, List<Component> components)
    {
        var door = frame.GetAllBelow<SpriteRenderer>(includeInactive: true).FindAll(IsShown);
        var before = components.OfType<Furniture>().Where(other => other.Transform.Position.y < frame.Transform.Position.y)
            .SelectMany(static other => other.GetAllBelow<SpriteRenderer>(includeInactive: true)).Where(IsShown).ToList();
        var points = door.SelectMany(static picture => PointsOn(picture.WorldBounds).Where(point => picture.OpacityAt(point) > Opaque)).ToList();
        return points.Count > 0 && points.TrueForAll(point => before.Exists(picture => picture.OpacityAt(point) > Opaque));
    }

    private static IEnumerable<Vector2> PointsOn(Bounds area) =>
        from x in s_samples from y in s_samples select new Vector2(area.Min.x + area.Size.x * x, area.Min.y + area.Size.y * y);

    private static bool IsShown(SpriteRenderer picture)
    {
        for (var at = picture.Transform; at is not null; at = at.Parent)
        {
            if (!at.GameObject.IsActive) return false;
        }

        return true;
    }

    /// <summary>Where things can be put into it or onto it.</summary>
    private static Bounds? PlaceOf(Component component) => component switch
    {
        Socket socket => (socket.zone.OrNull() ?? socket.Get<Zone>())?.GetCollider()?.WorldBounds,
        Ledge ledge => ledge.Size.y < DepthOfFloors ? ledge.Area : null,
        PlacementCollider when component.Get<Ledge>() is null => component.Get<Collider2D>()?.WorldBounds is { Size.y: < DepthOfFloors } area ? area : null,
        _ => null,
    };

    private static bool Overlap(Bounds a, Bounds b) => a.Min.x < b.Max.x && b.Min.x < a.Max.x && a.Min.y < b.Max.y && b.Min.y < a.Max.y;

    /// <summary>A mat on a gallery is in nobody's way.</summary>
    private static bool LiesBefore(Bounds door, Vector3 mat) => MathF.Abs(mat.x - door.center.x) < door.extents.x + RoomBesideMats && mat.y < door.Max.y;

    private static string PathOf(Transform thing) => thing.Parent is { } parent ? $"{PathOf(parent)}/{thing.Name}" : thing.Name;
}
