/*
 * Plays the workshop's boiler with scripted touches and game time, then reads what a player would
 * see and hear. A Restart stands between acting and checking where a state must outlast the end of
 * the game. Bursting is left to chance, so the pipe tests step time or call the chance directly
 * until it falls, and look at the pending call to tell whether another one is to come.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Custom;

namespace Game.Tests.Content;

/// <summary>The workshop's boiler: a pipe that bursts, and a fan.</summary>
public sealed class BoilerTests() : RoomPlay("workshop")
{
    /// <summary>
    /// Looked up at each use, so no reference is kept across a Restart.
    /// </summary>
    private PipeRepairZone Pipe => Game.Find<PipeRepairZone>("boiler/Pipe");

    private ParticleSystem Spray => Game.Find<ParticleSystem>("boiler/Pipe/Spray");

    [Fact]
    public void A_pipe_left_as_it_burst_sprays_after_a_restart_until_the_wrench_mends_it()
    {
        // Waits at most 10 seconds, 100 steps of 0.1, for chance to burst the pipe, and stops at
        // the burst so that the spray has not yet begun.
        for (var i = 0; i < 100 && !Pipe.breaked; i++) Game.Run(0.1f);
        Game.Run(0.4f);
        Assert.Equal((true, false), (IsShown("boiler/Burst"), Spray.IsEmitting));

        Restart();
        Put("hammer", "boiler/Pipe");
        for (var i = 0; i < 110 && !IsHeard("boiler/Pipe/Hiss"); i++) Game.Run(0.1f);
        Assert.Equal((true, true, 1), (Spray.IsEmitting, IsHeard("boiler/Pipe/Hiss"), Picture("boiler/Puddle").Color.a));

        Put("wrench", "boiler/Pipe");
        Assert.Equal((false, false, true), (Spray.IsEmitting, IsHeard("boiler/Pipe/Hiss"), IsShown("boiler/Whole")));
        Restart();
        Game.Run(2);
        Assert.Equal((false, 0), (Spray.IsEmitting, Picture("boiler/Puddle").Color.a));

        // It has further chances, until something is dragged past it.
        Assert.True(Pipe.IsCallPending(nameof(PipeRepairZone.BreakOrNot)));
        // The hammer mends nothing here and only passes by, which is enough to cancel the pending
        // chance.
        Put("hammer", "boiler/Pipe");
        Assert.False(Pipe.IsCallPending(nameof(PipeRepairZone.BreakOrNot)));
    }

    [Fact]
    public void A_mended_pipe_bursts_again_at_about_one_chance_in_four()
    {
        Pipe.RepairPipeZone();
        var bursts = 0;
        for (var chance = 0; chance < 1010; chance++)
        {
            Pipe.BreakOrNot();
            // A chance that fails schedules the next one, so no pending call means a burst.
            // Cancelling and mending then give each round the same start.
            if (!Pipe.IsCallPending(nameof(PipeRepairZone.BreakOrNot))) bursts++;
            Pipe.CancelCalls();
            Pipe.RepairPipeZone();
        }

        // One in four of 1010 is 252.5, and the range leaves room for luck on both sides.
        Assert.InRange(bursts, 220, 300);

        do
        {
            Pipe.CancelCalls();
            Pipe.BreakOrNot();
        }
        while (Pipe.IsCallPending(nameof(PipeRepairZone.BreakOrNot)));
        Game.Run(11.2f);
        Assert.Equal((true, true), (IsShown("boiler/Burst"), Spray.IsEmitting));
    }

    [Fact]
    public void A_wrench_that_waits_there_mends_the_pipe_though_a_hammer_has_been_carried_past()
    {
        Hold("wrench", "boiler/Pipe");
        Game.LookAt("boiler/Pipe");
        Game.Play($"0 down {Game.At("hammer")} 1\n0.4 move {Game.At("boiler/Pipe")} 1\n0.8 move {Game.At("hammer")} 1\n1 up 1");
        // Set by hand instead of waiting for chance, while the first finger still holds the wrench
        // there.
        Pipe.breaked = true;
        Game.Run(0.1f);
        Assert.False(Pipe.breaked);
    }

    [Fact]
    public void A_wrench_that_was_thrown_away_comes_back_to_the_bench()
    {
        var home = Game.Find("wrench").Position;
        Put("wrench", "control-desk");
        Game.Find<Draggable>("wrench").DestroyMe(forever: false, scaleDown: true, deactivate: false);
        Game.Run(5);
        Assert.InRange((Game.Find("wrench").Position - home).Length, 0, 0.2f);
    }

    [Fact]
    public void The_fan_is_found_at_the_step_where_it_was_left()
    {
        Press("boiler/Fan");
        Press("boiler/Fan");
        AssertFan("Low Middle", 1.1f, 0.75f);
        Game.Run(2);
        Restart();
        AssertFan("Low Middle", 1.1f, 0.75f);
        Press("boiler/Fan");
        AssertFan("Low Middle High", 1.7f, 1);
        Press("boiler/Fan");
        // The fourth press turns the fan off; lifetime and volume then read 0.5 although nothing
        // steams or whirrs.
        AssertFan("", 0.5f, 0.5f);
    }

    private bool IsHeard(string voice) => Game.Find<ActionAudioControl>(voice).control.AudioController?.IsPlaying == true;

    private void AssertFan(string lamps, float lifetime, float volume)
    {
        var (fan, steam) = (Game.Find<SmokeExhaust>("boiler/Fan"), Game.Find<ParticleSystem>("boiler/Fan/Steam"));
        Assert.Equal(lamps, string.Join(' ', fan.powerIndicators.Where(static lamp => lamp!.IsActive).Select(static lamp => lamp!.Name)));
        Assert.Equal((lamps != "", lamps != ""), (steam.IsEmitting, IsHeard("boiler/Fan/Whirr")));
        Assert.Equal(lifetime, steam.StartLifetime.max, 0.001f);
        Assert.Equal(volume, fan.fanLoop!.control.AudioController!.Volume, 0.001f);
    }
}
