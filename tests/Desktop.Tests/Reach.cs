using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>Whether a child can still get at a thing in a room that has come to rest.</summary>
internal static class Reach
{
    /// <returns>Null if it can.</returns>
    public static string? WhyNot(Draggable thing, Room room)
    {
        // What is used up comes back, and who is put away is in the drawer. What a holder hides is the holder's to show.
        if (thing.IsRespawning || room.ItemsToRestore.Values.Contains(thing.GameObject) || thing.Get<DraggableSocketHandler>() is { InSocket: true }) return null;
        if (!thing.GameObject.IsActive) return thing.Get<CharacterController>() is { showInMenu: true } || IsHiddenKey(thing) ? null : "is switched off";
        if (!thing.GameObject.IsActiveInHierarchy) return null;
        if (!thing.Enabled || thing.draggableCollider is not { Enabled: true } area || thing.draggableRigidbody2D is { Simulated: false }) return "takes no touch";

        // What rides on another thing is fetched with that.
        if (thing.Transform.Parent?.GetAbove<Draggable>() is not null) return null;

        // A fairy who was left behind waits out of sight until her partner is in the room.
        if (thing.Get<GlimmerdelLumifay>() is { isLumifay: true } fairy && room.SaveScene!.GetAll<CharacterController>().All(person => person.Name != fairy.attachedCharacter)) return null;

        var bounds = area.WorldBounds;
        if (!(MathF.Max(bounds.Size.x, bounds.Size.y) > 0.1f)) return "is too small to touch";

        var views = Stage.Current.Scenes.Get<RoomVerticalSlider>() is null ? 1 : 2;
        return bounds.Max.x < room.LeftLimit || bounds.Min.x > room.RightLimit ? "is beyond a wall"
            : bounds.Max.y < room.LowerLimit ? "has fallen out"
            : bounds.Min.y > views * room.UpperLimit ? "is above the view"
            : null;
    }

    /// <summary>The keys of the sea come out one after the other, by chance.</summary>
    private static bool IsHiddenKey(Draggable thing) => Stage.Current.Scenes.Get<KeyManager>() is { } hunt
        && new[] { hunt.key1, hunt.key2, hunt.key3, hunt.key4, hunt.key5 }.Any(key => !key.hasBeenGenerated && key.keyReference.Target == thing.GameObject);
}
