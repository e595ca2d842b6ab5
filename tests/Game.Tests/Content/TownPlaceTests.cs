/*
 * Checks in the shop, the clinic and the park that things let go on a piece of furniture land in
 * the right part of it, and that cars and boards make room for the next one. The tests hold and
 * release things with the helpers of RoomPlay, let the game run for the thing to settle, and read
 * its parent or what a place holds. Some restart the game to see what remains of a run.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>What looks like a place for a thing takes it all over.</summary>
public sealed class TownPlaceTests() : RoomPlay("shop")
{
    /// <summary>
    /// The numbers are offsets from the middle point of the furniture's transform, and the last
    /// name is that of the direct parent. The Tractor let go at 1.2, 1.5 belongs to Start; at 0,
    /// 0.3 it is too low and goes to the floor.
    /// </summary>
    [Theory]
    [InlineData("shop", "Red car", "race-track", -1.6f, 4.3f, "Start")]
    [InlineData("shop", "Fire engine", "race-track", 1.2f, 2.7f, "Start")]
    [InlineData("shop", "Tractor", "race-track", 1.2f, 1.5f, "Start")]
    [InlineData("shop", "Tractor", "race-track", 0, 0.3f, "floor")]
    [InlineData("shop", "hopping-robot", "fruit-stand", 1.25f, 1.6f, "Tray")]
    [InlineData("shop", "hopping-robot", "checkout", 2, 1.15f, "Belt")]
    [InlineData("shop", "hopping-robot", "checkout", 2, 0.5f, "floor")]
    [InlineData("clinic", "toni", "Stretcher", 0.2f, 1.2f, "Deck")]
    [InlineData("park", "zara", "Second board", -0.2f, 1.2f, "Deck")]
    [InlineData("park", "skateboard", "Ramp", 2.3f, 1.2f, "Left top")] // where a run begins
    [InlineData("park", "skateboard", "Ramp", 2.3f, -0.6f, "floor")]
    public void What_is_let_go_there_stays_there(string room, string thing, string furniture, float right, float up, string place)
    {
        Start(room);
        Hold(thing, furniture);
        LetGo(Game.At((Vector2)Game.Find(furniture).Position + new Vector2(right, up)));
        Game.Run(1);
        Assert.Equal(place, Game.Find(thing).Parent!.Name);
    }

    [Fact]
    public void The_next_car_sets_off_while_one_is_racing_and_that_comes_down_in_sight()
    {
        foreach (var car in (string[])["Red car", "Blue car", "Tractor"])
        {
            // Every car must hold Start a second after it is put there, which it can do just
            // because the one before has already left.
            Put(car, "race-track/Start");
            Game.Run(1);
            Assert.Equal(car, Holds("race-track/Start"));
        }

        Restart();
        Game.Run(1);
        Assert.Equal("nothing", Holds("race-track/Start"));
        foreach (var car in (string[])["Red car", "Blue car", "Tractor"])
        {
            // A car caught in mid-race must not keep a changed size, a tilt or a disabled collider
            // after the restart.
            Assert.Equal((Vector3.One, 0, true), (Game.Find(car).LocalScale, Game.Find(car).EulerAngles.z, Game.Find<BoxCollider2D>(car).Enabled));
            Assert.InRange(Game.Find(car).Position.y, 0.5f, 2);
        }
    }

    [Fact]
    public void A_car_that_is_carried_past_the_track_stays_in_the_hand()
    {
        Hold("Tractor", "race-track/Start", seconds: 0.5f);
        // The picture must still sit on the car itself: the track has not drawn it to its place
        // while the finger holds on.
        Assert.Equal(0, (Game.Find("Tractor/Look").Position - Game.Find("Tractor").Position).Length, 0.01f);
        LetGo();
        Assert.Equal("Tractor", Holds("race-track/Start"));
    }

    [Fact]
    public void Of_two_empty_boards_on_the_half_pipe_none_hides_the_other()
    {
        Start("park");
        foreach (var board in (string[])["skateboard", "Second board"])
        {
            // Both boards are let go at the same point, yet the first ends at Left top and the
            // second in Hollow.
            Hold(board, "Ramp/Hollow");
            LetGo(Game.At("Ramp/Hollow", up: 0.5f));
            Game.Run(1);
        }

        Restart();
        Assert.Equal(("Left top", "Hollow"), (Game.Find("skateboard").Parent!.Name, Game.Find("Second board").Parent!.Name));
    }
}
