using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Desktop.Tests;

/// <summary>Whether a child can still get at the things of a room that has come to rest: with its eyes and a finger.</summary>
/// <param name="game">The room is open in it, and may be played with: what is shut away is looked for.</param>
internal sealed class Reach(OpenGame game, Room room)
{
    private const float Step = 0.1f;

    /// <summary>No menu lies over it.</summary>
    private const float MiddleOfView = 2;

    /// <summary>Shut away, a thing has no area. Its door lies over its place.</summary>
    private static readonly Vector3 s_shutAway = new(0.5f, 0.5f);

    /// <returns>Null if it can.</returns>
    public string? WhyNot(Draggable thing)
    {
        // What is used up comes back, and who is put away is in the drawer. A machine hands out its stock.
        if (thing.IsRespawning || room.ItemsToRestore.Values.Contains(thing.GameObject)) return null;

        var isHeld = thing.Get<DraggableSocketHandler>() is { InSocket: true };
        if (!thing.GameObject.IsActive) return isHeld || thing.Get<CharacterController>() is { showInMenu: true } || IsHiddenKey(thing) ? null : "is switched off";
        if (!isHeld && thing.GameObject.IsActiveInHierarchy && (!thing.Enabled || thing.draggableCollider is not { Enabled: true } || thing.draggableRigidbody2D is { Simulated: false })) return "takes no touch";

        // Those who wave from a title picture keep their clothes on.
        if (thing.Transform.Parent?.GetAbove<CharacterBase>(includeInactive: true) is { } wearer && wearer.Get<Draggable>() is null) return null;

        // What lies on another thing or in it is fetched with that.
        if (thing.Transform.Parent?.GetAbove<Draggable>(includeInactive: true) is { } carrier) return isHeld || LiesOn(thing, carrier) ? null : $"sticks to {carrier.Name}";

        // A fairy who was left behind waits out of sight until her partner is in the room.
        if (thing.Get<GlimmerdelLumifay>() is { isLumifay: true } fairy && room.SaveScene!.GetAll<CharacterController>().All(person => person.Name != fairy.attachedCharacter)) return null;

        var input = ManagerRunner.FindManager<InputManager>()!;
        var look = input.look!;
        Interogation<IInput, Vector2>.InterogationDelegate isCarriedOff = (other, _) => other is Draggable && !ReferenceEquals(other, thing);
        input.shouldIgnoreIInput += isCarriedOff;
        input.look = (found, position) => LookPastOthers(thing, () => look(found, position));
        var cover = FindCover(thing) is { } found && !IsBroughtToLight(thing) ? found : null;
        input.look = look;
        input.shouldIgnoreIInput -= isCarriedOff;
        return cover;
    }

    /// <summary>Hides the pictures of all else that can be carried off, for as long as the look takes: no frame goes by meanwhile.</summary>
    private IInput? LookPastOthers(Draggable thing, Func<IInput?> look)
    {
        var others = room.SaveScene!.GetAll<Draggable>().Where(other => other.Enabled && !thing.Transform.IsChildOf(other.Transform));
        var pictures = others.SelectMany(static other => other.GetAllBelow<SpriteRenderer>()).Where(static picture => picture.Enabled).ToList();
        foreach (var picture in pictures) picture.Enabled = false;
        try
        {
            return look();
        }
        finally
        {
            foreach (var picture in pictures) picture.Enabled = true;
        }
    }

    /// <summary>On a board or a tray, in a place for it, on a pile, or as a part that can be broken off.</summary>
    private static bool LiesOn(Draggable thing, Draggable carrier)
    {
        var place = thing.Transform.Parent!;
        return place.Get<PlacementCollider>() is not null || place.Get<Socket>() is not null || place.Get<Collider2D>() is null || (thing.Get<DraggableStackable>() is not null && carrier.Get<DraggableStackable>() is not null);
    }

    /// <summary>The keys of the sea come out one after the other, by chance.</summary>
    private static bool IsHiddenKey(Draggable thing) => Stage.Current.Scenes.Get<KeyManager>() is { } hunt
        && new[] { hunt.key1, hunt.key2, hunt.key3, hunt.key4, hunt.key5 }.Any(key => !key.hasBeenGenerated && key.keyReference.Target == thing.GameObject);

    private static Bounds AreaOf(Draggable thing) =>
        thing.GameObject.IsActiveInHierarchy && thing.draggableCollider is { } area ? area.WorldBounds : new Bounds(thing.Transform.Position, s_shutAway);

    /// <summary>What a finger gets in its place once everything before it that can be carried has been; null if that is the thing itself.</summary>
    private string? FindCover(Draggable thing)
    {
        var covers = new List<string>();
        foreach (var touched in TouchAllOver(thing))
        {
            if (ReferenceEquals(touched, thing)) return null;
            covers.Add((touched as Component)?.Name ?? "a menu or nothing");
        }

        return covers.Count == 0 ? "is out of sight" : $"lies behind {covers.CountBy(static name => name).MaxBy(static count => count.Value).Key}";
    }

    /// <summary>By taps on whatever lies over it, and on its furniture: doors, a lid, a bed that folds up, a screen that hands it out.</summary>
    private bool IsBroughtToLight(Draggable thing)
    {
        var tapped = new HashSet<Clickable>();
        while (DoorsTo(thing).FirstOrDefault(door => door.Get<RoomNavigator>() is null && tapped.Add(door)) is { } door)
        {
            foreach (var share in (float[])[0.5f, 0.2f, 0.8f])
            {
                if (Tap(door, share, thing) || thing == null || FindCover(thing) is null) return true;
            }
        }

        return false;
    }

    /// <returns>Whether the finger got the thing.</returns>
    private bool Tap(Clickable door, float share, Draggable thing)
    {
        var area = door.Get<Collider2D>()?.WorldBounds ?? new Bounds(door.Transform.Position, default);
        var place = new Vector2(Maths.Lerp(area.Min.x, area.Max.x, share), area.center.y);
        LookAt(place);
        var pixel = Camera.Main!.WorldToScreen(place);
        game.Stage.Input.Post(InputEvent.Down(Touch.Mouse, pixel));
        game.Run(0.2f);
        var isTaken = ManagerRunner.FindManager<InputManager>()!.GetInputs().Contains(thing);
        game.Stage.Input.Post(InputEvent.Up(Touch.Mouse, pixel));
        game.Run(3);
        return isTaken;
    }

    private void LookAt(Vector2 place)
    {
        Vector2 view = Camera.Main!.Transform.Position;
        if (room.disableSlide || (MathF.Abs(place.x - view.x) < MiddleOfView && MathF.Abs(place.y - view.y) < MiddleOfView)) return;

        // The menus follow in the next frame.
        OpenGame.Rooms.MoveCamera(place.x, place.y);
        game.Run(float.Epsilon);
    }

    private IEnumerable<Clickable> DoorsTo(Draggable thing)
    {
        var furniture = thing.Transform;
        while (furniture.Parent is { } whole) furniture = whole;
        return TouchAllOver(thing).OfType<Clickable>().Concat(furniture.GetAllBelow<Clickable>());
    }

    /// <summary>What fingers get all over its place, with the view on it. A menu's controls count as nothing.</summary>
    private IEnumerable<IInput?> TouchAllOver(Draggable thing)
    {
        var area = AreaOf(thing);
        LookAt(area.center);
        var (camera, input) = (Camera.Main!, ManagerRunner.FindManager<InputManager>()!);
        for (var y = area.Min.y + Step / 2; y < area.Max.y; y += Step)
        {
            for (var x = area.Min.x + Step / 2; x < area.Max.x; x += Step)
            {
                var place = new Vector2(x, y);
                if (camera.WorldRect.Contains(place)) yield return game.Stage.Ui.Find(camera.WorldToScreen(place)) is null ? input.GetObjectAtPosition(place) : null;
            }
        }
    }
}
