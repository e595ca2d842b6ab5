/*
 * Checks particle entities: the systems they build from a template, the tint a receiver gives
 * them, and the shaped player that plays them from an outline and fades them out. Fire sets up a
 * room with the Sparks pattern and an entity named fire that uses it; Play goes on from there with
 * a player that has run for 10 frames. A destroyed system is built again when it is next needed,
 * so the tests read particleSystem afresh after such a step.
 */
using Framework.Core.FlatLight;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Lighting;

public sealed class ParticleEntityTests
{
    /// <summary>An L, 2 wide and 2 high.</summary>
    private const string Outline = """ "PolygonCollider2D": { "Points": [[0, 0], [0, 2], [1, 2], [1, 1], [2, 1], [2, 0]] } """;

    /// <summary>
    /// embers is a child of pattern, so an entity built from it holds two systems, pattern's at
    /// index 0 and embers' at index 1. The tests count on these numbers, such as the rate of 40,
    /// the speeds and the lifetime of 0.5.
    /// </summary>
    private const string Sparks =
        """
        {
          "name": "pattern", "components": {
            "ParticleSystem": { "StartSpeed": [2, 3], "StartColor": "black", "EmissionRate": 40, "StartLifetime": 0.5, "PlaysWhenEnabled": false },
            "ParticleRenderer": { "Mode": "Stretch", "Material": "Particles/Additive" }
          },
          "children": [ { "name": "embers", "components": { "ParticleSystem": { "StartLifetime": 0.1, "Loops": false, "Duration": 0.1 } } } ]
        },
        """;

    [Fact]
    public void AnEntityStartsFromItsTemplateAndBuildsOneSystemOnEachVisit()
    {
        using var lit = Fire(""" "size": [7, 8], "start": true """);
        lit.Find<ParticleSystemEntity>("fire").ChangeColor(Color.Green);

        lit.ComeBack();

        var fire = lit.Find<ParticleSystemEntity>("fire");
        var (system, renderer) = (fire.particleSystem, fire.particleSystem.Get<ParticleRenderer>()!);
        // A single child after the second visit shows that the system built on the first didn't
        // come back beside the new one.
        Assert.Equal((1, "pattern (Entity Clone)", true), (fire.Transform.ChildCount, system.Name, fire.IsEmitting));
        // Speed comes from the template and size from the entity's own settings. The green set
        // before the save is gone, which leaves the template's black.
        Assert.Equal((new ParticleRange(2, 3), new ParticleRange(7, 8), Color.Black), (system.StartSpeed, system.StartSize, system.StartColor.max));
        Assert.Equal((ParticleRenderMode.Stretch, "Particles/Additive"), (renderer.Mode, renderer.Material!.Shader.Name));
    }

    [Fact]
    public void ColoursAndSpeedsReachTheSystemsOfACopyAndOfANewCreation()
    {
        using var lit = Fire(""" "simulationSpeed": 2 """);
        var fire = Object.Copy(lit.Find<ParticleSystemEntity>("fire"));
        fire.ChangeColor(Color.Green, 1);
        // There is no third system, so index 2 must change nothing.
        fire.ChangeColor(Color.Red, 2);
        Assert.Equal([Color.Black, Color.Green], fire.GetAllBelow<ParticleSystem>().Select(static system => system.StartColor.min));

        Object.DestroyNow(fire.particleSystem.GameObject);
        // The destroyed system has to be built anew for these calls to reach it. Both multiply the
        // entity's own speed of 2, so the result is 2 * 3 = 6 and not 18.
        fire.MultiplySimulationSpeedRecursive(3);
        fire.MultiplySimulationSpeedRecursive(3);
        fire.ChangeColorRecursive(Color.Blue);

        Assert.Equal([(6f, Color.Blue), (6f, Color.Blue)], fire.GetAllBelow<ParticleSystem>().Select(static system => (system.SimulationSpeed, system.StartColor.min)));
    }

    [Fact]
    public void ASystemThatWasOnlyFoundIsLeftAsItIs()
    {
        // Without a template the entity takes the system on its own object and doesn't own its
        // looks: colour and speed changes pass it by, so it stays white at speed 1.
        using var lit = new LitGame("""{ "name": "fire", "components": { "ParticleSystemEntity": {}, "ParticleSystem": {} } }""");
        var fire = lit.Find<ParticleSystemEntity>("fire");

        fire.ChangeColor(Color.Green);
        fire.ChangeSimulationSpeed(5);
        Complaints.Expect("can not change colors by index before Init on fire!");
        fire.ChangeColor(Color.Green, 0);

        Assert.Equal((Color.White, 1f), (fire.particleSystem.StartColor.min, fire.particleSystem.SimulationSpeed));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItGoesWithItsSystemUnlessItWasStopped(bool isStopped)
    {
        using var lit = Fire(""" "loop": false, "duration": 0.2, "stop": "Destroy", "destroyEntityToo": true """);
        var fire = lit.Find<ParticleSystemEntity>("fire");

        fire.Play();
        // Three frames fall inside the 0.2 s of play, so Stop cuts it short. The 30 after them
        // cover the rest of the play and the 0.5 s that the last particles live.
        lit.Game.Run(3);
        if (isStopped) fire.Stop();
        lit.Game.Run(30);

        Assert.Equal(isStopped, fire.IsAlive());
    }

    [Fact]
    public void TheReceiverKeepsAnUnlitTintForEachSystem()
    {
        using var lit = Fire("", """ "FlatLightPSEntity": {} """).AtNight();
        var (receiver, system) = (lit.Find<FlatLightPSEntity>("fire"), lit.Find<ParticleSystemEntity>("fire").particleSystem);

        // Set at night, red must reach the override at once as (0.5, 0, 0), while the receiver
        // keeps the unlit value. An index without a system reads as Clear.
        receiver.SetOriginalColor(0, 0, Color.Red);

        var block = new PropertyBlock();
        system.Get<ParticleRenderer>()!.GetOverrides(block);
        Assert.Equal(new Color(0.5f, 0, 0), block.GetColor(Shader.PropertyId("_TintColor")));
        Assert.Equal((Color.Red, Color.Clear), (receiver.GetOriginalColor(system), receiver.GetOriginalColor(0, 9)));
    }

    [Fact]
    public void AnOutlineOutlivesItsColliderASaveAndItsSystem()
    {
        // The path "." points the shape at the entity's own collider. That collider is gone after
        // the visit, so the area of 3, from 2 by 1 plus 1 by 1, must come from an outline that was
        // kept.
        using var lit = Fire("", Outline + """, "ParticleSystemPolygonShape": { "polygonCollider": "." } """);
        lit.ComeBack();
        var fire = lit.Find<ParticleSystemEntity>("fire");
        Assert.Null(fire.Get<PolygonCollider2D>());
        Assert.Equal((ParticleShape.Mesh, 3f), (fire.particleSystem.Shape, AreaOf(fire.particleSystem.ShapeMesh!)));

        // The system built in place of this one must be given the outline as well.
        Object.DestroyNow(fire.particleSystem.GameObject);

        Assert.Equal(3, AreaOf(fire.particleSystem.ShapeMesh!));
    }

    [Fact]
    public void AShapedPlayHalvesItsRateEachSecondAndStopsAfterTheLastWait()
    {
        using var lit = Fire("", Outline);
        var (player, fire) = Play(lit);

        // The rate halves at once, from 40 to 20, and again to 10 after the wait of 1 that Play
        // sets as stopDelay. The entity is passed as the host on which the fade runs.
        player.StopParticle(instant: false, fire);
        Assert.Equal(20, fire.particleSystem.EmissionRate.max);
        lit.Game.Run(31);
        Assert.Equal(10, fire.particleSystem.EmissionRate.max);

        lit.Game.RunUntil(() => !fire.IsPlaying);
        Assert.Equal((new Vector3(4, 5), 3f), (fire.particleSystem.Transform.Position, AreaOf(fire.particleSystem.ShapeMesh!)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANewPlayEndsAFadeOut(bool inItsLastWait)
    {
        using var lit = Fire("", Outline);
        var (player, fire) = Play(lit);
        // With no particles left the fade goes straight to its last wait, the other state in which
        // a new play can meet it.
        if (inItsLastWait) fire.Clear();
        player.StopParticle(instant: false, fire);

        fire.SetEmissionAndShape();
        player.PlayParticle(fire.Get<PolygonCollider2D>());
        // Ninety frames are time enough for a surviving fade to cut the rate again or stop the
        // entity, so a rate of 40 shows that it ended.
        lit.Game.Run(90);

        Assert.Equal((true, 40f), (fire.IsEmitting, fire.particleSystem.EmissionRate.max));
    }

    [Fact]
    public void AFadeOutEndsItsSoundAlsoWhenTheParticlesAreStopped()
    {
        using var lit = Fire("", Outline);
        var (player, fire) = Play(lit);
        // The clip lasts 10 seconds, far longer than the frames run here, so the silence at the
        // end comes from the fade and not from the clip running out.
        player.audioClip = new AudioClip("Foam", 48000 * 10, 1, 48000);
        player.PlayAudio();
        player.StopParticle(instant: false, fire);

        fire.Stop();
        lit.Game.Run(15);
        Assert.True(player.AudioController!.IsPlaying);
        lit.Game.Run(60);
        Assert.False(player.AudioController.IsPlaying);
    }

    [Fact]
    public void WhatIsMissingIsToldAndAFadeWithoutAHostStopsAtOnce()
    {
        using var lit = Fire("", Outline + """, "SpriteRenderer": {} """);
        var (player, fire) = Play(lit);

        Complaints.Expect("no active component to fade out on");
        // Without a host nothing can carry the waits of a fade, so the player complains and stops
        // the particles at once.
        player.StopParticle(instant: false);
        Complaints.Expect("null Mesh received");
        // This renderer was given no sprite, so there is no mesh to make of it and nothing starts.
        player.PlayParticle(fire.Get<SpriteRenderer>());

        Assert.Equal((false, 0), (fire.IsPlaying, fire.particleSystem.Count));
    }

    [Fact]
    public void ThePlayerKeepsItsSoundPlayerForItself()
    {
        using var lit = Fire("", Outline);
        var (player, fire) = Play(lit);
        player.audioClip = new AudioClip("Foam", 48000, 1, 48000);

        player.PlayParticle(fire.Get<PolygonCollider2D>());
        var kept = player.AudioController!;
        Assert.True(kept.IsPlaying);
        player.StopParticle(instant: true);

        Assert.False(kept.IsPlaying);
        // kept is idle by now, yet the manager must hand out another one, or a foreign sound would
        // run through this player's controller.
        Assert.NotSame(kept, SoundManager.GetSoundManager()!.Play(player.audioClip));
        player.PlayAudio();
        Assert.Same(kept, player.AudioController);
    }

    /// <summary>
    /// Either text may be empty, which leaves a comma before a closing brace; the reader of room
    /// text accepts that.
    /// </summary>
    private static LitGame Fire(string settings, string more = "") =>
        new(Sparks + $$"""{ "name": "fire", "components": { "ParticleSystemEntity": { "template": "/pattern", {{settings}} }, {{more}} } }""");

    private static (ShapedParticleSystemPlayer, ParticleSystemEntity) Play(LitGame lit)
    {
        var fire = lit.Find<ParticleSystemEntity>("fire");
        var player = new ShapedParticleSystemPlayer { particleEntity = fire, stopDelay = 1 };
        player.PlayParticle(fire.Get<PolygonCollider2D>(), new Vector3(4, 5));
        lit.Game.Run(10);
        return (player, fire);
    }

    /// <summary>
    /// Adds up the triangles, each being half the length of the cross product of two of its edges:
    /// (0, 0), (2, 0), (0, 2) gives 4 / 2 = 2. Overlapping triangles would count twice.
    /// </summary>
    private static float AreaOf(Mesh mesh) =>
        mesh.Triangles.Select(corner => mesh.Vertices[corner]).Chunk(3).Sum(static at => Vector3.Cross(at[1] - at[0], at[2] - at[0]).Length / 2);
}
