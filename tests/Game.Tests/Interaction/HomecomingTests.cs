/*
 * Plays a SmallGame on a folder of its own and checks how items return: food after its respawn
 * time, and rooms after the game has ended and begun again. Start builds a game on _folder and
 * waits for its room. Quit and another Start on the same folder make up the next visit, so state
 * passes between the two through saved files, and items have to be looked up anew with Find. Pause
 * and Resume on the device make the game save while it goes on. The apples note being eaten and
 * coming back in _heard.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using Game.Tests.Rooms;

namespace Game.Tests.Interaction;

/// <summary>Eaten food comes back, and everything is in its place after a restart.</summary>
public sealed class HomecomingTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly List<string> _heard = [];
    private SmallGame? _game;

    public void Dispose()
    {
        // The game goes first, as it works on the folder that is deleted next.
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Eaten_food_comes_back_to_its_bowl()
    {
        Start();
        var bowl = Bowl("bowl", 2);
        var apple = Apple("apple", bowl);
        apple.Get<DraggableSocketHandler>()!.tagData[0].effects = [new(new Vector2(0.5f, 0.5f), DraggableSocketHandler.EffectModule.Type.Scale)];
        Run(2);
        Eat(apple);
        Assert.False(apple.GameObject.IsActive);
        Assert.Equal(0, bowl.Count);

        // The interval is 1 second: after 0.8 the apple is still away, after 1.2 it is back. The
        // 0.6 that follow let it grow to full size.
        Run(Seconds(0.8f));
        Assert.False(apple.GameObject.IsActive);
        Run(Seconds(0.4f));
        Assert.True(bowl.IsHoldingMe(apple.GameObject));
        Assert.Equal("apple eaten, apple back", string.Join(", ", _heard));
        Run(Seconds(0.6f));
        // The bowl's effect halves the item itself, while the picture under it grows back to 1.
        // The two scales are kept on different objects.
        Assert.Equal(Vector3.One, apple.Transform.GetChild(0).LocalScale);
        Assert.Equal(new Vector3(0.5f, 0.5f, 1), apple.Transform.LocalScale);
    }

    [Fact]
    public void A_full_bowl_sends_it_to_the_next_one_or_has_it_wait()
    {
        Start();
        var (bowl, basin) = (Bowl("bowl", 2), Bowl("basin", 5));
        var apple = Apple("apple", bowl, basin);
        Run(2);
        Eat(apple);
        // One item fills a bowl, so the pear takes the apple's place while it is away, and the
        // basin is next in the apple's list.
        bowl.HoldMe(Apple("pear", null).GameObject);
        Run(Seconds(1.2f));
        Assert.True(basin.IsHoldingMe(apple.GameObject));

        Eat(apple);
        basin.HoldMe(Apple("plum", null).GameObject);
        Run(Seconds(5));
        Assert.False(apple.GameObject.IsActive);
        basin.TryToRemoveAll(drop: false, supressErrors: false);
        // Both bowls were full when its time came, and it does not notice a free one at once: 14
        // seconds after being eaten it is still away, although the basin was emptied at 5, and by
        // 16 it is back.
        Run(Seconds(9));
        Assert.False(apple.GameObject.IsActive);
        Run(Seconds(2));
        Assert.True(basin.IsHoldingMe(apple.GameObject));
    }

    [Fact]
    public void Without_any_bowl_left_it_falls_where_it_vanished()
    {
        Start();
        var bowl = Bowl("bowl", 2);
        var apple = Apple("apple", bowl);
        Run(2);
        apple.SetNullParent();
        Eat(apple);
        Object.Destroy(bowl.GameObject);
        Run(Seconds(1.3f));
        Assert.True(apple.GameObject.IsActive);
        // It vanished at 5 with nothing below it, so a height under 4.95 shows that it is falling
        // and not just hanging there.
        Assert.True(apple.GetYPosition() < 4.95f);
    }

    [Fact]
    public void Food_that_was_eaten_when_the_game_ended_comes_back_on_the_next_visit()
    {
        Start();
        var apple = Apple("apple", Bowl("bowl", 2));
        Run(2);
        Eat(apple);
        Run(2);
        _game!.Quit();

        Start();
        apple = Find<Draggable>("apple");
        Assert.False(apple.GameObject.IsActive);
        Run(Seconds(1.2f));
        Assert.True(apple.GameObject.IsActive);
        Assert.True(Find<Socket>("bowl").IsHoldingMe(apple.GameObject));
    }

    [Fact]
    public void Everything_is_in_its_place_after_a_restart_and_nothing_is_heard_while_the_room_goes()
    {
        Start();
        var bowl = Bowl("bowl", 2);
        var apple = Apple("apple", bowl);
        Run(2);
        bowl.onRemovedHandlerBase += (_, _) => _heard.Add("removed");
        bowl.OnDisabled += _ => _heard.Add("off");
        var callbacks = bowl.GameObject.Add<Framework.Extensions.ObjectCallbackEvents>();
        callbacks.OnDisabled += _ => _heard.Add("hidden");
        callbacks.OnDestroyed += _ => _heard.Add("gone");
        _game!.GoTo(_game.Attic);
        // Leaving takes the room down, yet none of the handlers for removal, switching off or
        // destruction may report it.
        Assert.Empty(_heard);

        _game.Quit();
        Start();
        // The last game ended in the attic, so the hall has to be entered before its things can be
        // found.
        _game.GoTo(_game.Hall);
        apple = Find<Draggable>("apple");
        bowl = Find<Socket>("bowl");
        Assert.True(bowl.IsHoldingMe(apple.GameObject));
        Assert.Same(bowl, apple.Get<SocketHandlerBase>()!.CurrentSocket);
        Assert.Equal(new Vector3(2, 5), apple.Transform.Position);
        Eat(apple);
        Run(Seconds(1.2f));
        Assert.True(bowl.IsHoldingMe(apple.GameObject));
    }

    [Fact]
    public void What_was_in_a_hand_when_the_game_ended_has_come_down_on_the_next_visit()
    {
        Start();
        // Placed in the scene that is saved, so that it is there on the next visit. Its top is at
        // 0.9 + 0.1 = 1, hence the 1.5 for the ball.
        var floor = new GameObject("floor", _game!.Rooms.CurrentRoom!.SaveScene!);
        floor.Transform.Position = new Vector3(10, 0.9f);
        floor.Add<BoxCollider2D>().Size = new Vector2(40, 0.2f);
        floor.Add<PlacementCollider>();
        var ball = Apple("ball", null);
        Run(30);
        ball.PointerDown(ball.Transform.Position, 1, 0);
        for (var i = 0; i < 5; i++) ball.PointerHold(new Vector2(3, 3 + i * 0.2f), 1, 0);
        Assert.Null(ball.Transform.Parent);

        // Saved while the finger goes on, it stays in the hand.
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        ball.PointerHold(new Vector2(3, 3.8f), 1, 0);
        Assert.Null(ball.Transform.Parent);
        Assert.False(ball.draggableRigidbody2D!.Simulated);
        _game.Quit();

        Start();
        Run(40);
        ball = Find<Draggable>("ball");
        Assert.Equal("floor", ball.Transform.Parent!.Name);
        Assert.Equal(1.5f, ball.GetYPosition(), 0.03f);
    }

    [Fact]
    public void What_rests_in_a_shut_drawer_is_saved_where_it_lies()
    {
        Start();
        var drawer = Bowl("drawer", 2);
        var spoon = Apple("spoon", drawer);
        Run(2);
        drawer.DisableElements = true;
        // The save must not send the spoon down as it would something held in a hand: it stays in
        // the drawer at 5, with physics off.
        _game!.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        Run(30);
        Assert.Same(drawer.Transform, spoon.Transform.Parent);
        Assert.Equal(5, spoon.GetYPosition());
        Assert.False(spoon.draggableRigidbody2D!.Simulated);
    }

    [Fact]
    public void What_is_used_up_and_parked_out_of_sight_is_not_fetched_back_by_a_save()
    {
        Start();
        var floor = new GameObject("floor", _game!.Rooms.CurrentRoom!.SaveScene!);
        floor.Add<BoxCollider2D>().Size = new Vector2(40, 0.2f);
        floor.Add<PlacementCollider>();
        var peel = Apple("peel", null);
        Run(30);
        Complaints.Expect("no original parent: peel");
        peel.DestroyMe(forever: false, scaleDown: false, deactivate: false);
        // With deactivate false it is still switched on here, a thing in mid-air without support
        // when the save comes.
        peel.Transform.Position = new Vector3(-999, -999);
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        Run(10);
        Assert.Equal(new Vector3(-999, -999), peel.Transform.Position);
    }

    [Fact]
    public void Closed_with_something_from_a_locked_box_in_hand_the_box_has_it_on_the_next_visit()
    {
        Start();
        var box = Bowl("box", 2);
        var coin = Apple("coin", box);
        Run(2);
        // The box will not give the coin up, so the coin still belongs to it while it is carried,
        // and the next visit has to show it at (2, 5) again.
        box.shouldRemoveSocketHandler += _ => false;
        coin.PointerDown(coin.Transform.Position, 1, 0);
        for (var i = 0; i < 5; i++) coin.PointerHold(new Vector2(3, 3 + i * 0.2f), 1, 0);
        _game!.Quit();

        Start();
        Run(5);
        coin = Find<Draggable>("coin");
        Assert.Equal("box", coin.Transform.Parent!.Name);
        Assert.Equal(new Vector3(2, 5), coin.Transform.Position);
        Assert.True(coin.draggableRigidbody2D!.Simulated);
    }

    [Fact]
    public void Food_from_another_room_that_was_eaten_when_the_game_ended_is_back_at_home()
    {
        Start();
        var apple = Apple("apple", Bowl("bowl", 2));
        Run(2);

        // Written anew, the list of what belongs to the room has the apple, too.
        File.Delete(_game!.Saves.GetInitialIdentifiersFilePath(_game.Hall.RoomIdentifier));
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        // Taken out of the bowl and moved to the attic, the apple is eaten away from home. The
        // hall, whose list has it, is where it must turn up.
        apple.Get<DraggableSocketHandler>()!.DiscardFromCurrentSocket(drop: false);
        _game.Welcome(_game.Attic);
        _game.Rooms.CurrentRoom!.RoomSaver.MoveGameObjectToRoom(apple.GameObject, _game.Attic);
        _game.GoTo(_game.Attic);
        Eat(Find<Draggable>("apple"));
        Run(2);
        _game.Quit();

        Start();
        _game.GoTo(_game.Hall);
        Run(Seconds(2));
        apple = Find<Draggable>("apple");
        Assert.True(apple.GameObject.IsActive);
        Assert.True(Find<Socket>("bowl").IsHoldingMe(apple.GameObject));
    }

    [Fact]
    public void What_leant_towards_a_place_when_the_game_ended_stands_straight_on_the_next_visit()
    {
        Start();
        var bowl = Bowl("bowl", 2);
        bowl.receiveData.snapAxisX = Socket.ReceiveData.SnapAxisMode.PivotToSocket;
        var apple = Apple("apple", null);
        apple.PointerDown(apple.Transform.Position, 1, 0);
        // Held 0.2 beside the bowl for some frames, the picture is shifted within its item. The
        // game ends in that state, and the shift must not last into the next visit.
        for (var i = 0; i < 10; i++)
        {
            apple.PointerHold(new Vector2(2.2f, 5), 1, 0);
            Run(1);
        }

        Assert.NotEqual(0, apple.Transform.GetChild(0).LocalPosition.x);
        _game!.Quit();

        Start();
        Assert.Equal(Vector3.Zero, Find<Draggable>("apple").Transform.GetChild(0).LocalPosition);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Food_that_is_just_coming_back_is_full_grown_on_the_next_visit(bool goesToAnotherRoom)
    {
        Start();
        var apple = Apple("apple", Bowl("bowl", 2));
        Run(2);
        Eat(apple);
        // Switched on again but just three frames into its growth, the picture is not yet at full
        // size. One row leaves the room in that state first, the other ends the game at once.
        _game!.RunUntil(() => apple.GameObject.IsActive);
        Run(3);
        Assert.NotEqual(Vector3.One, apple.Transform.GetChild(0).LocalScale);
        if (goesToAnotherRoom) _game.GoTo(_game.Attic);
        _game.Quit();

        Start();
        _game.GoTo(_game.Hall);
        Assert.Equal(Vector3.One, Find<Draggable>("apple").Transform.GetChild(0).LocalScale);
    }

    /// <summary>
    /// Rounded up, so that at least the time asked for goes by.
    /// </summary>
    private static int Seconds(float seconds) => (int)MathF.Ceiling(seconds / SmallGame.Frame);

    private void Start()
    {
        _game = new SmallGame(_folder);
        _game.RunUntil(() => _game.Rooms.CurrentRoom is { IsLoaded: true } && !_game.Rooms.IsChangingRoom);
        // Things made without naming a scene go to the active one, so this puts them where the
        // room is saved.
        _game.Stage.Scenes.Active = _game.Rooms.CurrentRoom!.SaveScene!;
    }

    private void Run(int frames) => _game!.Run(frames);

    /// <summary>
    /// Looks at inactive things too, as eaten food is switched off. Single fails when two share the
    /// name, so an item that came back twice shows up here as well.
    /// </summary>
    private T Find<T>(string name) where T : Component =>
        _game!.Rooms.CurrentRoom!.SaveScene!.GetAll<T>(includeInactive: true).Single(found => found.Name == name);

    private Socket Bowl(string name, float x)
    {
        var socket = Playground.MakeSocket(name, x, 5, "bowl");
        socket.maxAcceptedItems = 1;
        return socket;
    }

    private Draggable Apple(string name, Socket? bowl, params Socket[] others)
    {
        // In a bowl the place is counted from the bowl, so 0, 0 is the bowl's own place; without
        // one the item starts at (3, 5).
        var apple = Playground.MakeItem(name, bowl is null ? 3 : 0, bowl is null ? 5 : 0, bowl.OrNull()?.Transform, floats: false, "bowl");
        apple.respawnInterval = 1;
        apple.respawnParentsIdentifiers = [.. others.Select(other => new RComponent { StoredComponent = other })];
        apple.onDestroyed += _ => _heard.Add(name + " eaten");
        apple.onRespawned += _ => _heard.Add(name + " back");
        return apple;
    }

    private static void Eat(Draggable apple) => apple.DestroyMe(forever: false, scaleDown: true, deactivate: true);
}
