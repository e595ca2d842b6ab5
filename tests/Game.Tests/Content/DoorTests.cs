/*
 * Carries, taps and holds things at doors, starting in the kitchen with the door to the street in
 * view, and checks which room follows and what comes along. A door reacts to a tap, or to a thing
 * held in it for a while, during which its arrow fills. Tests therefore depend on timed finger
 * scripts, and many read the state between two steps, before the room has changed. Each test has
 * its own folder and game, cleaned up in Dispose.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Going through the real doors, with and without company.</summary>
public sealed class DoorTests : IDisposable
{
    private const string Way = "door-to-street/Way";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-doors").FullName;
    private readonly PlayedGame _game;

    public DoorTests()
    {
        _game = new PlayedGame(_folder, "kitchen");
        _game.LookAt("door-to-street");
    }

    private static string Room => ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.Name;

    private bool IsOpen => _game.Find<DoorLeaf>(Way).Open!.IsActive;

    /// <summary>
    /// The share of the arrow that is drawn: its height in the room divided by the full height of
    /// its sprite, so 1 of 2 units gives 0.5. A disabled filling counts as 0.
    /// </summary>
    private float Filled
    {
        get
        {
            var filling = _game.Find<FillingArrow>(Way).Filling!;
            return filling.Enabled ? filling.WorldBounds.Size.y / filling.Sprite!.Size.y : 0;
        }
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void The_arrow_fills_while_a_thing_is_held_in_the_door_and_empties_when_it_is_let_go()
    {
        _game.Run(1);
        Assert.Equal(0, Filled);

        // The repeated move keeps the cat in the door for half a second, long enough for a part of
        // the arrow but not for the change of room.
        _game.Play($"0 down {_game.At("cat")}\n0.1 move {_game.At(Way)}\n0.6 move {_game.At(Way)}");
        Assert.InRange(Filled, 0.4f, 0.7f);
        Assert.True(IsOpen);

        _game.Play("0 up\n1.5 move 0 0 9");
        Assert.Equal(0, Filled);
        Assert.False(IsOpen);
        Assert.Equal("kitchen", Room);
    }

    [Fact]
    public void A_grown_up_who_is_carried_through_arrives_beside_the_door_and_takes_none_of_its_taps()
    {
        HoldInTheDoor("ada");
        Assert.Equal("street", Room);
        var (door, ada) = (_game.Find<Collider2D>("door-to-kitchen/Way").WorldBounds, _game.Find<Draggable>("ada").GetCollider()!.WorldBounds);
        // The centres must be at least both half widths apart, so that the two do not overlap.
        // With halves of 1 and 0.6 that is 1.6, and 4 is the most allowed.
        Assert.InRange(MathF.Abs(ada.center.x - door.center.x), door.extents.x + ada.extents.x, 4);

        // The tap must reach the door and lead back to the kitchen, although Ada stands next to
        // it.
        _game.Tap("door-to-kitchen/Way", up: -1.8f);
        _game.Run(2);
        Assert.Equal("kitchen", Room);
    }

    [Fact]
    public void Who_stands_in_front_of_a_door_does_not_open_it_when_tapped_and_can_be_lifted_through()
    {
        _game.Carry("ada", "door-to-street", up: 0.5f);
        _game.Tap("ada");
        Assert.False(IsOpen);

        // The same figure that swallowed the tap can still be picked up and held in the door.
        HoldInTheDoor("ada");
        Assert.Equal("street", Room);
        Assert.NotNull(_game.Find<Draggable>("ada"));
    }

    [Fact]
    public void Who_stands_in_front_of_a_door_is_fed_and_dressed_there()
    {
        _game.Carry("ada", "door-to-street", up: 0.5f);
        HoldTo("hamburger", "ada/Body/Head/Mouth Socket");
        Assert.False(_game.Find<FoodItem>("hamburger").IsFull);

        // The hamburger is still in hand after HoldTo and has to be dropped before the hat can be
        // taken.
        _game.Play("0 up");
        HoldTo("chef-hat", "ada/Body/Head/Hat Socket");
        // The hat is never let go, so moving it from the head up to the door and keeping it there
        // is what leads to the street.
        _game.Play($"0 move {_game.At(Way, up: 1.2f)}\n4 move 0 0 9");
        Assert.Equal("street", Room);

        void HoldTo(string thing, string place)
        {
            // The camera goes halfway between the thing and Ada, so that the finger can reach
            // both.
            ManagerRunner.FindManager<RoomManager>()!.MoveCamera((_game.Find(thing).Position.x + _game.Find("ada").Position.x) / 2);
            // The thing stays at its place for 1.2 seconds right in front of the door, which must
            // neither open nor lead away.
            _game.Play($"0 down {_game.At(thing)}\n0.4 move {_game.At(place)}\n1.6 move {_game.At(place)}");
            Assert.Equal(("kitchen", false), (Room, IsOpen));
        }
    }

    [Fact]
    public void What_is_carried_comes_along_when_a_later_wish_leads_where_the_door_does_not()
    {
        var rooms = ManagerRunner.FindManager<RoomManager>()!;
        _game.Play($"0 down {_game.At("cat")}\n0.3 move {_game.At(Way)}");
        _game.Run(1.1f);
        // The door has already asked for the street while the cat is still in hand. The trip to
        // the salon then overrules that wish, and the cat must arrive there at the mat.
        Assert.Equal("street", rooms.NextRoom?.Name);
        _game.GoTo("salon");
        Assert.Equal(_game.Find("menu-mat").Position.x, _game.Find("cat").Position.x, 0.5f);
    }

    [Fact]
    public void A_door_can_be_tapped_again_when_the_player_is_kept_here_while_the_curtain_closes()
    {
        var rooms = ManagerRunner.FindManager<RoomManager>()!;
        _game.Tap(Way);
        // This is the gap that the test needs: the next room is set, but the change has not begun.
        Assert.Equal(("street", false), (rooms.NextRoom?.Name, rooms.IsChangingRoom));
        // Asking for the room the player is already in withdraws the wish, so the door must shut
        // and be ready for another tap.
        rooms.GoToRoom("kitchen");
        _game.Run(2);
        Assert.Equal(("kitchen", null, false), (Room, rooms.NextRoom, IsOpen));

        _game.Tap(Way);
        _game.Run(2);
        Assert.Equal("street", Room);
    }

    [Fact]
    public void What_comes_in_later_does_not_lie_on_what_came_before()
    {
        HoldInTheDoor("ada");
        // Ada stays in the street while the player returns for the kettle, so the second arrival
        // meets the first.
        _game.GoTo("kitchen");
        _game.LookAt("door-to-street");
        HoldInTheDoor("kettle");
        Assert.True(MathF.Abs(_game.Find("ada").Position.x - _game.Find("kettle").Position.x) > 0.7f);
    }

    /// <summary>The house of the own game leads home, and the mat for the square lies at the other end of the street. The title leads to where the player paused.</summary>
    [Theory]
    [InlineData("square", "bruno", "roomfolk-house/own-door", "street")]
    [InlineData("menu", "football", "door-to-play/Way", "kitchen")]
    public void What_is_carried_through_is_in_sight_wherever_the_door_leads(string from, string thing, string door, string to)
    {
        // Moves the view away from its starting place before the pause, so that the way back from
        // the title has a different place to lead to.
        ManagerRunner.FindManager<RoomManager>()!.MoveCamera(12);
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        _game.GoTo(from);
        _game.LookAt(door);
        HoldInTheDoor(thing, door);
        Assert.Equal(to, Room);
        // Being in the room is not enough: the middle of the thing must lie within what the camera
        // shows.
        Assert.True(Camera.Main!.WorldRect.Contains(_game.Find<Draggable>(thing).GetCollider()!.WorldBounds.center));
    }

    /// <summary>
    /// Takes the thing, reaches the door at 0.3 and stays until 2, longer than the arrow needs. The
    /// rest up to 4 leaves time for the change of room.
    /// </summary>
    private void HoldInTheDoor(string thing, string door = Way) => _game.Play($"0 down {_game.At(thing)}\n0.3 move {_game.At(door)}\n2 up\n4 move 0 0 9");
}
