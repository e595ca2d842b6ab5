/*
 * Plays small scenes in a Playground, with a simulated pointer that drags and taps things, and
 * checks which effects come on, go off or pass a thing along. A test sets up its objects, usually
 * runs a few frames so that they are ready, moves the pointer and then compares. Action puts an
 * Ear beside a DraggableAction, and what the Ear hears goes into the Playground's list, which Hear
 * returns as one text. Where no Ear is used, listeners set a name or run an action that can be
 * asked afterwards. The test framework makes a new instance per test case, so the Playground and
 * the list of ears start empty.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.DraggableActions;
using Framework.Extensions;
using Framework.Utility;
using Game.Tests.Interaction;
using static Framework.DraggableActions.DraggableActionBase;

namespace Game.Tests.Logic;

/// <summary>Things that answer each other, and effects on what is carried about.</summary>
public sealed class ReactionTests : IDisposable
{
    private readonly Playground _play = new();

    public void Dispose() => _play.Dispose();

    /// <summary>What happens to a toy: touched, carried over a socket, put into it, tapped.</summary>
    [Theory]
    [InlineData(TriggerType.PointerDownUp, "on, off")]
    [InlineData(TriggerType.SocketEnterExit, "on, off")]
    [InlineData(TriggerType.SocketReceiveRemove, "on")]
    [InlineData(TriggerType.TapToggle, "")]
    public void Effects_follow_what_happens_to_a_thing(TriggerType trigger, string heard)
    {
        // The same carry gives a different text per trigger. The pointer goes down and up, so
        // there is an "on" and an "off"; the toy stays in the socket, so receiving gives "on"
        // alone; a drag is no tap, so TapToggle stays silent.
        var socket = _play.Socket("hook", 3, 5, "hook");
        var toy = _play.Item("toy", -3, 5, floats: true, fits: "hook");
        var action = Action(toy, trigger);
        _play.Run(2);
        _play.Carry(-3, 5, 3, 5);
        _play.Run(10);
        Assert.Equal(1, socket.Count);
        Assert.Equal(heard, _play.Hear());
        // The pattern matches the whole text: "on" means switched on and never off again, while
        // "on, off" and the empty text both expect an action that is off.
        Assert.Equal(heard is "on", action.isOn);
    }

    [Fact]
    public void An_effect_lasts_while_a_thing_leans_to_one_place_or_the_next()
    {
        // Two sockets only one unit apart, so that the toy can change from one to the other
        // without a free stretch between them.
        foreach (var x in (float[])[2, 3]) _play.Socket("hook", x, 5, "hook").receiveData.snapAxisX = Socket.ReceiveData.SnapAxisMode.PivotToSocket;
        var action = Action(_play.Item("toy", -3, 5, floats: true, fits: "hook"), TriggerType.SocketSnapUnsnap);
        _play.Run(2);
        _play.Down(-3, 5);
        _play.Move(-2.9f, 5);
        // 1.9 is nearest to the socket at 2, while 2.8 and 3.4 are nearest to the one at 3. The
        // action has to be on after the change of socket too, not just at the first one.
        foreach (var x in (float[])[1.9f, 2.8f, 3.4f])
        {
            _play.Move(x, 5);
            _play.Run(30);
            Assert.True(action.isOn);
        }

        // Three units from the nearer socket, the toy is out of reach of both, and the effect has
        // to end within two frames.
        _play.Move(6, 5);
        _play.Run(2);
        Assert.False(action.isOn);
    }

    [Fact]
    public void Only_the_right_sockets_count()
    {
        _play.Socket("hook", 3, 5, "hook");
        var toy = _play.Item("toy", -3, 5, floats: true, fits: "hook");
        // Both actions sit on one toy and write to the same list, so the empty text at the end
        // proves that neither fired. The first fails on the tag, the second on the name, as the
        // socket is called "hook" and not "nail".
        Action(toy, TriggerType.SocketReceiveRemove).triggeringSocketTags = [_play.Tag("plate")];
        Action(toy, TriggerType.SocketReceiveRemove).rawConditions = new(["target name is nail"]);
        _play.Run(2);
        _play.Carry(-3, 5, 3, 5);
        _play.Run(10);
        Assert.Equal("", _play.Hear());
    }

    [Fact]
    public void Taps_turn_an_effect_over()
    {
        var toy = _play.Item("toy", 0, 5, floats: true);
        Action(toy, TriggerType.TapToggle);
        Action(toy, TriggerType.SimpleTap);
        _play.Run(2);
        for (var i = 0; i < 2; i++)
        {
            _play.Down(0, 5);
            _play.Up(0, 5);
            _play.Run(10);
        }

        // The first tap gives "on" from the toggle and "on" from the simple tap, the second "off"
        // and "on". The toggle comes first as it was added first, so swapping the two Action calls
        // would change the text.
        Assert.Equal("on, on, off, on", _play.Hear());
    }

    [Fact]
    public void Dolls_answer_a_horn()
    {
        var horn = Reaction("horn");
        horn.senders = [new() { key = "Honk" }];
        var shelf = new GameObject("shelf").Transform;
        // The loose key check takes "HONK!" and "honk" for "Honk", and an empty condition holds.
        // Cat has the very key that is sent and sleeps on only because of her condition.
        foreach (var (name, key, condition) in new[] { ("Ada", "HONK!", ""), ("Ben", "honk", "target name is horn"), ("Cat", "Honk", "target name is dog") })
        {
            var doll = Reaction(name, shelf);
            doll.receivers = [new() { key = key, delay = 1, conditions = new([condition]), events = Rename(doll, "awake") }];
        }

        var floor = new GameObject("floor", shelf).Transform;
        // Sending renames the horn to "heard" at once. Ben still wakes on "target name is horn",
        // so his condition has to be checked before this event runs and not when his delay is
        // over.
        horn.senders[0].events = Rename(horn, "heard");
        // One parent up from the floor is the shelf, and the dolls are found among its children.
        horn.SendReaction(floor, "Honk", strictKeyCheck: false, nthParent: 1);
        Assert.Equal("heard", horn.Name);
        // The delay is one second, or 30 frames: after 20 nobody has a new name yet, after 35
        // those who answer have one.
        _play.Run(20);
        Assert.Equal("Ada Ben Cat", Names());
        _play.Run(15);
        Assert.Equal("awake awake Cat", Names());

        // Ada's condition is empty, so the key alone decides, and now it differs from "Honk" by
        // nothing but a capital letter.
        shelf.GetChild(0).Get<ActionReaction>()!.receivers[0].key = "honk";
        Assert.False(shelf.GetChild(0).Get<ActionReaction>()!.ReceiveReaction(horn.Transform, "Honk", strictKeyCheck: true));

        // The floor is the shelf's fourth child, so just the first three are named.
        string Names() => string.Join(' ', Enumerable.Range(0, 3).Select(i => shelf.GetChild(i).Name));
    }

    [Fact]
    public void A_socket_points_an_action_at_what_it_takes()
    {
        var socket = _play.Socket("vat", 3, 5, "vat");
        var toy = _play.Item("toy", -3, 5, floats: true, fits: "vat");
        var hide = new GameObject("hide").Add<ActionGameObjectActivator>();
        var listener = new FrameworkEventListener(hide, nameof(hide.Execute), null, Array.Empty<Type>());
        // Both transmitters share one listener, so a wrong call from either would hide the toy.
        // The second asks for the tag "plate", which this socket does not have.
        var wired = socket.GameObject.Add<SocketActionTransmiter>();
        wired.OnSocketReceived.listeners = [listener];
        var silent = socket.GameObject.Add<SocketActionTransmiter>();
        silent.tags = [_play.Tag("plate")];
        silent.OnSocketReceiving.listeners = [listener];
        _play.Run(2);
        _play.Carry(-3, 5, 3, 5);
        // The drop alone must not hide the toy. That comes in the frames after it, once the socket
        // has received the toy and the action has got it as its target.
        Assert.True(toy.GameObject.IsActive);
        _play.Run(10);
        Assert.False(toy.GameObject.IsActive);
        Assert.Same(toy.Transform, hide.target);
    }

    [Fact]
    public void A_zone_points_an_action_at_what_comes_in()
    {
        var zone = _play.Zone("light", 3, 5);
        var toy = _play.Item("toy", -3, 5, floats: true);
        var glow = new GameObject("glow").Add<ActionTransform>();
        glow.m_transform.doScale = true;
        var wired = zone.GameObject.Add<ZoneActionTransmiter>();
        wired.OnZoneEnter.listeners = [new FrameworkEventListener(glow, nameof(glow.Execute), null, Array.Empty<Type>())];
        _play.Run(2);
        _play.Carry(-3, 5, 3, 5);
        // No frames are run after the carry, so the zone has to report the toy by the time Carry
        // returns.
        Assert.Same(toy.Transform, glow.target);
        Assert.True(glow.isOn);
    }

    [Fact]
    public void What_is_taken_out_of_a_place_in_the_zone_has_not_come_in()
    {
        var socket = _play.Socket("hook", 3, 5, "hook");
        _play.Item("toy", -3, 5, floats: true, fits: "hook");
        var glow = new GameObject("glow").Add<ActionTransform>();
        glow.m_transform.doScale = true;
        _play.Zone("light", 3, 5, size: 4).GameObject.Add<ZoneActionTransmiter>().OnZoneEnter.listeners = [new FrameworkEventListener(glow, nameof(glow.Execute), null, Array.Empty<Type>())];
        _play.Run(2);
        _play.Carry(-3, 5, 3, 5);
        _play.Run(10);
        Assert.Equal((true, 1), (glow.isOn, socket.Count));

        // Switched off by hand, so that a later true can only come from another entry into the
        // zone.
        glow.isOn = false;
        _play.Down(3, 5);
        _play.Run(2);
        _play.Move(3.1f, 5);
        _play.Move(4, 5);
        _play.Run(2);
        // The count of 0 shows that the toy has really left the hook. At 4 it is still within the
        // zone, so this must not pass for coming in.
        Assert.Equal((false, 0), (glow.isOn, socket.Count));

        // At 8 the toy is outside, so the way back to 4 is a true entry.
        _play.Move(8, 5);
        _play.Run(2);
        _play.Move(4, 5);
        _play.Run(2);
        Assert.True(glow.isOn);
    }

    [Fact]
    public void Touches_are_told_to_those_who_care_where()
    {
        var me = _play.Item("me", 0, 5, floats: true);
        var events = new GameObject("events").Add<ManagerEvents>();
        events.inputModules =
        [
            Touch(ManagerEvents.InputModule.Type.Anywhere, "anywhere"),
            Touch(ManagerEvents.InputModule.Type.OnMe, "on me"),
            Touch(ManagerEvents.InputModule.Type.NotOnMe, "elsewhere"),
        ];
        _play.Run(2);
        _play.Down(0, 5);
        Assert.Equal("anywhere, on me", Told());
        _play.Up(0, 5);
        _play.Down(4, 8);
        Assert.Equal("anywhere, elsewhere", Told());

        ManagerEvents.InputModule Touch(ManagerEvents.InputModule.Type type, string name)
        {
            // The ear has no name until its module fires and the listener gives it one; Told reads
            // the names.
            var ear = new GameObject("");
            var module = new ManagerEvents.InputModule { type = type, me = me.Transform };
            module.events1.listeners = [new FrameworkEventListener(ear, "set_Name", null, [name])];
            _ears.Add(ear);
            return module;
        }
    }

    [Fact]
    public void Listeners_find_their_target_when_they_are_called()
    {
        var house = new GameObject("house").Transform;
        house.GameObject.Add<ActionTransform>().m_transform.doScale = true;
        var room = new GameObject("room", house).Transform;
        var finder = new GameObject("finder", room).Add<DynamicGetComponent>();
        finder.getComponentIn = DynamicGetComponent.GetComponentInType.Parent;
        // The step leads from the finder to the room, and the search among parents goes on from
        // there to the house, which has the action.
        finder.hierarchyExplorers = [new() { find = ModuleHierarchyExplorer.Find.Parent }];
        finder.serializableType = typeof(ActionTransform)!;
        _play.Run(1);
        // The listener is given the finder, yet Execute has to reach the component that the finder
        // looks up, as the next check shows.
        new FrameworkEventListener(finder, nameof(ActionBase.Execute), null, Array.Empty<Type>()).Invoke();
        Assert.True(house.Get<ActionTransform>()!.isOn);

        finder.getComponentIn = DynamicGetComponent.GetComponentInType.Runner;
        finder.serializableType = typeof(InputManager)!;
        Assert.Same(_play.Input, finder.GetObject());
    }

    [Theory]
    [InlineData(ModuleHierarchyExplorer.Find.ParentByName, "OU", 0, "house")]
    [InlineData(ModuleHierarchyExplorer.Find.NthParent, "", 2, "house")]
    [InlineData(ModuleHierarchyExplorer.Find.NthParent, "", 3, null)]
    [InlineData(ModuleHierarchyExplorer.Find.SiblingByName, "bed", 0, "Bed")]
    [InlineData(ModuleHierarchyExplorer.Find.SiblingByIndex, "", 0, "lamp")]
    [InlineData(ModuleHierarchyExplorer.Find.ChildByName, "bulb", 0, "bulb")]
    [InlineData(ModuleHierarchyExplorer.Find.ChildByName, "wire", 0, null)]
    [InlineData(ModuleHierarchyExplorer.Find.ChildByIndex, "", 1, null)]
    public void Steps_lead_through_the_tree(ModuleHierarchyExplorer.Find find, string name, int number, string? expected)
    {
        // The tree is house, room, then lamp and Bed; the lamp holds the bulb and the bulb holds
        // the wire. Steps start at the lamp, so the second parent is the house and a third is
        // null. "OU" finds the house by part of its name in any case, index 0 among siblings is
        // the lamp itself, and the wire is not found because it is a grandchild.
        var room = new GameObject("room", new GameObject("house").Transform).Transform;
        var lamp = new GameObject("lamp", room).Transform;
        _ = new GameObject("Bed", room);
        _ = new GameObject("wire", new GameObject("bulb", lamp).Transform);
        var step = new ModuleHierarchyExplorer { find = find, byName = name, nth = number, byIndex = number };
        Assert.Equal(expected, ModuleHierarchyExplorer.GetTransform([step], lamp)?.Name);
    }

    /// <summary>
    /// Kept in the order in which the modules are made, and Told reads them in that order,
    /// whichever fired first.
    /// </summary>
    private readonly List<GameObject> _ears = [];

    /// <summary>
    /// Empties the names after reading them, so the next call tells only what has happened since
    /// this one.
    /// </summary>
    private string Told()
    {
        var told = string.Join(", ", _ears.Select(ear => ear.Name).Where(name => name is not ""));
        foreach (var ear in _ears) ear.Name = "";
        return told;
    }

    private DraggableAction Action(Draggable toy, TriggerType trigger)
    {
        // The toy is off while the action is put together, so that the action wakes with its
        // trigger and listeners already in place.
        toy.GameObject.SetActive(false);
        var action = toy.GameObject.Add<DraggableAction>();
        action.triggerType = trigger;
        var ear = toy.GameObject.Add<Ear>();
        ear.Heard = _play.Heard;
        action.Executed.listeners = [new FrameworkEventListener(ear, nameof(Ear.Hear), null, ["on"])];
        action.Reverted.listeners = [new FrameworkEventListener(ear, nameof(Ear.Hear), null, ["off"])];
        toy.GameObject.SetActive(true);
        return action;
    }

    private static ActionReaction Reaction(string name, Transform? parent = null)
    {
        var thing = new GameObject(name);
        thing.Transform.SetParent(parent);
        return thing.Add<ActionReaction>();
    }

    /// <summary>
    /// "set_Name" is the method behind the Name property. It is looked up as text, so a renamed
    /// property would break this at run time and not in the build.
    /// </summary>
    private static FrameworkEventTransform Rename(Component thing, string name) =>
        new() { listeners = [new FrameworkEventListener(thing, "set_Name", null, [name])] };

    [NotSaved]
    public sealed class Ear : Behaviour
    {
        /// <summary>
        /// Must be set before a listener can fire, since Hear throws on null; Action does so while
        /// the toy is still off.
        /// </summary>
        public List<string>? Heard;

        public void Hear(string what) => Heard!.Add(what);
    }
}
