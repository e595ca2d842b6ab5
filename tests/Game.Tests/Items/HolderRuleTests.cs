/*
 * Checks sockets and the components set beside them, such as limiters, queues, dispensers, bags,
 * racks, scanners and tools, with settings made in code. A test builds its things in an empty
 * playground, sets the fields, lets some frames run so that the components can start, and then
 * carries things by finger or hands them over with HoldMe. The two ways are not equal: a dispenser
 * may keep what is dropped and turn away what is handed over. Runs between the steps give
 * movements and effects time to finish before the state is compared.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;
using Game.Tests.Interaction;
using static Framework.Extensions.SocketLimiter;

namespace Game.Tests.Items;

/// <summary>The settings that no room uses yet, and what designers may get wrong.</summary>
public sealed class HolderRuleTests : IDisposable
{
    private readonly Playground _ground = new();

    public void Dispose() => _ground.Dispose();

    [Theory]
    [InlineData(typeof(DraggableStackable), "needs a unique KeyTag")]
    [InlineData(typeof(SocketLimiter), "Socket not found for SocketLimiter")]
    [InlineData(typeof(SocketCustomDisplay), "missing Socket on toy object.")]
    [InlineData(typeof(Bag), "You need a Socket for the Bag to function on toy!")]
    [InlineData(typeof(SocketElementsHandler), "needs to be put next to a Socket")]
    [InlineData(typeof(Trashcan), "needs a zone, a socket and a clickable")]
    public void What_lacks_its_companion_says_so_once_and_harms_nothing(Type kind, string complaint)
    {
        var toy = _ground.Item("toy", 0, 3, floats: true);
        _ground.Run(1);
        // Listening has to begin before the component is added, or a complaint made while adding
        // it would be missed.
        var told = Complaints.Expect(complaint);
        toy.GameObject.Add(kind);
        // Running on for more than one frame catches a complaint that is repeated each frame,
        // which would break the check for a single one.
        _ground.Run(2);
        _ground.Carry(0, 3, 2, 3);

        Assert.Single(told);
        // The toy must still follow the finger from 0 to 2 although the added component cannot
        // work.
        Assert.Equal(2, toy.Transform.Position.x, 0.05f);
    }

    [Theory]
    [InlineData(FilteringType.Include, "cup", null, true)]
    [InlineData(FilteringType.Include, "cup", true, false)]
    [InlineData(FilteringType.Include, "Blue Cup", true, true)]
    [InlineData(FilteringType.Exclude, "cup", false, false)]
    [InlineData(FilteringType.Include, null, null, false)]
    [InlineData(FilteringType.Exclude, null, null, true)]
    [InlineData(FilteringType.Disabled, "plate", false, true)]
    public void A_limiter_goes_by_the_name(FilteringType sense, string? name, bool? isStrict, bool admits)
    {
        // The thing offered is "Blue Cup". Loosely, "cup" matches as a part whatever its case;
        // strictly, the whole name must agree. A name without an entry in the strict list is
        // compared loosely. An empty list matches nothing, so Include refuses and Exclude admits,
        // while Disabled admits without regard to the names.
        var socket = _ground.Socket("hook", 0, 3, "any");
        var limiter = socket.GameObject.Add<SocketLimiter>();
        (limiter.limitingType, limiter.filteringType) = (LimitingType.ByName, sense);
        (limiter.nameList, limiter.nameStrict) = (name is null ? [] : [name], isStrict is { } strict ? [strict] : []);
        Assert.Equal(admits, socket.CanHold(Item("Blue Cup").GameObject));
    }

    [Theory]
    [InlineData(DataHolderType.String, true)]
    [InlineData(DataHolderType.Int, false)]
    [InlineData(DataHolderType.Bool, true)]
    [InlineData(DataHolderType.Color, true)]
    [InlineData(DataHolderType.KeyTag, false)]
    public void A_limiter_goes_by_the_chosen_data_holder(DataHolderType kind, bool matches)
    {
        // The cup carries four kinds of data, and the limiter must look at the chosen one alone.
        // "tea" is found as the second string, 2 is not 3, true equals true, and a red of 0.501 is
        // near enough to 0.5. There is no key tag on the cup, so that kind does not match.
        var cup = Item("cup").GameObject;
        cup.Add<DataHolderString>().AddValue("tea", 0);
        cup.Add<DataHolderInt>().AddValue(2, 0);
        cup.Add<DataHolderBool>().AddValue(true, 0);
        cup.Add<DataHolderColor>().AddValue(new Color(0.501f, 0, 0), 0);
        var socket = _ground.Socket("hook", 0, 3, "any");
        var limiter = socket.GameObject.Add<SocketLimiter>();
        (limiter.dataHolderType, limiter.stringList, limiter.intList, limiter.boolList, limiter.colorList) = (kind, ["milk", "tea"], [3], [true], [new Color(0.5f, 0, 0)]);

        limiter.dhFiltering = FilteringType.Include;
        Assert.Equal(matches, socket.CanHold(cup));
        // The same limiter is switched over between two questions, so CanHold has to follow the
        // current setting and not an answer kept from before.
        limiter.dhFiltering = FilteringType.Exclude;
        Assert.Equal(!matches, socket.CanHold(cup));
    }

    [Theory]
    [InlineData(SocketQueueDisplay.QueueType.FIFO, "^a$")]
    [InlineData(SocketQueueDisplay.QueueType.Random, "^[abc]$")]
    public void A_queue_shows_one_thing(SocketQueueDisplay.QueueType order, string shown)
    {
        var zone = _ground.Zone("tin", 0, 3);
        // The zone is off while the queue is added and filled in, so that it comes to life with
        // its zone, tags and limit already set.
        zone.GameObject.SetActive(false);
        var queue = zone.GameObject.Add<SocketQueueDisplay>();
        (queue.type, queue.zone, queue.tags, queue.maxAcceptedItems, queue.receiveData.snapTransform) = (order, zone, [_ground.Tag("any")], -1, queue.Transform);
        zone.GameObject.SetActive(true);
        foreach (var name in new[] { "a", "b", "c" })
        {
            queue.HoldMe(Item(name, 3, 3).GameObject);
            _ground.Run(10);
        }

        // All three are held, so a limit of -1 does not turn anything away.
        Assert.Equal(3, queue.Count);
        // Things waiting in the queue are still among its elements but shrunk to zero, so the
        // scale tells which one is on show. In first-in order that is "a", however many come after
        // it.
        Assert.Matches(shown, Assert.Single(queue.elements, static held => held.Transform.LocalScale.x > 0).Name);
    }

    [Fact]
    public void A_dispenser_with_a_tray_looks_full_only_when_all_has_come_back()
    {
        var (socket, tray) = (_ground.Socket("dispenser", 0, 3, "any"), new GameObject("tray").Transform);
        // Both pieces start as children of the socket, which makes them the dispenser's stock
        // without being dropped in.
        Draggable[] stock = [Item("a", 0, 0, socket.Transform), Item("b", 0, 0, socket.Transform)];
        var window = socket.GameObject.Add<ActionSpriteAnimator>();
        (window.target, window.stepByStep, window.changeInterval) = (socket.Transform, true, 0);
        socket.GameObject.Add<SpriteRenderer>();
        // Three empty entries are enough, because the test reads the index of the picture and not
        // the picture.
        window.sprites = [null!, null!, null!];
        var dispenser = socket.GameObject.Add<SocketCustomDisplay>();
        (dispenser.socket, dispenser.shouldReceive) = (socket, SocketCustomDisplay.ShouldReceiveOptions.ByRespawn);
        (dispenser.generateAtPointer, dispenser.generateAtTransform) = (false, tray);
        _ground.Run(1);

        // The second round shows that returned pieces can be given out again. The last one in
        // comes out first: "a" goes back before "b", so the order is again "b", "a" and then
        // nothing.
        for (var round = 0; round < 2; round++)
        {
            Assert.Equal(["b", "a", null], new[] { dispenser.Spawn()?.Name, dispenser.Spawn()?.Name, dispenser.Spawn()?.Name });
            _ground.Run(10);
            Assert.All(stock, piece => Assert.True(piece.GameObject.IsActive && piece.Transform.Parent == tray));
            // After "a" is back one piece is still out and the picture is number 2; when "b"
            // follows, nothing is missing and it is number 0.
            foreach (var (piece, picture) in stock.Zip([2, 0]))
            {
                socket.HoldMe(piece.GameObject);
                _ground.Run(10);
                Assert.Equal(picture, window.currentIndex);
            }
        }
    }

    [Fact]
    public void A_tap_opens_and_shuts_a_bag()
    {
        // The bag gets a socket of its own inside, and this must be enabled exactly when the bag
        // is open. Two taps on the same spot lead through both states.
        var bag = Item("bag", 3, 3).GameObject.Add<Bag>();
        var inside = _ground.Socket("inside", 3, 4.5f, "inside");
        inside.Transform.SetParent(bag.Transform);
        (bag.openAndCloseOnTap, bag.lidClosed) = (true, new GameObject("flap", bag.Transform));
        _ground.Run(1);
        foreach (var isOpen in new[] { true, false })
        {
            _ground.Down(3, 3);
            _ground.Up(3, 3);
            _ground.Run(10);
            Assert.Equal((isOpen, isOpen), (bag.IsOpen, inside.Enabled));
        }
    }

    [Fact]
    public void A_column_leaves_an_empty_socket_alone()
    {
        // The column has three children, one of them a socket with nothing in it. With Ignore that
        // socket must be neither hidden by the page turn nor moved from 2, 3.
        var rack = new GameObject("rack").Add<Scrollable>();
        (rack.scrollType, rack.emptySockets) = (Scrollable.ScrollType.Vertical, Scrollable.EmptySockets.Ignore);
        var empty = _ground.Socket("empty", 2, 3, "any").Transform;
        empty.SetParent(rack.Transform);
        var (first, second) = (new GameObject("first", rack.Transform), new GameObject("second", rack.Transform));
        _ground.Run(20);

        rack.NextPage();
        _ground.Run(20);
        // One page on, "first" has gone half a unit down and is hidden, and "second" has taken its
        // place at the origin.
        Assert.Equal((false, true, true), (first.IsActive, second.IsActive, empty.GameObject.IsActive));
        Assert.Equal((new Vector3(0, -0.5f), Vector3.Zero, new Vector3(2, 3)), (first.Transform.Position, second.Transform.Position, empty.Position));
    }

    [Fact]
    public void A_dispenser_for_dropped_things_keeps_its_stock_and_pushes_out_what_comes_by_itself()
    {
        var socket = _ground.Socket("dispenser", 0, 3, "any");
        var stock = Item("stock", 0, 0, socket.Transform);
        // The receiving mode is left at its default here, unlike in the tray test above, where
        // pieces come back through HoldMe.
        socket.GameObject.Add<SocketCustomDisplay>().socket = socket;
        var (dropped, sent) = (Item("dropped", 3, 3), Item("sent", -3, 3));
        _ground.Run(1);

        _ground.Carry(3, 3, 0, 3);
        socket.HoldMe(sent.GameObject);
        _ground.Run(10);
        // What was dropped by finger joins the stock and is hidden like it. What came through
        // HoldMe is missing from the elements and stays visible.
        Assert.Equal(["stock", "dropped"], socket.elements.Select(static held => held.Name));
        Assert.Equal((false, false, true), (stock.GameObject.IsActive, dropped.GameObject.IsActive, sent.GameObject.IsActive));
    }

    [Fact]
    public void A_rack_loops_back_with_the_forward_events_and_leaves_out_what_was_emptied_during_a_scroll()
    {
        var rack = new GameObject("rack").Add<Scrollable>();
        (rack.items, rack.loop, rack.emptySockets) = (2, true, Scrollable.EmptySockets.Hide);
        // ToList is needed because the places are gone through several times; a lazy query would
        // build four new sockets on each pass.
        var places = Enumerable.Range(0, 4).Select(number => _ground.Socket($"{number}", 0, 3, "any")).ToList();
        foreach (var place in places)
        {
            place.Transform.SetParent(rack.Transform);
            Item("hat", 0, 0, place.Transform);
        }

        _ground.Run(20);
        rack.OnNext += _ => _ground.Heard.Add("next");
        // Two places of four are shown at a time. One step back from the start wraps round to "3
        // 0", and it is OnNext that is raised for it.
        rack.PreviousPage();
        _ground.Run(20);
        Assert.Equal(("3 0", "next"), (Shown(), _ground.Hear()));

        rack.NextPage();
        _ground.Run(2);
        // The scroll is two frames old when place 0 loses its hat. It must be left out when the
        // movement ends, so "1 2" is shown and not "0 1".
        places[0].TryToRemoveAll(drop: true, supressErrors: false);
        _ground.Run(40);
        Assert.Equal("1 2", Shown());

        // Sorting by position gives the visible places from left to right, whatever their order in
        // the list.
        string Shown() => string.Join(' ', places.Where(static place => place.GameObject.IsActive).OrderBy(static place => place.Transform.Position.x).Select(static place => place.Name));
    }

    [Fact]
    public void What_is_hidden_for_a_hover_is_shown_again_for_a_save()
    {
        var scanner = _ground.Socket("scanner", 0, 3, "any").GameObject.Add<SocketElementsHandler>();
        scanner.activatingTags = [_ground.Tag("any")];
        scanner.modules = [new() { tags = [_ground.Tag("inside")], effectType = SocketElementsHandler.EffectType.Hide }];
        var inside = _ground.Socket("inside", 3, 4.5f, "inside");
        // The bag is what the scanner reacts to, and the socket in it, with the content, is what
        // the effect hides.
        inside.Transform.SetParent(Item("bag", 3, 3).Transform);
        var content = _ground.Item("content", 0, 0, inside.Transform, floats: true, "inside");
        _ground.Run(1);

        _ground.Down(3, 3);
        _ground.Move(1, 3);
        _ground.Move(0, 3);
        _ground.Run(2);
        // This fails if either one is still on, so the content must be hidden and its socket shut.
        Assert.False(content.GameObject.IsActive || inside.Enabled);

        ((IPutToRest)scanner).PutToRest();
        // The finger still holds the bag over the scanner and no frame has run since, so the call
        // itself must undo the effect.
        Assert.True(content.GameObject.IsActive && inside.Enabled);
    }

    /// <summary>One that is moved out of a place may only then have been shut.</summary>
    [Theory]
    [InlineData(SocketElementsHandler.ContextType.OnEnter, false)]
    [InlineData(SocketElementsHandler.ContextType.OnReceived, false)]
    [InlineData(SocketElementsHandler.ContextType.OnReceived, true)]
    public void A_bag_takes_things_after_an_effect_only_if_it_is_open(SocketElementsHandler.ContextType context, bool shutsWhenMoved)
    {
        var scanner = _ground.Socket("scanner", 0, 3, "any").GameObject.Add<SocketElementsHandler>();
        (scanner.context, scanner.activatingTags, scanner.modules) = (context, [_ground.Tag("any")], [new() { tags = [_ground.Tag("inside")], effectType = SocketElementsHandler.EffectType.Hide }]);
        var bag = Item("bag", 3, 3).GameObject.Add<Bag>();
        var inside = _ground.Socket("inside", 3, 4.5f, "inside");
        inside.Transform.SetParent(bag.Transform);
        (bag.autoCloseWhenMoved, bag.lidClosed) = (shutsWhenMoved, new GameObject("flap", bag.Transform));
        _ground.Run(1);
        foreach (var isOpen in new[] { true, false })
        {
            // The bag goes through the scanner once open and once shut. When the effect ends, its
            // inner socket must take the state the bag has then, so simply enabling it again would
            // fail the shut round.
            bag.OpenClose(isOpen);
            _ground.Carry(3, 3, 0, 3);
            _ground.Run(10);
            _ground.Carry(0, 3, 3, 3);
            _ground.Run(10);
            // The first pair checks the bag and the second its socket. A bag opened beforehand
            // that shuts when moved gives false for both.
            Assert.Equal((isOpen && !shutsWhenMoved, bag.IsOpen), (bag.IsOpen, inside.Enabled));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tool_that_was_refused_or_ran_out_waits_to_be_taken_away(bool isRefused)
    {
        const int Layer = 9;
        // The bed is a trigger area on the layer in the tool's mask, placed at 0, 3 where the
        // finger will bring the can.
        var target = new GameObject("bed") { Layer = Layer };
        target.Transform.Position = new Vector3(0, 3);
        target.Add<BoxCollider2D>().IsTrigger = true;
        var tool = Item("can", 3, 3).GameObject.Add<DraggableInteractionsCustomizer>();
        (tool.layerMask, tool.executeDurationLimit) = (LayerMask.Of(Layer), 0.5f);
        tool.OnStart += _ => _ground.Heard.Add("start");
        tool.OnEnd += _ => _ground.Heard.Add("end");
        // Added after the handler that writes "start", so the word is noted before the tool is
        // stopped from within its own start event.
        if (isRefused) tool.OnStart += _ => tool.RevertModules();

        _ground.Run(1);
        _ground.Down(3, 3);
        // The can is taken beside the bed, over it, beside it and over it again. Each stay over
        // the bed outlasts the limit of 0.5, yet gives one start and one end: a tool that began
        // again without leaving would add more words.
        foreach (var x in new[] { 2, 0, 2, 0 })
        {
            _ground.Move(x, 3);
            _ground.Run(40);
        }

        Assert.Equal(["start", "end", "start", "end"], _ground.Heard);
    }

    /// <summary>
    /// Every thing made here floats and bears the tag "any", which the sockets called "inside" do
    /// not take.
    /// </summary>
    private Draggable Item(string name, float x = 0, float y = 0, Transform? parent = null) => _ground.Item(name, x, y, parent, floats: true, "any");
}
