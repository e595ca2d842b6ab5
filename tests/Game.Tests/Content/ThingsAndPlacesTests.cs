using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>A sample of all that can be carried meets a sample of all that takes things.</summary>
public sealed class ThingsAndPlacesTests() : RoomPlay("kitchen")
{
    private static readonly (string Place, string Of)[] s_places =
    [
        ("pedal-bin/Inside", "pedal-bin"), ("cooker/Oven/Rack", "cooker"), ("toaster/Slot", "toaster"), ("pan/Inside", "pan"),
        ("sink/Basin/Dish", "sink"), ("basket/Inside", "basket"), ("fridge/Upper shelf", "fridge"), ("ben/Body/Torso/Arm Left/Hand Left Socket", "ben"),
    ];

    /// <summary>One letter for each place: taken, or left to fall before it.</summary>
    private static readonly (string Thing, string Meetings)[] s_table =
    [
        //                bin oven toaster pan sink basket fridge hand
        ("sausage",        "t t t t t t t t"),
        ("Second bowl",    "t - t - t t t t"),
        ("kitchen-ladle",  "t - t - t t t t"),
        ("chef-hat",       "t - t - t t t t"),
        ("football",       "t - t - t t t t"),
        ("cat",            "- - - - t t t t"),
        ("cat-basket",     "t - - - - - t t"),
        ("mug",            "t - t - t t t t"),
    ];

    [Fact]
    public void Each_thing_goes_where_a_child_would_put_it_and_comes_out_as_it_was()
    {
        Press("cooker/Oven/Door");
        Press("fridge/Fridge");
        foreach (var (place, _) in s_places) Game.Find(place).Get<Socket>()?.TryToRemoveAll(drop: true, supressErrors: true);

        var homes = s_table.Select(row => Game.Find(row.Thing).Position).ToList();
        foreach (var (name, meetings) in s_table)
        {
            var thing = Game.Find<Draggable>(name);
            Assert.Equal((name, meetings), (name, string.Join(' ', s_places.Select(place => Meet(thing, place)))));

            // Lying about, it would hide the next place.
            thing.TryToRespawn();
        }

        // Whatever the bin takes is back in its place half a minute later.
        foreach (var (thing, _) in s_table.Where(static row => row.Meetings[0] == 't'))
        {
            Meet(Game.Find<Draggable>(thing), s_places[0], takeOut: false);
        }

        Game.Run(45);
        for (var i = 0; i < homes.Count; i++)
        {
            if (s_table[i].Meetings[0] != 't') continue;

            Assert.InRange((Game.Find(s_table[i].Thing).Position - homes[i]).Length, 0, 0.1f);
            AssertWhole(Game.Find<Draggable>(s_table[i].Thing));
        }
    }

    /// <summary>These rooms have places of all kinds: hangers, hooks, boards, boxes and baskets, and many behind doors.</summary>
    [Theory]
    [InlineData("closet", 40)]
    [InlineData("bedroom", 25)]
    [InlineData("kitchen", 40)]
    public void Whatever_lies_in_a_place_is_taken_out_and_put_back_there(string room, int least)
    {
        Game.GoTo(room);
        foreach (var door in Rooms.CurrentRoom!.SaveScene!.GetAll<Switch>().Where(static one => one.Hinge != Hinge.None)) door.TurnOn();
        Game.Run(1);

        var (lost, met) = (new List<string>(), 0);
        foreach (var thing in Rooms.CurrentRoom.SaveScene.GetAll<Draggable>())
        {
            // What somebody wears is no place's, and of a pile only the whole is.
            if (thing.Transform.Parent is not { } place || thing.GetAbove<IWearer>() is not null || thing.Get<DraggableStackable>() is not null) continue;
            if (!thing.GameObject.IsActiveInHierarchy || Game.FindPoint(thing) is not { } point) continue;

            met++;
            var side = point.x > Camera.Main!.Transform.Position.x ? -1.8f : 1.8f;
            Game.Play($"0 down {Game.At(point)}\n0.4 move {Game.At(point + new Vector2(side, 1))}\n0.8 move {Game.At(point)}\n1 up\n2 move 0 0 9");

            // The next board or hook will do, and so will a friend who stands there.
            var now = thing.Transform.Parent;
            if (!ReferenceEquals(now?.Parent, place.Parent) && thing.GetAbove<IWearer>() is null) lost.Add($"{thing.Name} of {place.Name} is in {now?.Name}");
        }

        Assert.Empty(lost);
        Assert.True(met >= least, $"Only {met} things were met.");
    }

    /// <summary>By the thing's own middle, whatever lies before it.</summary>
    private string Meet(Draggable thing, (string Place, string Of) to, bool takeOut = true)
    {
        var place = Game.Find(to.Place);
        Vector2 goal = place.Get<Zone>()?.zoneCollider is { } area ? area.WorldBounds.center : place.Position + Vector3.Up * 0.3f;
        Carry(thing, goal);
        Game.Run(0.7f);
        var isTaken = thing.Transform.IsChildOf(Game.Find(to.Of));
        if (!takeOut) return "";

        Carry(thing, goal + new Vector2(-0.4f, 1.2f), discarded: true);
        if (thing.Get<SocketHandlerBase>() is { CurrentSocket: { } other } held) other.TryToRemove(held, drop: true, supressErrors: true);
        Game.Run(1.2f);
        AssertWhole(thing);
        return isTaken ? "t" : "-";
    }

    private void Carry(Draggable thing, Vector2 goal, bool discarded = false)
    {
        Vector2 grip = thing.draggableCollider!.WorldBounds.center;
        thing.PointerDown(grip, 1, 0);
        for (var step = 0.1f; step < 2; step += 0.1f)
        {
            thing.PointerHold(Vector2.Lerp(grip, goal, MathF.Min(step, 1)), 1, 0);
            Game.Run(Game.Frame);
        }

        thing.PointerUp(goal, 1, 0, discarded);
    }

    private static void AssertWhole(Draggable thing)
    {
        var look = thing.Transform.GetChild(0);
        Assert.True(thing is { Enabled: true, GameObject.IsActiveInHierarchy: true } && look.LocalPosition.Length < 0.05f, $"{thing.Name}: {look.LocalPosition}");
        Assert.Equal(1, thing.Transform.WorldScale.x, 0.01f);
        Assert.InRange(thing.Transform.Position.x, -19, 19);
        Assert.Single(Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>(includeInactive: true), other => other.Name == thing.Name);
    }
}
