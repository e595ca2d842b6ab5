/*
 * Designers' wiring is tested from the stored listener to the method it calls. A FrameworkEvent
 * raises its listeners in order, and each finds an overload on its target by name and by the types
 * of its stored values, which a remap can replace with values of the event. Other tests cover
 * targets and values found late, enum storage, and the two bridges that turn C# events into wired
 * ones. Lamp is the usual target, and its list Said records which overload was reached.
 */
using Content.Common;
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class WiringTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Lamp _lamp;

    public WiringTests() => _lamp = new GameObject("lamp").Add<Lamp>();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Stored_values_reach_the_fitting_overload()
    {
        // Seven listeners, five lines: "Hidden" is internal and "Nothing" does not exist, and both
        // are passed over without an error. The Transform would also fit Say(Object), but the
        // closer overload is taken.
        var wire = new FrameworkEvent
        {
            listeners =
            [
                Call(nameof(Lamp.Say), 7, false),
                Call(nameof(Lamp.Say), "hello"),
                Call(nameof(Lamp.Say), Mood.Sleepy),
                Call(nameof(Lamp.Say), _lamp.Transform),
                Call(nameof(Lamp.Say), new Color(1, 0, 0)),
                Call("Hidden"),
                Call("Nothing"),
            ],
        };

        // The second raise must choose the same overloads as the first.
        for (var i = 0; i < 2; i++) wire.Invoke();
        string[] once = ["7 False", "hello", "Sleepy", "transform lamp", "(1, 0, 0, 1)"];
        Assert.Equal([.. once, .. once], _lamp.Said);
    }

    [Fact]
    public void Answers_come_by_position_and_a_destroyed_target_gives_none()
    {
        var gone = new GameObject("gone").Add<Lamp>();
        var wire = new FrameworkEvent
        {
            listeners = [Call(nameof(Lamp.Double), 2), new FrameworkEventListener(gone, nameof(Lamp.Double), null, [3]), Call(nameof(Lamp.Double), 4)],
        };
        Object.DestroyNow(gone);
        // The destroyed target keeps its place with null, so answers still line up with listeners:
        // 2 * 2, nothing, 4 * 2.
        Assert.Equal([4, null, 8], wire.Invoke());
    }

    [Fact]
    public void A_failing_listener_ends_the_raise()
    {
        var wire = new FrameworkEvent { listeners = [Call(nameof(Lamp.Fail)), Call(nameof(Lamp.Say), "late")] };
        // The listener's own exception comes out as it is, and the next listener is not reached.
        Assert.Throws<InvalidOperationException>(() => wire.Invoke());
        Assert.Empty(_lamp.Said);
    }

    [Fact]
    public void Who_set_each_other_off_without_end_are_stopped()
    {
        var (left, right) = (_lamp.GameObject.Add<Switch>(), _lamp.GameObject.Add<Switch>());
        // Whichever event a switch raises, it toggles the other, so the chain has no end of its
        // own and has to be cut with an exception.
        left.TurnedOn.listeners = left.TurnedOff.listeners = [new FrameworkEventListener(right, nameof(Switch.Toggle), null, [])];
        right.TurnedOn.listeners = right.TurnedOff.listeners = [new FrameworkEventListener(left, nameof(Switch.Toggle), null, [])];
        // The second round shows that a chain once cut can be started, and is cut, again.
        for (var i = 0; i < 2; i++) Assert.Throws<InvalidOperationException>(left.Toggle);
    }

    [Fact]
    public void Values_of_the_event_replace_stored_ones()
    {
        var listener = Call(nameof(Lamp.Say), new Vector2(1, 1));
        // The event's first value now takes the place of the listener's first stored one.
        listener.SetRemap(0, 0);
        var wire = new FrameworkEventVector2 { listeners = [listener] };
        wire.OnAfterDeserialize();
        wire.Invoke(new Vector2(3, 4));
        // The raise did not overwrite the stored value, so without the remap (1, 1) is back.
        listener.RemoveRemap(0);
        wire.Invoke(new Vector2(3, 4));
        Assert.Equal(["(3, 4)", "(1, 1)"], _lamp.Said);

        // Bound, the event's own type finds the overload; unbound, the holder's does.
        var byObject = Call(nameof(Lamp.Say), _lamp.GameObject);
        byObject.SetRemap(0, 0);
        // With no value left, only the holder's type can tell which overload is meant.
        byObject.objectParameters![0].value = null;
        var move = new FrameworkEventTransform { listeners = [byObject] };
        // Raised before OnAfterDeserialize has bound the listener, this ends in Say(Object); after
        // binding, the same raise ends in Say(Transform).
        move.Invoke(_lamp.Transform);
        move.OnAfterDeserialize();
        move.Invoke(_lamp.Transform);
        Assert.Equal(["any lamp", "transform lamp"], _lamp.Said[2..]);
    }

    [Theory]
    [InlineData("yes no yes", false, true, true, false)]
    [InlineData("yes yes", true, true, false, false)]
    [InlineData("", true, false, false, true)]
    [InlineData("yes what yes", false, true, false, false)]
    public void Questions_are_answered_by_all_listeners(string answers, bool allTrue, bool anyTrue, bool anyFalse, bool allFalse)
    {
        // Say returns nothing, so its answer is neither yes nor no: it spoils "all true" but does
        // not make "any false" true.
        if (answers.Contains("what")) Complaints.Expect("Invalid return from listener");
        var question = new FrameworkBoolEvent
        {
            listeners = [.. answers.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => word == "what" ? Call(nameof(Lamp.Say), word) : Call(nameof(Lamp.Agree), word == "yes"))],
        };
        // With no listeners both "all" questions are true and both "any" questions are false.
        Assert.Equal(
            (allTrue, anyTrue, anyFalse, allFalse),
            (question.CheckAllTrue(), question.CheckAnyTrue(), question.CheckAnyFalse(), question.CheckAllFalse()));
    }

    [Fact]
    public void Values_that_cannot_be_stored_leave_the_old_ones()
    {
        var listener = Call(nameof(Lamp.Say), 7, false);
        // Neither a long nor a bare null can be stored, and a refusal must leave the int and the
        // bool from before in place.
        Assert.False(listener.CreateFromValues([1L]));
        Assert.False(listener.CreateFromValues([null]));
        Assert.Equal([typeof(int), typeof(bool)], listener.GetInvokeTypes());
        // The 1 is a boxed int, and unboxing does not widen it to a float.
        Assert.Throws<InvalidCastException>(() => new FloatValueHolder().SetValue(1));
    }

    [Fact]
    public void A_dynamic_target_is_found_at_the_moment_of_the_call()
    {
        var finder = new GameObject("finder").Add<Finder>();
        // The finder is not the target itself: the call goes to whatever its GetObject returns at
        // that moment.
        var listener = new FrameworkEventListener(finder, nameof(Lamp.Double), null, [5]);
        Assert.Null(listener.Invoke());
        // The return type is known even while nothing is found, because GetObjectType names Lamp
        // without needing one.
        Assert.Equal(typeof(int), listener.GetReturnType());
        finder.Found = _lamp;
        Assert.Equal(10, listener.Invoke());

        var holder = new ObjectValueHolder { valueProvider = finder };
        Assert.Same(_lamp, holder.GetValue());
        Object.DestroyNow(finder);
        // Once its provider is destroyed, the holder has no value and its type falls back to plain
        // Object.
        Assert.Null(holder.GetValue());
        Assert.Equal(typeof(Object), holder.GetSerializedType());
    }

    [Fact]
    public void Enum_members_and_types_survive_by_name_and_number()
    {
        var mood = new EnumValueHolder { value = Mood.Sleepy };
        mood.OnBeforeSerialize();
        // Only the type's id and the member's name are carried over, so the value has to be
        // rebuilt from them.
        var back = new EnumValueHolder { typeID = mood.typeID, stringValue = mood.stringValue };
        back.OnAfterDeserialize();
        Assert.Equal(Mood.Sleepy, back.value);

        // A name the enum does not have brings a complaint and leaves the value as it was.
        back.stringValue = "Grumpy";
        Complaints.Expect("has no member \"Grumpy\"");
        back.OnAfterDeserialize();
        Assert.Equal(Mood.Sleepy, back.value);
    }

    [Fact]
    public void Calls_allocate_nothing_once_they_are_known()
    {
        var wire = new FrameworkEvent { listeners = [Call(nameof(Lamp.Shine)), Call(nameof(Lamp.Shine), _lamp.Transform)] };
        // The first raises may allocate while the calls are being prepared; only the hundred after
        // them are measured.
        for (var i = 0; i < 100; i++) wire.Invoke();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) wire.Invoke();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_code_event_reaches_designers_until_the_bridge_is_gone()
    {
        // The bridge starts out inactive so that its target and event name are set before it
        // wakes.
        var bridge = new GameObject("bridge") { IsActive = false }.Add<EventListener>();
        (bridge.targetObject, bridge.eventName) = (_lamp, nameof(Lamp.OnDimmed));
        bridge.eventCalled.listeners = [Call(nameof(Lamp.Say), "dimmed")];
        bridge.GameObject.SetActive(true);

        bridge.StartListen();
        _lamp.Dim(0.5f, 3);
        // OnDimmed has two parameters, so the third slot stays null.
        Assert.Equal([0.5f, 3, null], [bridge.ParamOne, bridge.ParamTwo, bridge.ParamThree]);
        bridge.EndListen();
        _lamp.Dim(0.5f, 3);
        bridge.StartListen();
        // Destroyed while still listening, the bridge must let go of the event by itself. Of three
        // dimmings only the first is heard.
        Object.DestroyNow(bridge.GameObject);
        _lamp.Dim(0.5f, 3);
        Assert.Equal(["dimmed"], _lamp.Said);
    }

    [Fact]
    public void Senders_of_named_events_are_passed_on()
    {
        var ear = new GameObject("ear").Add<RuntimeEventListener>();
        var listener = Call(nameof(Lamp.Say), _lamp.Transform);
        // The sender replaces the stored Transform. It is a Lamp, so Say(Object) is reached and
        // the line reads "any lamp".
        listener.SetRemap(0, 0);
        ear.WhenEventCalled.listeners = [listener];
        ear.WhenEventCalled.OnAfterDeserialize();

        // OnDimmed starts with a float, which cannot be a sender, so that subscription is refused.
        Complaints.Expect("OnDimmed: the first parameter must be the sender");
        Complaints.Expect("no event calledOnNothing");
        ear.SubscribeToEvent(_lamp, nameof(Lamp.OnDimmed));
        ear.SubscribeToEvent(_lamp, "OnNothing");
        ear.SubscribeToEvent(_lamp, nameof(Lamp.OnBroken));
        _lamp.Break();
        ear.UnsubscribeToEvent(_lamp, nameof(Lamp.OnBroken));
        _lamp.Break();
        ear.SubscribeToEvent(_lamp, nameof(Lamp.OnBroken));
        // Three breaks give one line: the second comes after unsubscribing, the third after the
        // listener was destroyed without unsubscribing.
        Object.DestroyNow(ear);
        _lamp.Break();
        Assert.Equal(["any lamp"], _lamp.Said);
    }

    /// <summary>
    /// The types of the values pick the overload, so 7 and "7" lead to different methods.
    /// </summary>
    private FrameworkEventListener Call(string method, params object?[] values) => new(_lamp, method, null, values);

    public enum Mood
    {
        Merry,
        Sleepy,
    }

    /// <summary>
    /// The overloads of Say share one name, so the line each adds shows which one was chosen.
    /// </summary>
    public class Lamp : Behaviour
    {
        [NotSaved]
        public readonly List<string> Said = [];

        public event Action<float, int>? OnDimmed;

        public event Action<Lamp, string>? OnBroken;

        public void Say(int number, bool flag) => Said.Add($"{number} {flag}");

        public void Say(string text) => Said.Add(text);

        public void Say(Mood mood) => Said.Add(mood.ToString());

        public void Say(Object thing) => Said.Add("any " + thing.Name);

        public void Say(Transform thing) => Said.Add("transform " + thing.Name);

        public void Say(Vector2 place) => Said.Add(place.ToString());

        public void Say(Color color) => Said.Add(color.ToString());

        public int Double(int number) => number * 2;

        public bool Agree(bool answer) => answer;

        /// <summary>
        /// Empty on purpose: a body that recorded something would allocate and spoil the
        /// measurement.
        /// </summary>
        public void Shine()
        {
        }

        public void Shine(Transform at)
        {
        }

        public void Fail() => throw new InvalidOperationException();

        public void Dim(float to, int steps) => OnDimmed?.Invoke(to, steps);

        public void Break() => OnBroken?.Invoke(this, "crack");

        internal void Hidden() => Said.Add("hidden");
    }

    public class Finder : DynamicEventParameter
    {
        [NotSaved]
        public Lamp? Found;

        public override object? GetObject() => Found;

        public override Type GetObjectType() => typeof(Lamp);
    }
}
