/*
 * Checks that effects and waits which are under way when their room is left, or the game is
 * closed, carry on from there afterwards. Start builds a SmallGame with one thing in the hall,
 * described as JSON, and Wait runs its frames. ComeBack then either goes to the attic and back or
 * quits and starts a new game on the same folder. Both ways give new objects, so a test has to go
 * on with the Transform that ComeBack returns and not with the one it had before.
 */
using Framework.ActionModules;
using Framework.Actions;
using Framework.Extensions;
using Game.Tests.Rooms;

namespace Game.Tests.Logic;

/// <summary>The player leaves the room, or the game, in the middle of an effect and comes back.</summary>
public sealed class SavedEffectTests : IDisposable
{
    private const float Second = 30;

    /// <summary>
    /// Outlives the single game, so that a second one in the same test finds what the first has
    /// saved.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame? _game;
    private string _thing = "";

    public void Dispose()
    {
        // The game goes first, so that it no longer uses the folder when that is deleted.
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Each lift goes up by one floor more than before, or all floors move up.</summary>
    [Theory]
    [InlineData("Accumulative", false)]
    [InlineData("Accumulative", true)]
    [InlineData("Shifting", false)]
    public void A_lift_that_was_on_its_way_stops_at_its_floor(string kind, bool quits)
    {
        // KIND is replaced afterwards because the braces of the JSON would get in the way of an
        // interpolated string. With offset and difference both 3, the lift stops at 3, 6 and 9.
        var lift = Start("""{ "name": "lift", "components": { "ActionTransform": { "property": { "duration": 1 }, "m_transform": {"doPosition": true, "position": { "offset": [0, 3], "difference": [0, 3], "animationType": "KIND" } } } } }""".Replace("KIND", kind))
            .Get<ActionTransform>()!;
        lift.Execute();
        Wait(2);
        Assert.Equal(3, lift.Transform.LocalPosition.y);

        lift.Execute();
        Wait(0.4f);
        lift = ComeBack(quits).Get<ActionTransform>()!;
        // After 0.4 of its one second the lift is between two floors. The range rules out a fall
        // back to the ground as well as a jump to the end at 6.
        Assert.InRange(lift.Transform.LocalPosition.y, 3, 5.9f);
        Wait(2);
        Assert.Equal(6, lift.Transform.LocalPosition.y);
        // Another floor up to 9 shows that the number of lifts made so far has come back too, and
        // not just the position.
        lift.Execute();
        Wait(2);
        Assert.Equal(9, lift.Transform.LocalPosition.y);
    }

    [Fact]
    public void A_way_back_goes_on_as_well()
    {
        var door = Start("""{ "name": "door", "components": { "ActionTransform": { "property": { "duration": 1 }, "m_transform": { "doPosition": true, "doScale": true, "position": { "offset": [3, 0] }, "scale": { "scale": [2, 2, 1] } } } } }""");
        door.Get<ActionTransform>()!.Execute();
        Wait(2);
        door.Get<ActionTransform>()!.Revert();
        Wait(0.4f);
        door = ComeBack();
        Wait(2);
        Assert.Equal((0, 1), (door.LocalPosition.x, door.LocalScale.x));
        Assert.False(door.Get<ActionTransform>()!.isOn);
    }

    [Fact]
    public void A_way_back_goes_on_even_when_nothing_led_there()
    {
        var door = Start("""{ "name": "door", "at": [3, 0], "components": { "ActionTransform": { "property": { "duration": 1 }, "m_transform": { "doPosition": true } } } }""");
        // Nothing was executed before, so there is no earlier start to return to: the door goes
        // from 3 to 0, as no offset is given.
        door.Get<ActionTransform>()!.Revert();
        Wait(0.4f);
        door = ComeBack();
        Wait(2);
        Assert.Equal(0, door.LocalPosition.x);
    }

    /// <summary>Its component does no more about it than to let it follow the rooms.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_effect_that_only_follows_its_room_goes_on_as_well(bool quits)
    {
        var tool = Start("""{ "name": "tool", "components": { "DraggableInteractionsCustomizer": { "Enabled": false }, "Follower": {} } }""");
        tool.Get<Follower>()!.Effect.Execute(tool, 1, 0);
        Wait(0.4f);
        tool = ComeBack(quits);
        // The turn goes from 0 down to -90, which reads as 270. Anything from 271 to 359 is
        // therefore on the way, neither at the start nor at the end.
        Assert.InRange(tool.LocalEulerAngles.z, 271, 359);
        Wait(2);
        Assert.Equal(270, tool.LocalEulerAngles.z, 0.01f);
    }

    [Fact]
    public void A_turn_that_is_added_does_not_go_too_far()
    {
        var mill = Start("""{ "name": "mill", "components": { "ActionTransform": { "property": { "duration": 2, "inEase": "Linear" }, "m_transform": { "doRotation": true, "rotation": { "rotation": 180, "mode": "AddLocally" } } } } }""");
        mill.Get<ActionTransform>()!.Execute();
        Wait(1);
        mill = ComeBack();
        Wait(3);
        // About 90 degrees are done when the room is left. If the full 180 were added again after
        // the return, the mill would end near 270.
        Assert.Equal(180, mill.LocalEulerAngles.z, 2f);
    }

    [Fact]
    public void Curves_go_on_where_they_were()
    {
        var swing = Start("""
            { "name": "swing", "at": [1, 1], "components": { "ActionTransformCurves": { "property": { "duration": 4 }, "curves": { "modules": [
                { "type": "LocalPosition", "value": [9, 5] }, { "type": "UniformScale", "value": [3, 0] } ] } } } }
            """);
        swing.Get<ActionTransformCurves>()!.Execute();
        Wait(2);
        var left = (Vector2)swing.LocalPosition;
        // From 1 to 9 in four seconds is 2 units a second, so x is 5 after two seconds and gains
        // 0.4 in the 0.2 seconds after each return.
        Assert.Equal(5, left.x, 0.4f);
        swing = ComeBack();
        Wait(0.2f);
        Assert.Equal(left.x + 0.4f, swing.LocalPosition.x, 0.2f);
        // On the whole way x covers 8, y covers 4 and the scale 2. These ratios hold only if all
        // curves go on from the same moment.
        Assert.Equal(swing.LocalPosition.x - 1, 2 * (swing.LocalPosition.y - 1), 0.01f);
        Assert.Equal(swing.LocalPosition.x - 1, 4 * (swing.LocalScale.x - 1), 0.01f);

        left = swing.LocalPosition;
        swing = ComeBack();
        Wait(0.2f);
        Assert.Equal(left.x + 0.4f, swing.LocalPosition.x, 0.2f);
        Wait(2.5f);
        Assert.Equal((9, 5, 3), (swing.LocalPosition.x, swing.LocalPosition.y, swing.LocalScale.x));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_alarm_rings_for_those_who_were_away(bool quits)
    {
        const string alarm = """{ "name": "alarm", "components": { "EventDelayer": { "modules": [{ "delay": 10, "events": { "listeners": [".: Name = rang"] } }] } } }""";
        var clock = Start(alarm);
        clock.Get<EventDelayer>()!.StartDelay(0);
        Wait(4);
        clock = ComeBack(quits);
        // The waits add up to 4 + 2 + 1.5 = 7.5 seconds without a ring, and 2.5 more make the ten.
        // A delay that began anew at the last return would have had only 4.
        Wait(2);
        // A second time in the same wait.
        clock = ComeBack(quits);
        Wait(1.5f);
        Assert.Equal("alarm", clock.Name);
        Wait(2.5f);
        Assert.Equal("rang", clock.Name);
    }

    [Fact]
    public void A_flip_book_goes_on_with_its_page()
    {
        var sign = Start("""
            { "name": "sign", "components": { "ActionGameObjectAnimator": { "changeInterval": 1, "endBehaviour": "Loop", "gameObjects": ["./a", "./b", "./c"] } },
              "children": [{ "name": "a" }, { "name": "b" }, { "name": "c" }] }
            """);
        sign.Get<ActionGameObjectAnimator>()!.Execute();
        Wait(1.5f);
        sign = ComeBack();
        // The page changes each second, so b shows after 1.5 seconds and c after 2.5. A book that
        // started over would be back at a here.
        Assert.True(sign.Find("b")!.GameObject.IsActive);
        Wait(1);
        Assert.True(sign.Find("c")!.GameObject.IsActive);
    }

    /// <summary>Hidden things miss the moment at which a room is there.</summary>
    [Fact]
    public void A_hidden_thing_moves_on_when_it_shows()
    {
        var lift = Start("""{ "name": "lift", "components": { "ActionTransform": { "property": { "duration": 1 }, "m_transform": { "doPosition": true, "position": { "offset": [0, 3] } } } } }""");
        lift.Get<ActionTransform>()!.Execute();
        Wait(0.3f);
        // Hidden before the room is left, so the lift is still hidden when it comes back and has
        // to catch up once it is shown.
        lift.GameObject.SetActive(false);
        lift = ComeBack();
        Wait(2);
        lift.GameObject.SetActive(true);
        Wait(2);
        Assert.Equal(3, lift.LocalPosition.y);
    }

    private Transform Start(string thing)
    {
        _thing = thing;
        _game = new SmallGame(_folder, furniture: room => room == "hall" ? thing : "");
        // The thing can only be looked up once a room is there and no change is going on.
        _game.RunUntil(() => _game.Rooms is { CurrentRoom: not null, IsChangingRoom: false });
        return Thing();
    }

    /// <summary>
    /// Rounded, because a plain cast would lose a frame whenever the product falls just short of a
    /// whole number.
    /// </summary>
    private void Wait(float seconds) => _game!.Run((int)MathF.Round(seconds * Second));

    private Transform ComeBack(bool quits = false)
    {
        if (!quits)
        {
            _game!.GoTo(_game.Attic);
            _game.GoTo(_game.Hall);
            return Thing();
        }

        _game!.Quit();
        return Start(_thing);
    }

    /// <summary>
    /// Found by the lack of a Wired component and not by name, since the alarm changes its name.
    /// Throws if the hall has no such root.
    /// </summary>
    private Transform Thing() => _game!.Rooms.CurrentRoom!.SaveScene!.Roots.First(root => root.Get<Serializer.Wired>() is null).Transform;
}

/// <summary>
/// Ties the saving of the rotation effect to its own life: begun when it is created, ended when it
/// is destroyed. It needs a DraggableInteractionsCustomizer on the same object by then, or Effect
/// throws.
/// </summary>
public class Follower : Component
{
    public ActionModule Effect => Get<DraggableInteractionsCustomizer>()!.rotationModule;

    protected override void WhenCreated() => Effect.InitSaveLoad();

    protected override void WhenDestroyed() => Effect.UninitSaveLoad();
}
