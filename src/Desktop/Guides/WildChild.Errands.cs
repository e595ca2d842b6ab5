/*
 * Plays with one mouse pointer: an errand presses on something, glides, waits and lets go. The
 * errands are iterators that yield one another, and Guide.Step runs the inner one to its end
 * before the outer goes on. They share _hand, the place last pressed or moved to, which Grab and
 * Glide set and LetGo releases at. Choices are drawn from _dice, so one throw more or less changes
 * the play that follows from the same seed.
 */
using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.UI;

namespace Desktop;

/// <summary>What it does on purpose, with the mouse. Any of it may miss, and what it aims at may be gone a frame later.</summary>
internal sealed partial class WildChild
{
    private Vector2 _hand;

    private static MenuCharacter? Drawer => Stage.Scenes.GetAll<MenuCharacter>(includeInactive: true).FirstOrDefault();

    /// <summary>To a mouth, a machine or another thing, and sometimes on to a second one.</summary>
    private IEnumerator CarrySomewhere()
    {
        if (!Grab(PickInSight<Draggable>())) yield return Fidget(0.1f);
        do
        {
            // Sockets come up for two throws of four. With nothing in sight the aim is null, and
            // so is its place, and Glide then moves nothing.
            Component? aim = _dice.Next(4) switch { 0 => PickInSight<Draggable>(), 1 => PickInSight<Zone>(), _ => PickInSight<Socket>() };
            if (aim?.Get<RoomNavigator>() is null) yield return Glide(PlaceOf(aim));
            // Whole-number division: only a throw of 7 gives 1, so another finger joins one time
            // in eight.
            yield return Fidget(_dice.Next(4) == 0 ? 2 : 0.1f, fingers: _dice.Next(8) / 7);
        }
        while (_dice.Next(4) == 0);

        yield return LetGo();
    }

    private IEnumerator CarryThroughDoor(IScriptedScreen screen)
    {
        // The other fingers come to their ends first.
        yield return Fidget(1);
        // The door may be out of sight, unlike the thing to carry. Without a door nothing is
        // grabbed.
        if (Pick(Stage.Scenes.GetAll<RoomNavigator>()) is { } door && Grab(PickInSight<Draggable>()))
        {
            var place = door.Transform.Position;
            yield return Glide(new Vector2(Stage.Screen.Width, Stage.Screen.Height) / 2);
            screen.LookAt(place);
            yield return Fidget(0.6f);
            yield return Glide(PlaceOf(door));
            yield return Fidget(0.9f);
            // Frames have passed since the door was picked, so it may be gone by now.
            if (door != null && door.HeldShare > 0) OnDeed?.Invoke(Carries);
            yield return Fidget(0.2f + 2 * _dice.NextSingle());
        }

        yield return LetGo();
    }

    private IEnumerator UseRing(int button)
    {
        if (Stage.Scenes.Get<MenuMain>() is not { menu: { } menu } ring) yield break;

        if (!menu.isOpen)
        {
            yield return Tap(ring.Transform.Children[^1]);
            yield return Fidget(0.4f);
        }

        yield return Tap(ring.ButtonAt(button));
    }

    private IEnumerator UseDrawer()
    {
        yield return UseRing(_dice.Next(MenuMain.CHARACTER_BUTTONS_COUNT));
        yield return Fidget(0.8f);
        do
        {
            // Asked again in each round, as the last one may have closed the drawer.
            if (Drawer is not { isOpen: true }) yield break;

            yield return _dice.Next(3) == 0 ? PutAway() : TakeOut();
        }
        while (_dice.Next(2) == 0);
    }

    private IEnumerator PutAway()
    {
        if (Grab(PickInSight<CharacterController>())) yield return Glide(_hand with { y = Stage.Screen.Height / 12f });
        yield return LetGo();
    }

    private IEnumerator TakeOut()
    {
        if (PickInSight<MenuCharacterElement>() is { } card && Grab(card))
        {
            card.OnElementRemoved += _ => OnDeed?.Invoke(TakesOut);
            yield return Glide(_hand with { y = Stage.Screen.Height * (0.5f + 0.4f * _dice.NextSingle()) });
        }

        yield return LetGo();
    }

    private IEnumerator Tap(Component? thing)
    {
        if (Grab(thing)) yield return Fidget(0.1f);
        yield return LetGo();
    }

    private bool Grab(Component? thing)
    {
        // Without a place to touch nothing is posted and _hand stays where it was.
        if (PlaceOf(thing) is not { } place) return false;

        Stage.Input.Post(InputEvent.Down(Touch.Mouse, _hand = place));
        return true;
    }

    private IEnumerator Glide(Vector2? end)
    {
        // Taking 1/left of what remains makes even steps: with left at 3 the hand goes a third,
        // then half of the rest, then all of it, and so ends exactly on the place.
        for (var left = _dice.Next(3, 15); end is not null && left > 0; left--)
        {
            Stage.Input.Post(InputEvent.Move(Touch.Mouse, _hand = Vector2.Lerp(_hand, end.Value, 1f / left)));
            // The smallest wait there is: one frame, once the clock moves at all.
            yield return Fidget(float.Epsilon);
        }
    }

    private IEnumerator LetGo()
    {
        Stage.Input.Post(InputEvent.Up(Touch.Mouse, _hand));
        yield return Fidget(0.1f);
    }

    private T? PickInSight<T>() where T : Component => Pick(Stage.Scenes.GetAll<T>().FindAll(static thing => PlaceOf(thing) is not null));

    private static Vector2? PlaceOf(Component? thing) => thing == null ? null : ThingInSight.PlaceToTouch(thing.Transform);
}
