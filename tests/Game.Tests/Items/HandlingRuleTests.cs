/*
 * Tries a shoe on two foot sockets, left and right, and checks its preview, its twin, its poses
 * and its limits there. The constructor builds the sockets and the shoe; a test then adds the
 * component it is about and moves the finger with HoldOverTheLeftFoot and MoveAway. Results are
 * mostly read through Shown, which names the active children of a socket or of the shoe's look.
 * Components have to be added before the hover, because its first step is to let the playground
 * run.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Interaction;
using Context = Framework.Extensions.DraggableContextualObject.Module.Type;

namespace Game.Tests.Items;

/// <summary>The settings of previews, pairs, poses and families that no room uses yet.</summary>
public sealed class HandlingRuleTests : IDisposable
{
    private readonly Playground _ground = new();
    private readonly Socket _left;
    private readonly Socket _right;
    private readonly Draggable _shoe;

    public HandlingRuleTests()
    {
        // Gives both sockets a common parent with another above it, so that the case with nth = 2
        // has two levels to climb.
        var legs = new GameObject("legs", new GameObject("body").Transform).Transform;
        (_left, _right) = (_ground.Socket("left", 0, 3, "foot"), _ground.Socket("right", -3, 3, "foot"));
        _left.Transform.SetParent(legs);
        _right.Transform.SetParent(legs);
        _shoe = Item("shoe", 3, 3);
    }

    public void Dispose() => _ground.Dispose();

    [Theory]
    [InlineData(DraggablePreview.SelectParent.SocketParent, null, "shoe")]
    [InlineData(DraggablePreview.SelectParent.NthParent, null, "shoe")]
    [InlineData(DraggablePreview.SelectParent.Unique, "thing", "thing")]
    [InlineData(DraggablePreview.SelectParent.Unique, "picture", "picture")]
    public void A_preview_sits_in_the_socket_whatever_it_is_made_of(DraggablePreview.SelectParent parent, string? substitute, string shown)
    {
        // With hideOthers off the preview is named "shoe(Preview)"; the pair test below, which
        // leaves it at its default, gets a further "(HideOthers)".
        var preview = _shoe.GameObject.Add<DraggablePreview>();
        (preview.selectParent, preview.nth, preview.hideOthers) = (parent, 2, false);
        if (substitute is not null)
        {
            var model = substitute == "thing" ? Item(substitute, 0, 0, _shoe.Transform).GameObject : new GameObject(substitute, _shoe.Transform);
            // The model is switched off beforehand, yet its preview must be active, or Shown would
            // not list it.
            model.SetActive(false);
            (preview.previewType, preview.customClone) = (DraggablePreview.PreviewType.Custom, model.Transform);
        }

        HoldOverTheLeftFoot();
        Assert.Equal(shown + "(Preview)", Shown(_left));
        Assert.InRange(_left.Transform.GetChild(0).LocalPosition.Length, 0, 0.01f);

        MoveAway();
        // ChildCount is used instead of Shown so that a preview merely switched off and left in
        // the socket would fail.
        Assert.Equal((0, 0), (_left.Transform.ChildCount, _left.Count));
    }

    [Fact]
    public void The_preview_of_a_pair_stands_in_for_both_that_are_worn()
    {
        MakePair(_shoe);
        _shoe.GameObject.Add<DraggablePreview>();
        // The boots are put on first: the carried one goes to the left foot and its clone to the
        // right. Both must vanish while the shoe hovers and return when it leaves.
        var boot = Item("boot", 5, 5);
        MakePair(boot);
        _ground.Run(1);
        _ground.Carry(5, 5, 0, 3);
        _ground.Run(10);

        HoldOverTheLeftFoot();
        Assert.Equal(("shoe(Preview)(HideOthers)", "shoe(Preview)(HideOthers)(Clone)"), (Shown(_left), Shown(_right)));

        MoveAway();
        Assert.Equal(("boot", "boot(Clone)"), (Shown(_left), Shown(_right)));
    }

    [Fact]
    public void Further_copies_of_a_twin_are_neither_listed_nor_held()
    {
        var pair = MakePair(_shoe);
        _ground.Run(1);
        _ground.Carry(3, 3, 0, 3);
        _ground.Run(10);
        // The twin already exists by now, so this asks for one too many. The extra copy does
        // become a second child of the right socket, but the clone list and the socket's count
        // both stay at 1.
        pair.InstantiateClones();
        _ground.Run(2);
        Assert.Equal((1, 1, 2), (pair.clones.Count, _right.Count, _right.Transform.ChildCount));
    }

    [Fact]
    public void Poses_are_shown_over_a_socket_on_request_and_by_number()
    {
        var look = _shoe.Transform.GetChild(0);
        var poses = _shoe.GameObject.Add<DraggableContextualObject>();
        // Makes one module for each context, with a target named after it, so that the name Shown
        // returns is the pose on display.
        poses.modules = [.. Enum.GetValues<Context>().Select(type => new DraggableContextualObject.Module { type = type, target = [new GameObject($"{type}", look).Transform] })];

        HoldOverTheLeftFoot();
        Assert.Equal("OverSocket", Shown(look));
        MoveAway();
        Assert.Equal("InHand", Shown(look));
        poses.RefreshModules();
        Assert.Equal("Special", Shown(look));
        // Zero is asked for without force and 7 with it; after both calls Default must be the one
        // pose on show.
        poses.SetContext(0, force: false);
        poses.SetContext(7, force: true);
        Assert.Equal("Default", Shown(look));
    }

    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1, true, false)]
    [InlineData(1, false, true)]
    public void A_thing_that_takes_no_place_leaves_the_limit_as_it_was(int limit, bool onlyHovers, bool isTaken)
    {
        // Set to 2 so that a changed limit would be noticed at the end. In the last case the shoe
        // is a child of the socket and still not counted: taken, count 0, limit 2.
        _left.maxAcceptedItems = 2;
        _shoe.Get<DraggableSocketHandler>()!.tagData[0].hoverOnly = onlyHovers;
        var exclusive = _shoe.GameObject.Add<DraggableSocketExclusive>();
        (exclusive.limit, exclusive.outOfSocket, exclusive.socketTags) = (limit, true, [_ground.Tag("foot")]);

        HoldOverTheLeftFoot();
        _ground.Up(0, 3);
        _ground.Run(10);
        Assert.Equal((isTaken, 0, 2), (Shown(_left) == "shoe", _left.Count, _left.maxAcceptedItems));
    }

    /// <summary>
    /// Lists direct children in child order and skips inactive ones; with none active the result is
    /// an empty string.
    /// </summary>
    private static string Shown(Component parent) =>
        string.Join(' ', parent.Transform.Children.Where(static child => child.GameObject.IsActive).Select(static child => child.Name));

    private DraggableTwins MakePair(Draggable thing)
    {
        var pair = thing.GameObject.Add<DraggableTwins>();
        pair.cloneSockets = [_ground.Tag("foot")];
        return pair;
    }

    /// <summary>
    /// Leaves the finger down at the socket, so the caller decides whether to lift it or to call
    /// MoveAway. The press must hit the shoe where the constructor put it, at 3, 3.
    /// </summary>
    private void HoldOverTheLeftFoot()
    {
        _ground.Run(1);
        _ground.Down(3, 3);
        _ground.Move(2, 3);
        _ground.Move(0, 3);
        _ground.Run(10);
    }

    /// <summary>
    /// The finger stays down here too, so the shoe is still in hand afterwards.
    /// </summary>
    private void MoveAway()
    {
        _ground.Move(3, 3);
        _ground.Run(3);
    }

    private Draggable Item(string name, float x, float y, Transform? parent = null) => _ground.Item(name, x, y, parent, floats: true, "foot");
}
