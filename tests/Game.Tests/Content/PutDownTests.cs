/*
 * Carries things and people to places by touch, and checks where they end up and what is drawn
 * before what. A test starts its room, moves things with Put, PutFoot, or Hold and LetGo, and then
 * reads the parent, which tells what place took a thing, or the SortingGroup, which tells what
 * lies in front. Where the game is started again before the check, the same result has to come out
 * of the save. Offsets are measured from the position of a place, so they depend on its size but
 * not on where it stands in the room.
 */
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>What is put down or dropped at home stays near, and in sight.</summary>
public sealed class PutDownTests() : RoomPlay("bedroom")
{
    /// <summary>
    /// Starts with a slash because the name of a person goes before it: "yara" + Hand is a full
    /// path for Find.
    /// </summary>
    private const string Hand = "/Body/Torso/Arm Left/Hand Left Socket";

    [Theory]
    [InlineData("bedroom", "magic-wand", "bedside-table/Top", 0.4f, "Bedside clock")]
    [InlineData("kitchen", "lollipop", "Second counter/Top", 0.9f, "juice-machine")]
    [InlineData("kitchen", "lollipop", "Second counter/Top", -0.7f, "microwave")]
    [InlineData("closet", "zoe", "floor", -2.4f, "mannequin")]
    public void What_is_let_go_on_a_board_lies_before_what_stands_there(string room, string thing, string board, float right, string furniture)
    {
        Start(room);
        // Aims a little below the board's own height, at the offset where the named furniture
        // stands, so that the two overlap and their order matters.
        PutFoot(thing, (Vector2)Game.Find(board).Position + new Vector2(right, -0.02f));
        Assert.Equal(Game.Find(board), Game.Find(thing).Parent);
        Assert.True(Game.Find<SortingGroup>(thing).IsInFront(Game.Find<SortingGroup>(furniture)));
    }

    /// <summary>What looks like a place takes things all over, and what is let go beside it lies there.</summary>
    [Theory]
    [InlineData("kitchen", "egg", "sink/Basin", -0.6f, 0.1f, "sink/Basin/Dish")]
    [InlineData("kitchen", "apple", "sink/Basin", 0.65f, 0.1f, "sink/Basin/Dish")]
    [InlineData("kitchen", "apple", "sink/Basin", 1.05f, 0.1f, "sink/Top")]
    [InlineData("kitchen", "plate", "sink/Basin", 0.2f, -1.1f, "floor")]
    [InlineData("living", "lipstick", "Washbasin/Basin", 0.6f, 0.1f, "Washbasin/Basin/Dish")]
    [InlineData("clinic", "apple", "sink/Basin", -0.65f, 0.1f, "sink/Basin/Dish")]
    [InlineData("street", "ben", "bus", -1.5f, 0.9f, "bus/Middle seat")]
    [InlineData("street", "ada", "bus", 0, 0.9f, "bus/Middle seat")]
    [InlineData("street", "ben", "bus", 0, -0.4f, "floor")]
    [InlineData("street", "apple", "skateboard", 0.75f, 0.4f, "skateboard")]
    [InlineData("clinic", "apple", "mood-stool", -0.55f, 0.85f, "mood-stool")]
    public void What_is_let_go_at_the_end_of_a_place_belongs_there(string room, string template, string place, float right, float up, string holder)
    {
        Start(room);
        var end = (Vector2)Game.Find(place).Position + new Vector2(right, up);
        // Brought 4 to the left of the goal, so it has to be carried there. The name that comes
        // back is used from here on, since the template's name could fit another thing in the
        // room.
        var thing = Bring(template, end.x - 4);
        PutFoot(thing, end);
        // The offset decides the holder: in the kitchen an apple at 0.65 belongs to the dish in
        // the basin, and at 1.05 to the top beside it.
        Assert.True(Game.Find(thing).IsChildOf(Game.Find(holder)));
        Restart();
        Assert.True(Game.Find(thing).IsChildOf(Game.Find(holder)));
    }

    [Theory]
    [InlineData("roomfolk", "bedroom", "yara", "bed/Inside", "blue-rag-doll")]
    [InlineData("roomfolk", "living", "tom", "wall-bed/Upper berth", "cookie")]
    [InlineData("merfolk", "reef", "marina", "bed/Inside", "sea-crab")]
    public void Who_lies_down_drops_what_they_hold_beside_the_pillow(string family, string room, string sleeper, string bed, string toy)
    {
        Start(room, game: family);
        // The berth is part of a wall bed, whose front is pressed before anybody is put into it.
        if (room == "living") Press("wall-bed/Front");
        Put(toy, sleeper + Hand);
        Put(sleeper, bed);
        Game.Run(1);
        // The toy must have left the hand for the floor, and lie within 0.6 of the bed's place to
        // either side.
        Assert.Equal((sleeper, "floor"), (Holds(bed), Game.Find(toy).Parent!.Name));
        Assert.Equal(Game.Find(bed).Position.x, Game.Find(toy).Position.x, 0.6f);
    }

    [Theory]
    [InlineData("bedroom", "yara", "bed/Inside", "blue-rag-doll")]
    [InlineData("living", "tom", "wall-bed/Upper berth", "cookie")]
    public void What_a_sleeper_held_reaches_the_floor_also_if_the_game_is_closed_at_once(string room, string sleeper, string bed, string toy)
    {
        Start(room);
        if (room == "living") Press("wall-bed/Front");
        Put(toy, sleeper + Hand);
        Hold(sleeper, bed);
        // Only lifts the finger, with no wait in the script, so that the 0.3 seconds below are
        // nearly all that passes before the restart.
        Game.Play("0 up");
        Game.Run(0.3f);
        // Makes sure that the restart comes in the middle of the fall; with the toy already down,
        // the test would prove nothing about closing early.
        Assert.True(Game.Find<Draggable>(toy).IsFalling);
        Restart();
        Assert.Equal((sleeper, "floor"), (Holds(bed), Game.Find(toy).Parent!.Name));
        // The parent alone could be right while the toy hangs in the air, so its lowest point is
        // checked as well.
        Assert.Equal(0.35f, Game.Find<Draggable>(toy).GetLowestPoint, 0.01f);
    }

    /// <summary>Also if the game is closed while they glide.</summary>
    [Theory]
    [InlineData("roomfolk", "bedroom", "yara", "bed/Inside")]
    [InlineData("roomfolk", "bedroom", "pip", "cot/Inside")]
    [InlineData("roomfolk", "living", "tom", "wall-bed/Upper berth")]
    [InlineData("roomfolk", "clinic", "toni", "colour-lamp/Inside")]
    [InlineData("merfolk", "reef", "marina", "bed/Inside")]
    public void What_lies_on_a_pillow_glides_onto_the_blanket_and_hides_no_face(string family, string room, string sleeper, string bed)
    {
        Start(room, game: family);
        if (room == "living") Press("wall-bed/Front");
        // A sleeper who is in this bed from the start is taken out first, as the things have to be
        // on the pillow before anyone lies down.
        if (Holds(bed) == sleeper) Put(sleeper, "floor");
        var chin = (Vector2)Game.Find(bed).Position;
        string[] things = [Bring("loving-teddy", chin.x + 3), Bring("apple", chin.x + 3)];
        // The two go to 0.8 and 0.4 left of the bed's place, where the head will be.
        foreach (var (i, thing) in things.Index()) PutFoot(thing, chin + new Vector2(-0.8f + i * 0.4f, 0.1f));
        Hold(sleeper, bed);
        Game.Play("0 up");
        Game.Run(0.1f);
        // Starts the same room of the same family again 0.1 seconds after the finger is lifted,
        // while the things are still on their way.
        Start(room, game: family);
        Game.Run(1);
        Assert.Equal(sleeper, Holds(bed));
        Assert.All(things, thing =>
        {
            Assert.Equal("Top", Game.Find(thing).Parent!.Name);
            // The left edge must have passed the chin, with 0.01 to spare, and be no more than 1
            // beyond it. The first thing was put down at -0.8, so it has to move right.
            Assert.InRange(Game.Find<Draggable>(thing).draggableCollider!.WorldBounds.Min.x, chin.x - 0.01f, chin.x + 1);
        });
        // They were 0.4 apart when put down, and must not end up on the same spot.
        Assert.True(MathF.Abs(Game.Find(things[0]).Position.x - Game.Find(things[1]).Position.x) > 0.15f);
    }

    [Fact]
    public void A_hand_that_swaps_one_plate_for_another_drops_only_the_first()
    {
        Start("kitchen");
        Put("Clean plate", "ada" + Hand);
        Hold("Spare plate", over: "Clean plate");
        // The place is worked out after Hold, so it fits the view as it is then. It lies 0.2 below
        // the middle of the plate in the hand.
        LetGo(Game.At("Clean plate", up: -0.2f));
        Assert.Equal(("Spare plate", "floor"), (Holds("ada" + Hand), Game.Find("Clean plate").Parent!.Name));
    }

    [Fact]
    public void The_shut_freezer_hides_nobody_who_stands_in_the_open_fridge()
    {
        Start("kitchen");
        Press("fridge/Fridge");
        // Only the fridge door was pressed, so the freezer is still shut and could cover whoever
        // stands on the upper shelf.
        PutFoot("mia", (Vector2)Game.Find("fridge/Upper shelf").Position);
        Assert.True(Game.Find("mia").IsChildOf(Game.Find("fridge")));
        Assert.True(Game.Find<SortingGroup>("mia").IsInFront(Game.Find<SortingGroup>("fridge/Freezer")));
    }

    [Theory]
    [InlineData("living", "radio")]
    [InlineData("kitchen", "birthday-cake")]
    public void A_second_tap_begins_a_tune_anew_and_a_hand_does_not_end_it(string room, string thing)
    {
        Start(room);
        Press(thing);
        Press(thing);
        Hold(thing, over: thing);
        // Leaves out loops and clips no longer than 3, which are not the tune. Exactly one match
        // means that the second tap did not lay a second tune over the first, and that the hand
        // did not stop it.
        var tunes = Stage.Current.Scenes.GetAll<AudioSource>().FindAll(static source => source is { IsPlaying: true, Loops: false, Clip.Length: > 3 });
        Assert.True(Assert.Single(tunes).Transform.IsChildOf(Game.Find(thing)));
    }

    [Theory]
    [InlineData("living", "toothbrush", "Washbasin/Basin", "Tooth glass")]
    [InlineData("kitchen", "sponge", "sink/Basin", "mug")]
    public void A_basin_keeps_what_lies_in_it_and_its_tap_fills_the_vessel(string room, string thing, string basin, string vessel)
    {
        Start(room);
        // The vessel is moved away first, so that it comes into the dish after the other thing and
        // must not push it out.
        Put(vessel, "floor");
        Put(thing, basin + "/Dish");
        Put(vessel, basin + "/Dish");
        Game.LookAt(basin);
        Game.Tap(basin + "/Tap", right: 0.2f);
        // Comes right after the tap is opened, so the vessel has to fill in the new start of the
        // game. A count of 2 means both are still in the dish.
        Restart();
        Game.Run(3);
        Assert.Equal((2, true), (Game.Find<Framework.Core.Sockets.Socket>(basin + "/Dish").Count, Game.Find<LiquidItem>(vessel).IsFull));
    }

    [Fact]
    public void A_pot_under_the_tap_hides_no_mug_and_is_filled()
    {
        Start("kitchen");
        Put("pot", "sink/Basin/Dish");
        Press("sink/Basin/Tap");
        Game.Run(7);
        Restart();
        // The mug is in the dish without having been put there, so the big pot must neither throw
        // it out nor cover it.
        Assert.True(Game.Find("mug").IsChildOf(Game.Find("sink/Basin/Dish")));
        Assert.True(Game.Find<SortingGroup>("mug").IsInFront(Game.Find<SortingGroup>("pot")));
        Assert.True(Game.Find<LiquidItem>("pot").IsFull);
    }

    [Fact]
    public void A_shut_oven_takes_no_plate_onto_the_one_inside_but_a_hand_does()
    {
        Start("kitchen");
        Press("cooker/Oven/Door");
        Put("Clean plate", "cooker/Oven/Rack");
        Press("cooker/Oven/Door");
        // Read for its place only: both plates are aimed at the one behind the shut door, the
        // second 0.2 higher, and both must end on the floor.
        var inside = (Vector2)Game.Find("Clean plate").Position;
        PutFoot("Spare plate", inside);
        PutFoot("Biscuit plate", inside + new Vector2(0, 0.2f));
        Assert.Equal(("floor", "floor"), (Game.Find("Spare plate").Parent!.Name, Game.Find("Biscuit plate").Parent!.Name));

        Game.Run(12); // they broke, and are back on their shelves
        Put("Spare plate", "ada" + Hand);
        Hold("Biscuit plate", "ada" + Hand);
        // The same 0.2 above a plate, but in an open hand, where the second plate must come to lie
        // on the first.
        LetGo(Game.At("ada" + Hand, up: 0.2f));
        Assert.True(Game.Find("Biscuit plate").IsChildOf(Game.Find("Spare plate")));
    }
}
