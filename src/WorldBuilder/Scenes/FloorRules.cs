using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;

namespace WorldBuilder.Scenes;

/// <summary>Whatever can fall has something below it to land on, where players see it. Without, it would turn up somewhere else, or never.</summary>
internal static class FloorRules
{
    /// <summary>So much of a floor must show at the lower edge of the view for somebody to stand on it.</summary>
    private const float LowestStand = 0.1f;

    /// <summary>What would fall past everything in a saved scene, which has been built but not brought to life.</summary>
    public static IEnumerable<string> Check(Scene saved)
    {
        var surfaces = saved.GetAll<PlacementCollider>(includeInactive: true).Select(AreaOf).OfType<Bounds>().ToList();
        foreach (var thing in saved.GetAll<Draggable>(includeInactive: true).Where(Falls))
        {
            var place = thing.Transform.Position;
            if (surfaces.Exists(area => area.Min.x <= place.x && place.x <= area.Max.x && area.Min.y <= place.y && area.Max.y >= LowestStand)) continue;

            yield return $"\"{thing.Name}\" has no floor in view below its place, {place.x:0.##}, {place.y:0.##}: it would fall out of the room";
        }
    }

    private static Bounds? AreaOf(PlacementCollider surface) => surface.Get<Ledge>() is { } ledge ? ledge.Area : surface.EventCollider?.WorldBounds;

    private static bool Falls(Draggable thing) =>
        !thing.ignoreGravity && thing.draggableRigidbody2D is { Type: BodyType.Dynamic, Simulated: true }
        && thing.Transform.Parent?.GameObject.GetAbove<IHoldGameObject>(includeInactive: true) is null
        && thing.Transform.Parent?.GameObject.GetAbove<Draggable>(includeInactive: true) is null;
}
