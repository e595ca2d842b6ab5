using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;

namespace WorldBuilder.Scenes;

/// <summary>What can be carried about stays as it is, and where players find it.</summary>
internal static class ThingRules
{
    /// <summary>So much of a floor must show at the lower edge of the view for somebody to stand on it.</summary>
    private const float LowestStand = 0.1f;

    /// <summary>What would fall out of a room or change in the hand, in a saved scene that has been built but not brought to life.</summary>
    public static IEnumerable<string> Check(Scene saved)
    {
        var surfaces = saved.GetAll<PlacementCollider>(includeInactive: true).Select(AreaOf).OfType<Bounds>().ToList();
        foreach (var thing in saved.GetAll<Draggable>(includeInactive: true))
        {
            if (thing.Transform.LocalScale is not { x: 1, y: 1 }) yield return $"\"{thing.Name}\" would lose its \"size\" in the first hand that lifts it: make its picture larger or smaller";
            if (!Falls(thing)) continue;

            var place = thing.Transform.Position;
            if (surfaces.Exists(area => area.Min.x <= place.x && place.x <= area.Max.x && area.Min.y <= place.y && area.Max.y >= LowestStand)) continue;

            yield return $"\"{thing.Name}\" has no floor in view below its place, {place.x:0.##}, {place.y:0.##}: lay a \"floor\" there, in most rooms at a height of 2.1";
        }
    }

    private static Bounds? AreaOf(PlacementCollider surface) => surface.Get<Ledge>() is { } ledge ? ledge.Area : surface.EventCollider?.WorldBounds;

    private static bool Falls(Draggable thing) =>
        !thing.ignoreGravity && thing.draggableRigidbody2D is { Type: BodyType.Dynamic, Simulated: true }
        && thing.Transform.Parent?.GameObject.GetAbove<IHoldGameObject>(includeInactive: true) is null
        && thing.Transform.Parent?.GameObject.GetAbove<Draggable>(includeInactive: true) is null;
}
