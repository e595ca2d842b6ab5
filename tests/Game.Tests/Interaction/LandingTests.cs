/*
 * Checks the sounds, landing events, eating and touch handling of the framework by playing short
 * scenes in a Playground. A test builds surfaces, items or sockets, moves them with simulated
 * touches, lets frames pass and compares what was collected. The results come from three places:
 * the room's Heard list, which Spy and Watcher write into, the audio players found by Playing, and
 * the state of the objects themselves. Hear empties the list, so a second call in a test reports
 * only what came after the first.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Interaction;

/// <summary>What is heard and seen when things land, are eaten, or are watched by others.</summary>
public sealed class LandingTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each row starts in its own
    /// room, and Dispose takes it down afterwards.
    /// </summary>
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>On the area of a surface a thing is both placed and dropped.</summary>
    [Theory]
    [InlineData(ColliderMaterialEntity.TriggerType.DroppedAndPlaced, "placed, dropped")]
    [InlineData(ColliderMaterialEntity.TriggerType.Dropped, "dropped")]
    [InlineData(ColliderMaterialEntity.TriggerType.Placed, "placed")]
    public void A_material_answers_the_landings_it_is_for(ColliderMaterialEntity.TriggerType type, string heard)
    {
        // The carpet spans x -4 to 4 and y 1 to 5, so the ball let go at (1, 3) lands well inside
        // it, while its start at (-2, 8) is outside.
        var carpet = _room.Carpet("carpet", 0, 3, 8, 4);
        var entity = Cover(carpet, "rustle", type);
        var spy = carpet.GameObject.Add<Spy>();
        spy.Heard = _room.Heard;
        entity.Placed.listeners = [new() { targetObject = spy, methodName = nameof(Spy.HearPlaced) }];
        entity.Dropped.listeners = [new() { targetObject = spy, methodName = nameof(Spy.HearDropped) }];
        _room.Item("ball", -2, 8, floats: true).ignoreGravity = false;
        _room.Run(2);
        _room.Carry(-2, 8, 1, 3);
        Assert.Equal(heard, _room.Hear());
    }

    [Fact]
    public void Ground_that_wants_to_be_heard_alone_mutes_the_thing_for_that_landing_only()
    {
        // The boards span x -5 to -1 and 1 to 5 with a gap between them, so the cup's x alone
        // decides which one it lands on.
        Cover(_room.Shelf("metal", -3, 3), "clang", ColliderMaterialEntity.TriggerType.Dropped).socketMaterial!.overrideDropSound = true;
        _room.Shelf("wood", 3, 3);
        var cup = _room.Item("cup", -3, 3.5f);
        (cup.dropSound, cup.customDropSound) = (DefaultDropSounds.Custom, Clip("clink"));
        _room.Run(20);
        // The cup starts with its lower side on the board, at 3.5 - 0.5 = 3, and settling there
        // must not count as a landing.
        Assert.Equal("", Playing());

        _room.Carry(-3, 3.5f, -3, 6);
        _room.Run(25);
        Assert.Equal("clang", Playing());
        // 60 frames are two seconds and a clip lasts one, so "clang" has ended before the next
        // landing is listened to.
        _room.Run(60);
        _room.Carry(-3, 3.5f, 3, 6);
        _room.Run(25);
        Assert.Equal("clink", Playing());
    }

    [Fact]
    public void What_comes_down_turned_lands_once()
    {
        _room.Shelf("floor", 0, 1, width: 10);
        var pod = _room.Item("pod", 0, 4);
        var landings = 0;
        pod.fellDown += (_, _) => landings++;
        // Tilting the pod lets one of its corners touch first, and straightening up afterwards
        // must not raise fellDown again.
        pod.Transform.Rotation = Quaternion.AboutZ(-40);
        _room.Run(60);
        Assert.Equal((1, false), (landings, pod.IsFalling));
    }

    [Fact]
    public void What_a_room_opens_with_below_the_ground_comes_back_up()
    {
        _room.Shelf("floor", 0, 1, width: 10);
        // The floor spans x -5 to 5 with its top at 1, so this start is both under it and beside
        // it. The item has to come back in height and in x.
        var lost = _room.Item("lost", 8, -5);
        _room.Run(90);
        Assert.InRange(lost.GetLowestPoint, 0.9f, 1.2f);
        Assert.InRange(lost.Transform.Position.x, -5, 5);
    }

    [Fact]
    public void A_mouth_eats_what_it_gets_and_all_that_hangs_on_it()
    {
        Complaints.Expect("no original parent");
        var mouth = _room.Socket("mouth", 3, 5, "mouth");
        mouth.GameObject.Add<SocketDestroyOnReceive>().OnItemBeforeDestroyed += item => _room.Heard.Add(item.Name);
        var cake = _room.Item("cake", 0, 5, floats: true, fits: "mouth");
        _room.Item("cherry", 0, 0.2f, cake.Transform, floats: true);
        // The cherry sits at y 5.2 and its touch area starts at 4.7, while the cake's starts at
        // 4.5. Pressing at 4.6 therefore grabs the cake and not the cherry.
        _room.Carry(0, 4.6f, 3, 4.6f);
        _room.Run(10);
        Assert.Equal("cake, cherry", _room.Hear());
        Assert.False(cake.GameObject.IsActive);
        Assert.Equal(0, mouth.Count);
    }

    [Fact]
    public void A_watcher_that_is_off_hears_the_one_event_that_is_forced()
    {
        var ball = _room.Item("ball", 0, 5, floats: true);
        var watcher = new GameObject("watcher", ball.Transform).Add<Watcher>();
        watcher.Heard = _room.Heard;
        watcher.Enabled = false;
        _room.Down(0, 5);
        Assert.Equal("", _room.Hear());
        watcher.forceNextEvent = true;
        // Three frames of holding yield a single "hold", because the flag lets one event through
        // and the watcher is still off for the others.
        _room.Run(3);
        Assert.Equal("hold", _room.Hear());
        watcher.Enabled = true;
        _room.Up(0, 5);
        Assert.Equal("up", _room.Hear());
    }

    [Fact]
    public void Touches_pass_by_the_things_of_a_socket_that_says_so()
    {
        var plate = _room.Socket("plate", 3, 5, "plate");
        var cake = _room.Item("cake", 3, 5, floats: true, fits: "plate");
        plate.HoldMe(cake.GameObject);
        var ignorer = plate.GameObject.Add<ClickIgnorer>();
        ignorer.colliders = [plate.zone!.zoneCollider!];
        // The ignorer gets one frame before the first query, whereas switching it off below must
        // show without a frame in between.
        _room.Run(1);
        Assert.Null(_room.Input.GetObjectAtPosition(new Vector2(3, 5)));
        ignorer.Enabled = false;
        Assert.Same(cake, _room.Input.GetObjectAtPosition(new Vector2(3, 5)));
    }

    /// <summary>
    /// Length and rate are both 44100, which makes a clip of one second. Waits in the tests count
    /// on that.
    /// </summary>
    private static AudioClip Clip(string name) => new(name, 44100, 1, 44100);

    private static ColliderMaterialEntity Cover(PlacementCollider surface, string sound, ColliderMaterialEntity.TriggerType type)
    {
        var material = DataAsset.Create<ColliderMaterial>();
        (material.triggerType, material.audioClips, material.gameObjects) = (type, [Clip(sound)], [new GameObject("dust")]);
        var entity = surface.GameObject.Add<ColliderMaterialEntity>();
        entity.socketMaterial = material;
        return entity;
    }

    /// <summary>
    /// Sorting by name keeps the result independent of the order in which the scene lists its
    /// players. With nothing playing it is an empty string.
    /// </summary>
    private string Playing() => string.Join(", ", _room.Stage.Scenes.Active.GetAll<AudioController>()
        .Where(static player => player.IsPlaying).Select(static player => player.Source!.Clip!.Name).Order());

    /// <summary>
    /// The listeners find these methods by the name given in methodName, so they have to stay
    /// public and without parameters. Heard must be pointed at the room's list, or the entries stay
    /// in the spy's own.
    /// </summary>
    [NotSaved]
    public class Spy : Component
    {
        public List<string> Heard = [];

        public void HearPlaced() => Heard.Add("placed");

        public void HearDropped() => Heard.Add("dropped");
    }

    [NotSaved]
    public class Watcher : DraggableEventSubscriber
    {
        public List<string> Heard = [];

        protected override void OnPointerDown(DownInputData inputData) => Heard.Add("down");

        protected override void OnPointerHold(HoldInputData inputData) => Heard.Add("hold");

        protected override void OnPointerUp(UpInputData inputData) => Heard.Add("up");
    }
}
