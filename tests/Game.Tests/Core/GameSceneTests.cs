using Framework;
using Framework.Core;
using Framework.Core.Managers;

namespace Game.Tests.Core;

/// <summary>The runner, touches and clickables, played through the stage's own input.</summary>
public sealed class GameSceneTests : IDisposable
{
    private const float Frame = 1 / 30f;

    private readonly Stage _stage = new();
    private readonly InputManager _input;
    private readonly List<string> _heard = [];

    public GameSceneTests()
    {
        GameSetup.Apply();
        var camera = new GameObject("eye") { Label = Camera.MainLabel }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        using (_stage.Loads.Open())
        {
            new GameObject("runner").Add<ManagerRunner>().instanceManagers = [DataAsset.Create<SoundManager>(), DataAsset.Create<InputManager>()];
        }

        _input = ManagerRunner.FindManagerRunner()!.GetManager<InputManager>()!;
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Managers_run_in_their_order_and_go_with_their_runner()
    {
        var early = DataAsset.Create<Spy>();
        early.Place = -50;
        var late = DataAsset.Create<Spy>();
        late.Place = 5;
        Spy.Heard = _heard;
        ManagerRunner runner;
        using (_stage.Loads.Open())
        {
            runner = new GameObject("second").Add<ManagerRunner>();
            runner.instanceManagers = [late];
            runner.uniqueManagers = [early];
        }

        _stage.RunFrame(Frame);
        Assert.Equal(["awake -50", "awake 5", "start -50", "start 5", "update -50", "update 5", "late -50", "late 5"], _heard);
        Assert.Same(early, runner.GetManager<ManagerBase>());
        Assert.NotSame(late, runner.RuntimeManagers[1]);
        Assert.Null(runner.GetManager(typeof(ManagerBase)));

        var copy = runner.RuntimeManagers[1];
        Object.DestroyNow(runner.GameObject);
        _stage.RunFrame(Frame);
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
        _input.shouldIgnoreIInput += Ignore;
        Tap(0, 0);
        Tap(9, 9);
        Assert.Equal(["front down", "front up", "front tap", "back down", "back up", "back tap"], _heard);

        bool Ignore(IInput input, Vector2 _) => ReferenceEquals(input, front);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(5, false)]
    public void A_short_touch_is_a_tap_and_then_the_thing_rests(int frames, bool isTap)
    {
        var bell = Bell("bell", 0);
        Touch(InputEvent.Down(1, At(0, 0)));
        Run(frames - 1);
        Touch(InputEvent.Up(1, At(0, 0)));
        Assert.Equal(isTap, _heard.Contains("bell tap"));

        var heard = _heard.Count;
        Touch(InputEvent.Down(1, At(0, 0)));
        bell.SimulateTap();
        Assert.Equal(heard, _heard.Count);
        Run(10);
        bell.SimulateTap();
        Assert.Equal("bell tap", _heard[^1]);
    }

    [Fact]
    public void A_dropped_touch_ends_after_the_frame_where_the_finger_was()
    {
        var ball = new GameObject("ball").Add<Ball>();
        ball.Heard = _heard;
        Touch(InputEvent.Down(1, At(0, 0)));
        Touch(InputEvent.Move(1, At(0.5f, 0)));
        _input.DropAllInputs();
        Assert.Equal("hold (0.5, 0)", _heard[^1]);
        Run(1);
        Assert.Equal("up (0.5, 0) discarded", _heard[^1]);
        Assert.Equal(0, _input.InputsCount);
    }

    [Fact]
    public void A_new_touch_ends_what_the_same_finger_still_seemed_to_hold()
    {
        var ball = new GameObject("ball").Add<Ball>();
        ball.Heard = _heard;
        Touch(InputEvent.Down(1, At(0, 0)));
        _input.ToggleInputs(false, drop: false);
        Touch(InputEvent.Up(1, At(0, 0)));
        _input.ToggleInputs(true, drop: false);
        Assert.Equal(1, _input.InputsCount);

        Touch(InputEvent.Down(1, At(5, 5)));
        Assert.Equal(["down (0, 0)", "up (0, 0) discarded"], _heard);
    }

    [Fact]
    public void A_touch_can_be_handed_on()
    {
        var (first, second) = (new GameObject("first").Add<Ball>(), new GameObject("second").Add<Ball>());
        (first.Heard, second.Heard) = (_heard, _heard);
        second.Transform.Position = new Vector3(50, 0);
        Assert.False(_input.SwitchInput(first, second, Vector3.Zero));
        Touch(InputEvent.Down(1, At(0, 0)));
        Assert.True(_input.SwitchInput(first, second, new Vector3(1, 1)));
        Touch(InputEvent.Up(1, At(0, 0)));
        Assert.Equal(["down (0, 0)", "up (0, 0) discarded", "down (1, 1)", "up (0, 0)"], _heard);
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

    [Fact]
    public void Sounds_overlap_and_players_come_back_clean()
    {
        var sounds = SoundManager.GetSoundManager()!;
        var clip = new AudioClip("ding", 44100, 1, 44100);
        var first = sounds.Play(clip)!;
        var ends = 0;
        first.OnSoundEnd += _ => ends++;
        first.Pitch = 2;
        var second = sounds.Play(clip, delay: 0.5f)!;
        Assert.NotSame(first, second);
        Assert.NotSame(second, sounds.Play(clip));

        for (var i = 0; i < 70; i++) _stage.RunFrame(Frame);
        Assert.Equal(1, ends);
        Assert.Same(first, sounds.Play(clip));
        Assert.Equal(1, first.Pitch);
        Assert.Null(sounds.Play((AudioClip?)null));
        Assert.NotSame(sounds.Allocate(clip, true, false, null), sounds.Allocate(clip, true, false, null));
    }

    private Clickable Bell(string name, int order)
    {
        var thing = new GameObject(name) { IsActive = false };
        var bell = thing.Add<Clickable>();
        bell.sortingGroup = thing.Add<SortingGroup>();
        bell.sortingGroup.SortingOrder = order;
        var area = thing.Add<BoxCollider2D>();
        area.IsTrigger = true;
        bell.clickableCollider = area;
        bell.onPointerDown += _ => _heard.Add(name + " down");
        bell.onPointerUp += _ => _heard.Add(name + " up");
        bell.onPointerTap += _ => _heard.Add(name + " tap");
        thing.SetActive(true);
        return bell;
    }

    private Vector2 At(float x, float y) => Camera.Main!.WorldToScreen(new Vector3(x, y));

    private void Tap(float x, float y)
    {
        Touch(InputEvent.Down(1, At(x, y)));
        Touch(InputEvent.Up(1, At(x, y)));
        Run(10);
    }

    private void Touch(InputEvent input)
    {
        _stage.Input.Post(input);
        Run(1);
    }

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++) _stage.RunFrame(Frame);
    }

    public class Spy : ManagerBase
    {
        public int Place;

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

        public bool CanBeBlockedBy(IBlocker[] blockers) => true;

        public bool IsValidBlocker() => true;

        protected override void WhenCreated()
        {
            var box = GameObject.Add<BoxCollider2D>();
            box.IsTrigger = true;
            _area = box;
        }
    }
}
