/*
 * Takes things out of the room they belong to, has them eaten or binned elsewhere, and checks that
 * they are found at home again. A test notes the home with Place, moves the thing by hand, door,
 * tube or drawer, gets rid of it, and returns to compare. Place has to be asked before anything is
 * moved. Where a wait of about thirty seconds precedes the last check, the return needs that time
 * in the room.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;
using Game.Tests.Ui;

namespace Game.Tests.Content;

/// <summary>What is eaten or thrown away far from its room is back there once, and works as before.</summary>
public sealed class WayHomeTests : MenuPlay
{
    /// <summary>
    /// Appended to a person's name, as in "mia" + Hand, whereas Bin is a whole path by itself.
    /// </summary>
    private const string Hand = "/Body/Torso/Arm Right/Hand Right Socket";
    private const string Bin = "pedal-bin/Inside";
    private const string Merfolk = "merfolk";

    [Theory]
    [InlineData("bedroom", true)]
    [InlineData("bedroom", false)]
    [InlineData("reef", true)]
    public void An_apple_that_somebody_from_the_drawer_brought_along(string room, bool isEaten)
    {
        Start("kitchen");
        var place = Place("apple");
        // The apple is in her hand when the next room is started, so it can only get there with
        // her, out of the drawer.
        Put("apple", "mia" + Hand);
        Start(room, game: room == "reef" ? Merfolk : "roomfolk");
        PullOutOf("Girls", "mia");
        if (isEaten) Hold("apple", "mia" + Mouth, seconds: 5);
        else Hold("apple", "bin/Inside");
        LetGo();
        // Twice, so that whatever pausing and resuming set off has happened a second time before
        // the apple's own room is opened.
        Minimise();
        Minimise();
        Start("kitchen");
        Game.Run(32);
        Assert.Equal(place, Place("apple"));
    }

    [Fact]
    public void A_duck_of_the_pond()
    {
        Start("park");
        // Renamed before Place is first asked, since Place accepts one bearer of a name and the
        // lookups after the restart rely on the same one.
        Game.Find("pond-duck").Name = "the duck";
        var place = Place("the duck");
        TakeThrough("the duck", "door-to-square");
        TakeThrough("the duck", "door-to-salon");
        Put("the duck", Bin);
        Restart();
        Game.GoTo("park");
        Game.Run(32);
        // The right spot is not enough: the duck must also be a child of "Water" again.
        Assert.Equal((place, "Water"), (Place("the duck"), Game.Find("the duck").Parent!.Name));
    }

    [Theory]
    [InlineData("reef", "diving-mask")]
    [InlineData("grotto", "sea-dolphin")] // a gift: the bubble in which it came has burst
    public void A_thing_of_the_sea(string room, string thing)
    {
        Start(room, game: Merfolk);
        if (room == "grotto")
        {
            // The gift is given and gets six seconds before its place is read, so that home means
            // where it lies afterwards.
            Game.Find<DailyGiftDraggable>(thing).GiveGift();
            Game.Run(6);
        }

        var place = Place(thing);
        if (room == "grotto") TakeThrough(thing, "door-to-reef");
        Put(thing, "marina" + (room == "grotto" ? Hand : "/Body/Head/Touch"));
        Start("salon");
        PullOutOf("Women", "marina");
        Put(thing, Bin);
        Minimise();
        Start(room, game: Merfolk);
        Game.Run(32);
        Assert.Equal(place, Place(thing));
    }

    [Fact]
    public void A_duck_of_the_main_menu()
    {
        Start("kitchen");
        Game.GoTo("menu");
        var place = Place("duck");
        TakeThrough("duck", "door-to-play");
        Put("duck", Bin);
        Game.GoTo("menu");
        // Read without any Game.Run in between: the duck has to be back as soon as the menu is
        // entered.
        Assert.Equal(place, Place("duck"));
    }

    [Fact]
    public void The_clothes_of_somebody_who_was_in_no_room_lie_beside_the_bin()
    {
        Start("kitchen");
        PullOutOf("Men", "hugo");
        // Picked by position, the second Draggable found below him, so a change in the order of
        // his parts would pick something else.
        var shirt = Person("hugo").GetAllBelow<Draggable>()[1];
        shirt.Name = "his shirt";
        // Taken off before he is carried to the street, so the shirt stays behind in the kitchen
        // without him.
        shirt.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        Minimise();
        TakeThrough("hugo/Body/Head/Touch", "door-to-street");
        Game.GoTo("kitchen");
        Put("his shirt", Bin);
        Restart();
        Game.GoTo("menu");
        Game.GoTo("kitchen");
        Game.Run(32);
        // Home is not on Hugo here but on the floor at the bin's x; the height is not compared.
        Assert.Equal((Place("pedal-bin").x, "floor"), (Place("his shirt").x, Game.Find("his shirt").Parent!.Name));
    }

    [Fact]
    public void A_sugar_bag_that_is_empty()
    {
        Start("cafe");
        var full = Picture("sugar-bag/Look/Body").Sprite;
        TakeThrough("sugar-bag", "door-to-square");
        TakeThrough("sugar-bag", "door-to-salon");
        for (var pour = 0; pour < 3; pour++)
        {
            Game.Find<ActionTransformCurves>("sugar-bag").Execute();
            Game.Run(1);
        }

        Put("sugar-bag", Bin);
        Game.GoTo("cafe");
        Game.Run(5);
        // Compares the sprite object itself with the one noted before the three pours.
        Assert.Same(full, Picture("sugar-bag/Look/Body").Sprite);
    }

    [Fact]
    public void The_magic_wand_whose_lights_stay_in_the_bedroom()
    {
        Start("bedroom");
        Put("magic-wand", "tube-to-kitchen/Mouth");
        Game.Run(2);
        Game.GoTo("kitchen");
        Game.Run(3);
        Hold("magic-wand", "table");
        LetGo();
        Restart();
        Put("magic-wand", Bin);
        Game.GoTo("bedroom");
        Game.Run(10);
        // The listener points at an object of the bedroom while the wand was away and restarted
        // elsewhere. A target that was not found again would give null here.
        Assert.Equal("Light 1", Game.Find<DraggableEvents>("magic-wand").pointerHold.listeners[0].targetObject?.Name);
    }

    [Fact]
    public void A_bowl_with_its_apples_in_a_basket_of_a_third_room()
    {
        Start("closet");
        SendToSalon("basket");
        Game.GoTo("kitchen");
        var (bowl, apple) = (Place("Apple bowl"), Place("apple"));
        // Only the bowl is sent. The apple is never moved by itself, yet its place is compared at
        // the end too.
        SendToSalon("Apple bowl");
        Game.GoTo("salon");
        Game.Run(1);
        Hold("Apple bowl", "basket/Inside", up: -0.25f);
        LetGo();
        Hold("basket", Bin, up: -0.4f);
        LetGo();
        Minimise();
        Game.GoTo("kitchen");
        Game.Run(32);
        Assert.Equal((bowl, apple), (Place("Apple bowl"), Place("apple")));
    }

    /// <summary>He was away when the room was loaded, or his bowl was.</summary>
    [Theory]
    [InlineData("star-shirt", "ben", false)]
    [InlineData("star-shirt", "ben", true)]
    [InlineData("his shirt", "hugo", false)] // who goes before he was ever saved here
    [InlineData("apple", "Apple bowl", false)]
    public void What_belongs_to_somebody_or_something_that_comes_later(string thing, string owner, bool fromDrawer)
    {
        Start("kitchen");
        if (owner == "hugo")
        {
            PullOutOf("Men", owner);
            // The new name lets the rest of the test treat his shirt like the things that are
            // named in the other cases.
            Person(owner).GetAllBelow<Draggable>()[1].Name = thing;
        }

        var home = Game.Find(thing).Parent!.Name;
        Game.Find<SocketHandlerBase>(thing).DiscardFromCurrentSocket(drop: true);
        Game.Run(1.5f);
        Put(thing, "table/Top");
        // The owner leaves while the thing stays on the kitchen table. He then returns by the
        // door, or is pulled from the drawer after the room has loaded without him.
        Take("door-to-street");
        if (fromDrawer)
        {
            Game.GoTo("kitchen");
            PullOutOf("Boys", owner);
        }
        else
        {
            Take("door-to-kitchen");
        }

        Put(thing, Bin);
        // Makes sure that the bin really took it; otherwise finding it at home later would prove
        // nothing.
        Assert.Equal(thing, Holds(Bin));
        Game.Run(34);
        // The parent's name alone could fit a like-named socket of somebody else, so the owner
        // must be above it as well.
        Assert.Equal((home, true), (Game.Find(thing).Parent!.Name, Game.Find(thing).IsChildOf(Game.Find(owner))));

        void Take(string door)
        {
            Hold(owner, door + "/Way", up: thing == "apple" ? -0.25f : 0);
            GoThrough(door);
            Game.Find(owner);
        }
    }

    private void SendToSalon(string name)
    {
        var thing = Game.Find(name);
        // Stands in for a walk through doors by naming the square as the room it came from. The
        // thing must be in the current room, whose RoomSaver moves it.
        thing.GameObject.Add<GoToSpawnPoint>().spawnFromRoom = Game.Stage.Resources.Get<Room>("square");
        Assert.True(Rooms.CurrentRoom!.RoomSaver.MoveGameObjectToRoom(thing.GameObject, "salon"));
    }

    private void PullOutOf(string page, string who)
    {
        Choose(page);
        PullOut(who);
        Drawer.Close();
        Game.Run(1.5f);
    }

    private void Minimise()
    {
        // Pause and resume follow each other without a frame between them, and the game itself
        // goes on, unlike with Restart.
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(1.5f);
    }

    /// <summary>Rounded, and of the only one there is.</summary>
    private static Vector2 Place(string name)
    {
        // Inactive objects of all loaded scenes are searched too, so a hidden duplicate fails the
        // test just as a missing thing does.
        var place = Assert.Single(Stage.Current.Scenes.GetAll<Transform>(includeInactive: true), thing => thing.Name == name).Position;
        return new Vector2(MathF.Round(place.x, 1), MathF.Round(place.y, 1));
    }
}
