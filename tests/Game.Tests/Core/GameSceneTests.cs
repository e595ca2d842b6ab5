/*
 * Drives managers, touches, blockers and sound players inside a small stage and checks what they
 * report. The test runner makes a new instance of the class for each test, so _room and its Heard
 * list start fresh. Down, Move and Up put a finger into the stage, Run plays frames, and the
 * things under test add lines to Heard, whose order is then compared. Bell builds a real Clickable
 * that logs its callbacks, Ball logs the bare IInput calls, and Spy logs the manager steps through
 * a static list that has to be set first.
 */
using Framework.Core;
using Framework.Core.Managers;
using Game.Tests.Interaction;

namespace Game.Tests.Core;

/// <summary>The runner, touches and clickables, played through the stage's own input.</summary>
public sealed class GameSceneTests : IDisposable
{
    private readonly Playground _room = new(eyeHeight: 0);

    public void Dispose() => _room.Dispose();

    [Fact]
    public void Managers_run_in_their_order_and_go_with_their_runner()
    {
        var early = DataAsset.Create<Spy>();
        early.Place = -50;
        var late = DataAsset.Create<Spy>();
        late.Place = 5;
        Spy.Heard = _room.Heard;
        ManagerRunner runner;
        // The runner is added before it has any managers. Both fields are filled while the load is
        // still open, so that they are in place when it wakes; the awake lines below depend on it.
        using (_room.Stage.Loads.Open())
        {
            runner = new GameObject("second").Add<ManagerRunner>();
            runner.instanceManagers = [late];
            runner.uniqueManagers = [early];
        }

        _room.Run(1);
        Assert.Equal(["awake -50", "awake 5", "start -50", "start 5", "update -50", "update 5", "late -50", "late 5"], _room.Heard);
        Assert.Same(early, runner.GetManager<ManagerBase>());
        // A unique manager is used itself, an instance manager through a copy. The copy is at
        // index 1 because Order 5 comes after -50.
        Assert.NotSame(late, runner.RuntimeManagers[1]);
        Assert.Null(runner.GetManager(typeof(ManagerBase)));

        var copy = runner.RuntimeManagers[1];
        Object.DestroyNow(runner.GameObject);
        _room.Run(1);
        // The variable still holds its reference, so this is true through the type's own ==, which
        // counts a destroyed object as null. Assert.Null would look at the bare reference.
        Assert.True(copy == null);
        Assert.True(early != null);
        Assert.NotSame(runner, ManagerRunner.FindManagerRunner());
    }

    [Fact]
    public void The_front_most_thing_that_is_not_passed_over_gets_the_touch()
    {
        // Larger than the one in front, so that it shows.
        ((BoxCollider2D)Bell("back", 1).clickableCollider!).Size = new Vector2(2, 2);
        var front = Bell("front", 2);
        Tap(0, 0);
        // The first tap went to front, which has the higher order. With front passed over, the
        // same spot reaches back; the tap at (9, 9) hits neither and adds nothing.
        _room.Input.shouldIgnoreIInput += Ignore;
        Tap(0, 0);
        Tap(9, 9);
        Assert.Equal(["front down", "front up", "front tap", "back down", "back up", "back tap"], _room.Heard);

        bool Ignore(IInput input, Vector2 _) => ReferenceEquals(input, front);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(5, false)]
    public void A_short_touch_is_a_tap_and_then_the_thing_rests(int frames, bool isTap)
    {
        var bell = Bell("bell", 0);
        _room.Down(0, 0);
        _room.Run(frames - 1);
        _room.Up(0, 0);
        Assert.Equal(isTap, _room.Heard.Contains("bell tap"));

        // After its release the bell rests: neither a new finger nor SimulateTap adds a line, so
        // the count stays the same until the ten frames below have passed.
        var heard = _room.Heard.Count;
        _room.Down(0, 0);
        bell.SimulateTap();
        Assert.Equal(heard, _room.Heard.Count);
        _room.Run(10);
        bell.SimulateTap();
        Assert.Equal("bell tap", _room.Heard[^1]);
    }

    [Fact]
    public void A_dropped_touch_ends_after_the_frame_where_the_finger_was()
    {
        var ball = new GameObject("ball").Add<Ball>();
        ball.Heard = _room.Heard;
        _room.Down(0, 0);
        _room.Move(0.5f, 0);
        _room.Input.DropAllInputs();
        // Dropping does not end the touch on the spot: the last line is still the hold. The
        // release follows in the next frame, at the finger's last place.
        Assert.Equal("hold (0.5, 0)", _room.Heard[^1]);
        _room.Run(1);
        Assert.Equal("up (0.5, 0) discarded", _room.Heard[^1]);
        Assert.Equal(0, _room.Input.InputsCount);
    }

    [Fact]
    public void A_new_touch_ends_what_the_same_finger_still_seemed_to_hold()
    {
        var ball = new GameObject("ball").Add<Ball>();
        ball.Heard = _room.Heard;
        _room.Down(0, 0);
        _room.Input.ToggleInputs(false, drop: false);
        _room.Up(0, 0);
        _room.Input.ToggleInputs(true, drop: false);
        Assert.Equal(1, _room.Input.InputsCount);

        _room.Down(5, 5);
        // The old touch ends at its own last place, (0, 0), not at (5, 5). The ball is not under
        // the new place, so it gets no second down.
        Assert.Equal(["down (0, 0)", "up (0, 0) discarded"], _room.Heard);
    }

    [Fact]
    public void A_touch_can_be_handed_on()
    {
        var (first, second) = (new GameObject("first").Add<Ball>(), new GameObject("second").Add<Ball>());
        (first.Heard, second.Heard) = (_room.Heard, _room.Heard);
        second.Transform.Position = new Vector3(50, 0);
        Assert.False(_room.Input.SwitchInput(first, second, Vector3.Zero));
        _room.Down(0, 0);
        Assert.True(_room.Input.SwitchInput(first, second, new Vector3(1, 1)));
        _room.Up(0, 0);
        // First gets a discarded release, second a down at the point passed in. The real release
        // then goes to second, although it stands 50 away from the finger.
        Assert.Equal(["down (0, 0)", "up (0, 0) discarded", "down (1, 1)", "up (0, 0)"], _room.Heard);
    }

    [Fact]
    public void A_wholly_covered_thing_is_hidden_from_touches()
    {
        var curtain = Bell("curtain", 5);
        ((BoxCollider2D)curtain.clickableCollider!).Size = new Vector2(4, 4);
        var behind = Bell("behind", 1);
        IBlocker[] Sorted() => IBlockerExtensions.GetSortedBlockers([behind, curtain]);
        Assert.Equal([curtain], Sorted());

        curtain.shouldBlockInputBehind += static _ => false;
        Assert.Equal([curtain, behind], Sorted());
    }

    /// <summary>Otherwise the bag itself would lie before its inside, and hide it.</summary>
    [Fact]
    public void Of_a_box_and_a_bag_that_stand_level_the_bag_is_in_front_with_all_that_is_in_it()
    {
        var (box, bag) = (Bell("box", 5), Bell("bag", 5));
        var (full, goods, inside) = (Bell("full", 0), Bell("goods", 1), Bell("inside", 0));
        full.Transform.SetParent(box.Transform);
        goods.Transform.SetParent(full.Transform);
        inside.Transform.SetParent(bag.Transform);
        ((BoxCollider2D)goods.clickableCollider!).Size = new Vector2(2, 2);
        ((BoxCollider2D)inside.clickableCollider!).Size = new Vector2(0.5f, 0.5f);
        // Goods has a higher order of its own (1) than inside (0), yet comes last, since inside is
        // ranked with its bag. The sizes grow towards the back, so that none is wholly covered and
        // left out.
        Assert.Equal([inside, bag, goods], IBlockerExtensions.GetSortedBlockers([bag, goods, inside]));
    }

    [Fact]
    public void Sounds_overlap_and_players_come_back_clean()
    {
        var sounds = SoundManager.GetSoundManager()!;
        // It lasts one second, 44100 samples at 44100 per second; at pitch 2 the first player is
        // through in half that time.
        var clip = new AudioClip("ding", 44100, 1, 44100);
        var first = sounds.Play(clip)!;
        var ends = 0;
        first.OnSoundEnd += _ => ends++;
        first.Pitch = 2;
        var second = sounds.Play(clip, delay: 0.5f)!;
        Assert.NotSame(first, second);
        Assert.NotSame(second, sounds.Play(clip));

        _room.Run(70);
        Assert.Equal(1, ends);
        Assert.Same(first, sounds.Play(clip));
        Assert.Equal(1, first.Pitch);
        Assert.Null(sounds.Play((AudioClip?)null));

        // A guest's sound is unpacked anew for each visit.
        var again = new AudioClip("ding", 44100, 1, 44100);
        Assert.Same(second, sounds.Play(again));
        Assert.Same(again, second.Source!.Clip);
        Assert.NotSame(sounds.Allocate(clip, true, false, null), sounds.Allocate(clip, true, false, null));
    }

    [Fact]
    public void A_click_sounds_from_its_own_place_whoever_has_had_the_player_meanwhile()
    {
        var clip = new AudioClip("ding", 4410, 1, 44100);
        var bell = Bell("bell", 0);
        bell.clickSound = clip;
        Tap(0, 0);
        var first = bell.AudioController;
        _room.Run(10);

        var farAway = new GameObject("far away").Transform;
        farAway.Position = new Vector3(40, 0);
        var lent = SoundManager.GetSoundManager()!.Play(clip, volume: 0.9f, is3D: true, target: farAway)!;
        Assert.Same(first, lent);
        lent.FadeOut(5);
        _room.Run(10);
        // The borrower still holds the player and changes it late. Its parent, its volume of 0.9,
        // its fade and its loop must not reach the bell's next click.
        lent.Loop = true;

        _room.Down(0, 0);
        var player = bell.AudioController!;
        Assert.Equal((bell.Transform, 1f, false, true), (player.Parent, player.Volume, player.Loop, player.IsPlaying));
    }

    private Clickable Bell(string name, int order)
    {
        // Built switched off, so that the bell has its collider and sorting group when it wakes.
        var thing = new GameObject(name) { IsActive = false };
        var bell = thing.Add<Clickable>();
        bell.sortingGroup = thing.Add<SortingGroup>();
        bell.sortingGroup.SortingOrder = order;
        var area = thing.Add<BoxCollider2D>();
        area.IsTrigger = true;
        bell.clickableCollider = area;
        bell.onPointerDown += _ => _room.Heard.Add(name + " down");
        bell.onPointerUp += _ => _room.Heard.Add(name + " up");
        bell.onPointerTap += _ => _room.Heard.Add(name + " tap");
        thing.SetActive(true);
        return bell;
    }

    private void Tap(float x, float y)
    {
        _room.Down(x, y);
        _room.Up(x, y);
        // Lets the thing's rest pass, or a second tap on it would go unheard.
        _room.Run(10);
    }

    public class Spy : ManagerBase
    {
        public int Place;

        /// <summary>
        /// Static, so that the runner's copy of an instance manager, which a test cannot reach
        /// beforehand, writes to the same list. It keeps the last list it was given until another
        /// is set.
        /// </summary>
        public static List<string> Heard = [];

        public override int Order => Place;

        public override void HandleAwake(ManagerRunner runner) => Heard.Add($"awake {Place}");

        public override void HandleStart(ManagerRunner runner) => Heard.Add($"start {Place}");

        public override void HandleUpdate(ManagerRunner runner) => Heard.Add($"update {Place}");

        public override void HandleLateUpdate(ManagerRunner runner) => Heard.Add($"late {Place}");
    }

    [NotSaved]
    public class Ball : Behaviour, IInput, IBlocker
    {
        public List<string> Heard = [];

        private Collider2D? _area;

        public void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex) => Heard.Add($"down {worldPosition}");

        public void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded) =>
            Heard.Add($"up {worldPosition}{(discarded ? " discarded" : "")}");

        public void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex) => Heard.Add($"hold {worldPosition}");

        public bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) => true;

        public SortingGroup GetSortingGroup() => GameObject.GetOrAdd<SortingGroup>();

        public Collider2D? GetCollider() => _area;

        public bool CanBlock(IBlocker toBlock) => true;

        public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers) => true;

        public bool IsValidBlocker() => true;

        /// <summary>
        /// Creates the collider along with the component, so Add&lt;Ball&gt;() is enough for a
        /// thing that can be touched. The sorting group is added when it is first asked for.
        /// </summary>
        protected override void WhenCreated()
        {
            var box = GameObject.Add<BoxCollider2D>();
            box.IsTrigger = true;
            _area = box;
        }
    }
}
