/*
 * Drives particle systems frame by frame on a Stage and checks how many particles live, where they
 * are and when a system counts as finished. Make builds an effect with a known rate and lifetime,
 * so that expected counts follow from simple sums, and Run turns seconds into frames of equal
 * length. Most tests read Count, the playing flags or the renderer's bounds after Run. One draws
 * into a bitmap, and another measures memory.
 */
using SkiaSharp;

namespace Platform.Tests.Particles;

public sealed class ParticleSystemTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(10)]
    [InlineData(30)]
    [InlineData(60)]
    public void As_many_are_born_at_any_frame_rate(int rate)
    {
        var steam = Make(system => system.StartLifetime = 0.5f);
        Run(2, rate);
        // 100 a second living half a second make 50. The margin covers births and deaths that fall
        // on the edge of a frame.
        Assert.InRange(steam.Count, 49, 52);

        var puff = Make(system =>
        {
            system.Loops = false;
            system.Duration = 0.25f;
        });
        Run(0.5f, rate);
        // Exactly 100 × 0.25, although at 10 frames a second the emission ends in the middle of
        // the third frame, so that frame may only count in part.
        Assert.Equal(25, puff.Count);
        // A system that runs out by itself goes on playing until its last particle is gone. The
        // last is born at 0.25 s and dies at 1.25 s, before the second check at 1.5 s.
        Assert.Equal((true, false), (puff.IsPlaying, puff.IsEmitting));
        Run(1, rate);
        Assert.Equal((false, 0), (puff.IsPlaying, puff.Count));
    }

    [Fact]
    public void Stopping_lets_them_live_on_and_clearing_does_not()
    {
        var parent = Make();
        var child = Make(system => system.Transform.SetParent(parent.Transform));
        Run(0.5f);
        child.Stop(withChildren: false);
        Assert.True(parent.IsEmitting);
        parent.Stop();
        // An explicit Stop ends IsPlaying at once, unlike running out; Count and IsBusy still tell
        // of the particles left over.
        Assert.False(parent.IsPlaying);
        Run(0.2f);
        Assert.True(parent.Count > 0 && child.Count > 0);
        Assert.True(parent.IsBusy());

        parent.Clear(withChildren: false);
        // The parent is empty on its own, but counts as busy with its children because the child's
        // particles were spared.
        Assert.Equal((false, true), (parent.IsBusy(withChildren: false), parent.IsBusy()));
        parent.Play();
        // Play reaches down to the child even though that one had been stopped separately.
        Assert.True(child.IsEmitting);
        parent.Stop(clear: true);
        Assert.False(parent.IsBusy());

        parent.Play();
        Run(0.2f);
        parent.Pause();
        var held = parent.Count;
        // Five times the lifetime passes, so an unchanged count means that ageing stands still as
        // well as emission.
        Run(5);
        Assert.Equal((held, true), (parent.Count, parent.IsPaused));
        parent.GameObject.SetActive(false);
        Assert.Equal((0, false), (parent.Count, parent.IsPlaying));
        parent.Play();
        // Play does not start a system whose object is switched off; it plays only once the object
        // is on again.
        Assert.False(parent.IsPlaying);
        parent.GameObject.SetActive(true);
        Assert.True(parent.IsPlaying);
    }

    [Fact]
    public void The_stop_action_waits_for_the_last_particle_of_the_group()
    {
        var parent = Make(system => (system.Loops, system.Duration, system.StopAction) = (false, 0.1f, ParticleStopAction.Destroy));
        var child = Make(system =>
        {
            system.Transform.SetParent(parent.Transform);
            (system.Loops, system.Duration) = (false, 0.5f);
        });
        Run(1.3f);
        // The parent's last particle is gone by 0.1 + 1 = 1.1 s, but the child's lives until 0.5 +
        // 1 = 1.5 s. At 1.3 s the object must therefore still exist, and at 1.7 s it must not.
        Assert.Equal(0, parent.Count);
        Assert.True(parent.GameObject != null && child.Count > 0);
        Run(0.4f);
        Assert.True(parent == null);

        // Set up and stopped before it had sent out anything: there is no end to tell of.
        var quiet = Make(system => system.StopAction = ParticleStopAction.Destroy);
        quiet.Stop();
        Run(0.2f);
        Assert.True(quiet != null);

        var heard = 0;
        var again = Make(system => (system.Loops, system.Duration, system.StopAction) = (false, 0.1f, ParticleStopAction.Callback));
        again.OnStopped += () =>
        {
            heard++;
            again.Play();
        };
        Run(3);
        // One round takes 0.1 s of emission and 1 s of life, so the ends come at about 1.1 and 2.2
        // s; the third would come after the 3 s run.
        Assert.Equal(2, heard);
    }

    [Fact]
    public void Settings_that_were_never_set_do_no_harm()
    {
        var told = Complaints.Expect("never-set");
        foreach (var unset in new[] { float.MinValue, float.NaN, float.PositiveInfinity, int.MinValue })
        {
            var system = Make(system =>
            {
                system.Name = "never-set";
                // Reflection finds the public settings, so one that is added later is tested here
                // without a change.
                foreach (var property in typeof(ParticleSystem).GetProperties().Where(property => property.CanWrite && property.SetMethod!.IsPublic))
                {
                    if (property.PropertyType == typeof(float)) property.SetValue(system, unset);
                    if (property.PropertyType == typeof(ParticleRange)) property.SetValue(system, new ParticleRange(unset, 1));
                }

                // These three are put right again so that births can be counted: 100 a second for
                // half a second make 50, whatever the other settings hold.
                system.EmissionRate = 100;
                system.StartLifetime = 1;
                system.SimulationSpeed = 1;
            });
            Run(0.5f);
            Assert.Equal(50, system.Count, 2f);
            Assert.True(float.IsFinite(system.Get<ParticleRenderer>()!.WorldBounds.Size.Length));
            // Now the values go bad in a running system. No count is asked for; the frames and the
            // destruction only have to get through.
            system.SimulationSpeed = unset;
            system.EmissionRate = unset;
            system.StartLifetime = unset;
            system.MaxCount = int.MinValue;
            Run(0.5f);
            Object.DestroyNow(system.GameObject);
        }

        // One complaint for the whole loop, not one per system, value or frame.
        Assert.Single(told);
    }

    [Fact]
    public void In_the_room_they_leave_a_trail_and_with_the_object_they_go_along()
    {
        var trail = Make(system => system.Space = ParticleSpace.World);
        var halo = Make();
        // Without speed, shape or size, the bounds show nothing but the movement of the emitter.
        foreach (var system in new[] { trail, halo }) (system.StartSpeed, system.ShapeEnabled, system.StartSize) = (0, false, 0);
        for (var i = 0; i < 30; i++)
        {
            trail.Transform.Position = halo.Transform.Position = new Vector3(i / 3f, 0);
            Run(1 / 30f);
        }

        // The emitter travels from 0 to 29 / 3, about 9.7, within the one second a particle lives,
        // so the trail spans nearly the whole way.
        Assert.InRange(trail.Get<ParticleRenderer>()!.WorldBounds.Size.x, 8, 10);
        Assert.Equal(0, halo.Get<ParticleRenderer>()!.WorldBounds.Size.x);
    }

    [Fact]
    public void Every_shape_gives_birth_within_its_reach()
    {
        var mesh = new Mesh { Vertices = [new Vector3(0, 0), new Vector3(1, 0), new Vector3(1, 1)], Triangles = [0, 1, 2] };
        foreach (var shape in Enum.GetValues<ParticleShape>())
        {
            var system = Make(system =>
            {
                (system.Shape, system.ShapeMesh, system.MeshBirth) = (shape, mesh, MeshBirth.Triangle);
                (system.StartSpeed, system.StartSize, system.EmissionRate) = (0, 0, 1000);
            });
            Run(0.5f);
            var bounds = system.Get<ParticleRenderer>()!.WorldBounds;
            Assert.True(bounds.Min.x >= -1.45f && bounds.Min.y >= -1.45f && bounds.Max.x <= 1.45f && bounds.Max.y <= 1.45f, $"{shape}: {bounds}");
            // Guards against a shape that stays within its reach only because its births crowd
            // around one point.
            Assert.True(bounds.Size.x > 0.8f, $"{shape} fills its width");
            Assert.Equal(0, bounds.Size.z);
            Object.DestroyNow(system.GameObject);
        }
    }

    [Fact]
    public void Broken_meshes_give_birth_all_the_same()
    {
        // No mesh, an empty one, a vertex without triangles, and a list with indices outside the
        // vertices whose length is no multiple of three.
        foreach (var mesh in new[] { null, new Mesh(), new Mesh { Vertices = [Vector3.One] }, new Mesh { Vertices = [Vector3.One], Triangles = [0, 7, -1, 0] } })
        {
            var system = Make(system => (system.Shape, system.ShapeMesh, system.MeshBirth) = (ParticleShape.Mesh, mesh, MeshBirth.Edge));
            Run(0.1f);
            Assert.True(system.Count > 0);
        }
    }

    [Fact]
    public void A_thousand_particles_leave_no_garbage()
    {
        var system = Make(system =>
        {
            (system.EmissionRate, system.StartLifetime) = (2000, new ParticleRange(0.4f, 0.6f));
            (system.SizeOverLife, system.ColorOverLife) = (AnimationCurve.Linear(0, 0, 1, 1), Gradient.Between(Color.Red, Color.Blue));
        });
        // Two seconds of warm-up let buffers grow to their working size and code be compiled
        // before the counter is read.
        Run(2);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.InRange(system.Count, 900, 1000);
    }

    [Fact]
    public void They_are_seen_where_they_are()
    {
        new GameObject("camera") { Transform = { Position = new Vector3(0, 0, -10) } }.Add<Camera>().OrthographicSize = 1;
        var glow = Make(system =>
        {
            (system.ShapeEnabled, system.StartSpeed, system.StartSize) = (false, 0, 1);
            system.StartColor = Color.Red;
        });
        glow.Transform.Position = new Vector3(0.5f, 0.5f);
        using var picture = new SKBitmap(40, 40);
        using var canvas = new SKCanvas(picture);
        Run(0.5f);
        // A frame of zero length draws the picture without moving the particles on.
        _stage.RunFrame(0, () => StageRenderer.Draw(canvas, 40, 40));
        canvas.Flush();
        // An orthographic size of 1 shows 2 units over 40 pixels, so 20 a unit. The glow at (0.5,
        // 0.5) lands at x = 20 + 10 and, as pixels count downwards, y = 20 - 10.
        var (there, elsewhere) = (picture.GetPixel(30, 10), picture.GetPixel(8, 32));
        Assert.True(there.Red > 200 && there.Green < 60, $"{there}");
        Assert.NotEqual(there, elsewhere);
    }

    /// <summary>100 a second, each living for a second.</summary>
    private static ParticleSystem Make(Action<ParticleSystem>? set = null)
    {
        // Switched off until the settings are in, so that the system does not begin with its
        // defaults. The callback runs after the rate and lifetime are set and can replace them.
        var thing = new GameObject("effect") { IsActive = false };
        var system = thing.Add<ParticleSystem>();
        (system.EmissionRate, system.StartLifetime) = (100, 1);
        set?.Invoke(system);
        thing.SetActive(true);
        return system;
    }

    private void Run(float seconds, int rate = 30)
    {
        // Rounded, not cut off: a product that lands just below a whole number would otherwise
        // lose a frame.
        for (var i = (int)MathF.Round(seconds * rate); i > 0; i--) _stage.RunFrame(1f / rate);
    }
}
