/*
 * Puts game objects on a fresh Stage and lets one component meddle from inside its own life-cycle
 * hook: destroying, moving, creating or switching things while the engine is still walking over
 * them. The nested Meddler logs each hook as a word and runs its action when that word equals
 * When; the static Add attaches one and arms it. Tests then read the log of a bystander, since a
 * missed or doubled turn shows up there as a missing or extra word. Where only later behaviour
 * counts, Forget empties the log first and a further frame or unload fills it again.
 */
namespace Platform.Tests.Objects;

/// <summary>Hooks may take apart what they belong to: nobody else misses a turn, nothing is left behind, and the stage goes on.</summary>
public sealed class MeddlingHookTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("created", "created enabled disabled destroyed")]
    [InlineData("enabled", "created enabled disabled destroyed")]
    [InlineData("disabled", "created enabled disabled destroyed")]
    [InlineData("children", "created enabled children disabled destroyed")]
    public void Who_removes_itself_takes_no_turn_from_its_neighbour(string when, string story)
    {
        // The thing starts switched off because Add arms the meddler only after attaching it; a
        // hook that ran during attachment would find When still empty and do nothing.
        var thing = new GameObject("thing") { IsActive = false };
        Add(thing, when, Object.DestroyNow);
        var neighbour = Add(thing);
        thing.SetActive(true);
        // Only this case gives the thing a child, which is why only its story holds the word
        // "children", between enabled and disabled.
        if (when == "children") new GameObject("child", thing.Transform);
        thing.SetActive(false);
        // Counted after switching off, so that the "disabled" case has had its chance to remove
        // itself too. A meddler that stayed would make three.
        Assert.Equal(2, thing.Components.Count);

        Object.DestroyNow(thing);
        Assert.Equal(story, neighbour.Story);
    }

    [Fact]
    public void Who_switches_its_thing_on_again_leaves_no_neighbour_switched_off()
    {
        var thing = new GameObject("thing");
        Add(thing, "disabled", self => self.GameObject.SetActive(true));
        var neighbour = Add(thing);
        thing.SetActive(false);

        // The log is emptied because the order of switching off and on again does not matter here.
        // What counts is that the neighbour gets its frame turn, which shows it ended up enabled.
        neighbour.Forget();
        _stage.RunFrame(0.1f);
        Assert.Equal("frame", neighbour.Story);
    }

    [Theory]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void A_child_that_leaves_in_time_outlives_its_parent(string when)
    {
        var home = new GameObject("home", _stage.Scenes.Create("new"));
        var parent = new GameObject("parent");
        var child = Add(new GameObject("child", parent.Transform));
        // The move happens while the parent is being taken apart, so the list of children must be
        // read again after the hooks, not taken from a copy made before them.
        Add(parent, when, _ => child.Transform.SetParent(home.Transform));
        Object.DestroyNow(parent);

        child.Forget();
        _stage.RunFrame(0.1f);
        Assert.Equal("frame", child.Story);
        // Unloading the other scene ends the child, which proves that SetParent carried it into
        // the new parent's scene as well as below a new parent.
        _stage.Scenes.Unload(home.Scene);
        Assert.Equal("frame disabled destroyed", child.Story);
    }

    [Fact]
    public void Who_is_being_destroyed_goes_nowhere_and_is_told_so()
    {
        var told = Complaints.Expect(nameof(InvalidOperationException));
        var home = new GameObject("home", _stage.Scenes.Create("new"));
        var thing = new GameObject("thing");
        // A child may still leave a dying parent, but the dying thing itself may not move. The
        // refusal arrives as one expected complaint and does not break out of DestroyNow, or the
        // test would end there.
        Add(thing, "destroyed", self => self.Transform.SetParent(home.Transform));
        Object.DestroyNow(thing);

        Assert.Equal(0, home.Transform.ChildCount);
        Assert.Single(told);
        _stage.Scenes.Unload(home.Scene);
    }

    [Theory]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void Who_destroys_its_parent_goes_with_it_once(string when)
    {
        var parent = new GameObject("parent");
        var child = new GameObject("child", parent.Transform);
        var below = Add(new GameObject("below", child.Transform));
        var meddler = Add(child, when, _ => Object.DestroyNow(parent));
        var sibling = Add(new GameObject("sibling", parent.Transform));
        // Destruction starts at the middle of the tree and then spreads upwards from the hook, so
        // the child is reached twice: by its own removal and by that of its parent.
        Object.Destroy(child);
        _stage.RunFrame(0.1f);

        // Only the end is compared, which leaves room for a frame turn before it. A second
        // destroyed hook straight after the first would end in "destroyed destroyed" and fail.
        foreach (var one in new[] { below, meddler, sibling }) Assert.EndsWith("disabled destroyed", one.Story);
        // The variable still holds the reference; the comparison is true because a destroyed
        // object counts as equal to null.
        Assert.True(parent == null);
        // One more frame, without an assertion, would throw if destroyed objects were still queued
        // for a turn.
        _stage.RunFrame(0.1f);
    }

    [Theory]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void What_is_hung_below_a_dying_thing_goes_with_it(string when)
    {
        var parent = new GameObject("parent");
        var moved = Add(new GameObject("moved"));
        GameObject? made = null;
        Add(parent, when, self =>
        {
            made = new GameObject("made", self.Transform);
            moved.Transform.SetParent(self.Transform);
        });
        Object.DestroyNow(parent);

        Assert.True(made == null);
        Assert.Equal("created enabled disabled destroyed", moved.Story);
        // The moved thing was a root of the active scene before, so an empty list shows that
        // neither it nor the parent was left there.
        Assert.Empty(_stage.Scenes.Active.Roots);
    }

    [Fact]
    public void A_scene_can_be_unloaded_by_one_of_its_dying_things()
    {
        var scene = _stage.Scenes.Create("room");
        var dying = new GameObject("dying", scene);
        // The unload runs nested inside DestroyNow and meets an object that is already halfway
        // gone, besides the untouched one.
        Add(dying, "destroyed", _ => _stage.Scenes.Unload(scene));
        var other = Add(new GameObject("other", scene));
        Object.DestroyNow(dying);

        Assert.Equal("created enabled disabled destroyed", other.Story);
        Assert.False(scene.IsValid);
        Assert.Empty(scene.Roots);
    }

    [Fact]
    public void A_scene_ends_though_its_things_come_back_whenever_they_are_destroyed()
    {
        var scene = _stage.Scenes.Create("room");
        Return(null);
        _stage.Scenes.Unload(scene);
        Assert.Empty(scene.Roots);

        // Return hands itself on as the action, so each destroyed weed plants another in the same
        // scene. An unload that simply repeated until no roots were left would never finish. The
        // parameter is there only to fit the delegate.
        void Return(Behaviour? _) => Add(new GameObject("weed", scene), "destroyed", Return);
    }

    [Fact]
    public void A_component_that_switches_itself_on_while_it_goes_is_gone()
    {
        var thing = new GameObject("thing");
        // The tuple is assigned from left to right, so Enabled goes to false and then to true.
        // That makes the second assignment a real change, whatever the flag held during the hook.
        var stubborn = Add(thing, "disabled", self => (self.Enabled, self.Enabled) = (false, true));
        Object.DestroyNow(stubborn);
        stubborn.Forget();
        _stage.RunFrame(0.1f);
        Assert.Equal("", stubborn.Story);
    }

    [Fact]
    public void What_is_hung_below_a_sibling_that_has_had_its_turn_goes_too()
    {
        var parent = new GameObject("parent");
        var first = new GameObject("first", parent.Transform);
        var moved = Add(new GameObject("moved"));
        // The first child has already been dealt with when the second one hangs something below
        // it, so a single pass over the children would leave the moved thing behind.
        Add(new GameObject("second", parent.Transform), "destroyed", _ => moved.Transform.SetParent(first.Transform));
        Object.DestroyNow(parent);
        Assert.Equal("created enabled disabled destroyed", moved.Story);
    }

    private static Meddler Add(GameObject thing, string when = "", Action<Behaviour>? act = null)
    {
        // The part is attached first and armed afterwards, so hooks that run within this call are
        // logged but trigger no action.
        var part = thing.Add<Meddler>();
        (part.When, part.Act) = (when, act);
        return part;
    }

    /// <summary>Keeps count of its hooks, and does something in one of them.</summary>
    public class Meddler : Behaviour
    {
        private readonly List<string> _story = [];

        /// <summary>
        /// Empty matches none of the words told below, so an unarmed Meddler only keeps its log.
        /// </summary>
        public string When = "";
        public Action<Behaviour>? Act;

        public string Story => string.Join(' ', _story);

        public void Forget() => _story.Clear();

        protected override void WhenCreated() => Tell("created");

        protected override void WhenEnabled() => Tell("enabled");

        protected override void WhenFrame() => Tell("frame");

        protected override void WhenChildrenChanged() => Tell("children");

        protected override void WhenDisabled() => Tell("disabled");

        protected override void WhenDestroyed() => Tell("destroyed");

        private void Tell(string word)
        {
            // The word is logged before the action runs, so the story stays in hook order even
            // when the action sets off further hooks on this same component.
            _story.Add(word);
            if (word == When) Act?.Invoke(this);
        }
    }
}
