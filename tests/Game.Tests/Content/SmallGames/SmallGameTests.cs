/*
 * Plays the three small games through their ways in and out, the keeping of the best score, a tall
 * window and repeated rounds. A test opens a room with Open, begins a round with Start, moves
 * fingers and runs frames until the panel shows or the wanted room stands. WaitFor sees a room
 * change through to its end, and Fidget plays blindly. Ends is filled by the game that Open finds
 * in the room it opens, so a test that reads Ends must open the game itself; one reached with GoTo
 * or through its door adds nothing.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>What holds for each of the small games: the ways in and out, the best score, and many fingers.</summary>
public sealed class SmallGameTests : SmallGamePlay
{
    /// <summary>
    /// The way into a game is found under the game's own name, as "to-tree" for "tree".
    /// </summary>
    private static readonly string[] s_games = ["tree", "fruit-salad", "balloon-ride"];

    [Theory]
    [InlineData("living", "cushion")]
    [InlineData("bedroom", "die")]
    public void Each_game_leads_back_to_where_it_was_entered_and_what_was_held_stays_there(string home, string thing)
    {
        // Finger 1 holds the thing through the tap on the door and the change of room, while
        // finger 0 does the tapping.
        Open(home);
        foreach (var game in s_games)
        {
            Game.LookAt($"to-{game}");
            Step();
            var held = Game.Find<Draggable>(thing);
            Down(held.GetCollider()!.WorldBounds.center, finger: 1);
            Game.Run(0.1f);
            Move(new Vector2(-2.5f, 1.2f), finger: 1);
            Game.Run(0.4f);
            Assert.True(held.Transform.Position.y < 2);

            Press(Game.Find($"to-{game}").Position);
            WaitFor(game);
            // The held finger is lifted only once the game's room stands, at a place that has
            // nothing to do with the thing; the thing must still lie near x = -2.5, where it was
            // carried before.
            Up(Vector2.Zero, finger: 1);
            Start();
            Press(Game.Find("Screen/Exit").Position);
            WaitFor(home);

            Assert.Equal(0, Running);
            Assert.InRange(Game.Find(thing).Position.x, -4, -1);
            // The view must have come back as well: the door one went through is within two units
            // of its middle.
            Assert.InRange(Game.Find($"to-{game}").Position.x - Camera.Main!.Transform.Position.x, -2, 2);
        }
    }

    [Theory]
    [InlineData("tree", "treeMingameHighScore")]
    [InlineData("fruit-salad", "HIGHSCORE")]
    [InlineData("balloon-ride", "flyerhighscore")]
    public void A_best_score_replaces_nonsense_and_outlasts_a_kill(string game, string key)
    {
        // The key holds text where a number belongs. The loop runs for as long as it reads as 0,
        // so a round without a point is followed by another.
        Open("menu");
        Game.Stage.Storage.Preferences.Set(key, "many");
        Game.GoTo(game);
        while (Game.Stage.Storage.Preferences.GetInt(key) == 0)
        {
            Start();
            Fidget(60);
        }

        var best = Points;
        // Opening disposes the running game and starts a new one on the same folder, so from here
        // on the best score can only come from what was stored.
        Open(game);
        Start();
        // The balloon is played with a finger that stays down; the other two games are left to end
        // by themselves.
        if (game == "balloon-ride") Down(Game.Find("Balloon").Position, finger: 10);
        Assert.True(RunUntil(() => ShowsPanel, 60));
        // A game reports the best score from before the round, while the panel shows the greater
        // of that and the new points. With 7 kept and 9 reached, Ends would hold (9, 7) and the
        // panel 9.
        Assert.Equal(best, Ends[^1].Best);
        Assert.Equal(Math.Max(best, Points), ShownBest);
    }

    [Theory]
    [InlineData(-5)]
    [InlineData(100_000)]
    public void A_best_score_that_nobody_can_have_reached_is_beaten_by_the_first_point(int kept)
    {
        Open("menu");
        Game.Stage.Storage.Preferences.Set("treeMingameHighScore", kept);
        // Open ends this game at once, so the value must be written out before it.
        Game.Stage.Storage.Preferences.Flush();
        Open("tree");
        Start();
        // One tap earns the only point, and then the clock runs out. Both -5 and 100000 have to
        // count as 0, which gives (1, 0) in Ends.
        Press(new Vector2(3, 3));
        Assert.True(RunUntil(() => ShowsPanel, 20));
        // The new best does not stand on the panel at once; it needs this second.
        Game.Run(1);
        Assert.Equal([(1, 0)], Ends);
        Assert.Equal(1, ShownBest);
    }

    [Theory]
    [InlineData("tree", "Squirrel")]
    [InlineData("balloon-ride", "Balloon")]
    [InlineData("fruit-salad", "Cook")]
    public void A_tall_window_shows_the_whole_player(string game, string player)
    {
        Open(game);
        // The window changes while the game is already open, so the view has to follow it. The
        // whole player fits when both corners of each picture below it lie within the view.
        Game.Stage.Screen.Resize(720, 1280);
        Game.Run(0.1f);
        var view = Camera.Main!.WorldRect;
        Assert.All(Game.Find(player).GetAllBelow<SpriteRenderer>(), picture => Assert.True(view.Contains(picture.WorldBounds.Min) && view.Contains(picture.WorldBounds.Max)));
    }

    [Theory]
    [InlineData("tree")]
    [InlineData("fruit-salad")]
    [InlineData("balloon-ride")]
    public void Leaving_in_the_middle_leaves_nothing_behind(string game)
    {
        Open(game);
        var ownSounds = new[] { "tree-tune", "salad-tune", "balloon-tune", "balloon-breeze" };
        // Going back ends in the menu, while the exit button ends in the room the game belongs to:
        // the living room for the tree, the bedroom for the others.
        foreach (var byEscape in new[] { true, false })
        {
            Game.GoTo(game);
            Start();
            if (game == "balloon-ride") Down(Game.Find("Balloon").Position, finger: 10);
            // The salad is left only once a splash is there, so that there is one to clear away.
            // If a round ends before that, another is started.
            while (game == "fruit-salad" && !IsSplashed())
            {
                if (ShowsPanel) Start();
                Fidget(0.1f);
            }

            Step();
            Assert.Equal(1, Running);
            Assert.NotEmpty(Heard());

            if (byEscape) Game.Stage.Input.Post(InputEvent.Back);
            else Press(Game.Find("Screen/Exit").Position, finger: 11);
            WaitFor(byEscape ? "menu" : game == "tree" ? "living" : "bedroom");

            Assert.Equal(0, Running);
            Assert.Empty(Heard());
            Assert.False(IsSplashed());
        }

        // A round that was left is not a finished one, so no best score may have been written for
        // it.
        Assert.DoesNotContain(["treeMingameHighScore", "HIGHSCORE", "flyerhighscore"], Game.Stage.Storage.Preferences.Has);

        bool IsSplashed() => Game.Stage.Scenes.GetAll<Transform>().Exists(static thing => thing.Name.StartsWith("juice-splash"));

        // Only the games' own clips count; other sounds in the room one comes to are passed over.
        List<AudioSource> Heard() => Game.Stage.Scenes.GetAll<AudioSource>().FindAll(source => source.IsPlaying && ownSounds.Contains(source.Clip?.Name));
    }

    /// <summary>In another world nothing may bring up the card, and a page may have a picture of its own and lie beside the panel.</summary>
    [Theory]
    [InlineData("tree", false)]
    [InlineData("fruit-salad", false)]
    [InlineData("balloon-ride", false)]
    [InlineData("balloon-ride", true)]
    public void A_game_can_be_played_again_whatever_moves_its_panel(string game, bool hasOtherAnimation)
    {
        Open(game);
        var (panel, card) = (Game.Find("Screen/Panel"), Game.Find("Screen/Panel/Card"));
        var (first, again) = (card.Find("First")!.GameObject, card.Find("Again")!.GameObject);
        if (hasOtherAnimation) panel.Get<Animator>()!.Controller = card.Find("Play")!.Get<Animator>()!.Controller;
        else Platform.Object.Destroy(panel.Get<Animator>()!);
        Step();
        // This half alpha and the full scale of the card are what the end of each round must bring
        // back, whatever was done to hide them.
        panel.Get<Image>()!.Alpha = 0.5f;
        card.LocalScale = Vector3.One;
        first.Add<Image>();
        again.Add<Image>();
        // Outside the panel this part no longer vanishes along with it, so it has to be hidden and
        // shown by itself.
        again.Transform.SetParent(panel.Parent);
        for (var round = 0; round < 3; round++)
        {
            Start();
            Game.Run(0.3f);
            Assert.False(panel.GameObject.IsActiveInHierarchy || again.IsActiveInHierarchy);

            if (game == "balloon-ride") Down(Game.Find("Balloon").Position, finger: 10);
            Assert.True(RunUntil(() => ShowsPanel, 60));
            // The finger on the balloon must go before the next round puts it down again.
            Up(Vector2.Zero, finger: 10);
            Assert.Equal((false, true), (first.IsActiveInHierarchy, again.IsActiveInHierarchy));
            Assert.Equal((Vector3.One, 0.5f), (card.LocalScale, panel.Get<Image>()!.Alpha));
        }
    }

    private void WaitFor(string room)
    {
        // The name alone does not do, since the change may still be under way when the new room is
        // already the current one.
        Assert.True(RunUntil(() => Rooms.CurrentRoom?.Name == room && !Rooms.IsChangingRoom, 5));
        Game.Run(1);
    }

    /// <summary>Ten fingers come, wander and go, until the game is over.</summary>
    private void Fidget(float seconds)
    {
        // The seed is the frame count, so a later call wanders over other places, while the same
        // run repeats itself.
        var dice = new Dice(Time.Frame);
        // A pass takes a step and 0.16 seconds, about 0.19 at 30 frames a second, and counts as
        // 0.2. So 0.1 gives a single pass and 60 at most about 300.
        for (; seconds > 0 && !ShowsPanel; seconds -= 0.2f)
        {
            for (var finger = 0; finger < 10; finger++) Down(Anywhere(), finger);
            Step();
            for (var finger = 0; finger < 10; finger++) Move(Anywhere(), finger);
            Game.Run(0.1f);
            for (var finger = 0; finger < 10; finger++) Up(Anywhere(), finger);
            Game.Run(0.06f);
        }

        Vector2 Anywhere() => new(dice.Float(-5, 5), dice.Float(0.5f, 6));
    }
}
