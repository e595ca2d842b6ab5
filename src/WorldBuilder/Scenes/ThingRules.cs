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
    public static IEnumerable<Fault> Check(Scene saved)
    {
        var surfaces = saved.GetAll<PlacementCollider>(includeInactive: true).Select(AreaOf).OfType<Bounds>().ToList();
        foreach (var thing in saved.GetAll<Draggable>(includeInactive: true))
        {
            if (thing.Transform.LocalScale != Vector3.One) yield return new(thing, $"\"{thing.Name}\" would lose its \"size\" in the first hand that lifts it: make its picture larger or smaller");
            if (!Falls(thing)) continue;

            var place = thing.Transform.Position;
            if (surfaces.Exists(area => area.Min.x <= place.x && place.x <= area.Max.x && area.Min.y <= place.y && area.Max.y >= LowestStand)) continue;

            yield return new(thing, $"\"{thing.Name}\" has no floor in view below its place, {place.x:0.##}, {place.y:0.##}: lay a \"floor\" there, in most rooms at a height of 2.1");
        }
    }

    /// <summary>What is made for furniture and would fail in silence on a thing that can be carried, among components that have been built but not brought to life.</summary>
    public static IEnumerable<Fault> CheckParts(List<Component> components)
    {
        foreach (var thing in components.OfType<Draggable>())
        {
            if (thing.Get<Clickable>() is not null) yield return new(thing, $"\"{thing.Name}\" can be carried, and no tap comes to a \"{(thing.Get<Touchable>() is null ? nameof(Clickable) : nameof(Touchable))}\" beside its \"Draggable\": wire \"Draggable.pointerTap\" instead");
            if (thing.Get<Lively>() is not null) yield return new(thing, $"\"{thing.Name}\" can be carried, and a \"Lively\" beside its \"Draggable\" would take it back to where it was designed: what it says is the \"Voice\" of its \"Toy\", and the \"Lively\" for other movements belongs on its \"Look\"");
        }
    }

    private static Bounds? AreaOf(PlacementCollider surface) => surface.Get<Ledge>() is { } ledge ? ledge.Area : surface.EventCollider?.WorldBounds;

    private static bool Falls(Draggable thing) =>
        !thing.ignoreGravity && thing.draggableRigidbody2D is { Type: BodyType.Dynamic, Simulated: true }
        && thing.Transform.Parent?.GameObject.GetAbove<IHoldGameObject>(includeInactive: true) is null
        && thing.Transform.Parent?.GameObject.GetAbove<Draggable>(includeInactive: true) is null;
}
