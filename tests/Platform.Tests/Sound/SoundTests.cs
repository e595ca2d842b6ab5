/*
 * Tests the playing and mixing of sounds without a device. Time passes in two ways: Run lets
 * frames of the stage go by, while Mixed and direct calls of Mix take samples from the mixer and
 * run no frame. Radio and Tone make a source and its clip, and Loudness measures the peaks of a
 * mix. Left and right take turns in the samples, so one second is 96000 floats and neighbours on
 * one side lie two apart.
 */
namespace Platform.Tests.Sound;

public sealed class SoundTests : IDisposable
{
    private const int Rate = 48000;

    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Without_a_device_sounds_go_on_with_game_time()
    {
        var radio = Radio(Tone(440, 1));
        radio.Play();
        Assert.True(radio.IsPlaying);
        Run(0.5f);
        Assert.Equal(Rate / 2, radio.Position, 100f);
        Run(0.4f);
        Assert.True(radio.IsPlaying);
        Run(0.2f);
        Assert.False(radio.IsPlaying);
        Assert.Equal(0, _stage.Sound.VoiceCount);

        radio.Loops = true;
        radio.Pitch = 2;
        radio.Play(0.5f);
        Run(1.25f);
        Assert.True(radio.IsPlaying);
        // At double speed the clip lasts half a second, so it has started over by now: Position
        // counts within the clip and not since Play.
        Assert.Equal(Rate / 2, radio.Position, 2000f);
        radio.Position = 10;
        Run(0);
        Assert.InRange(radio.Position, 10, 4000);
    }

    [Fact]
    public void A_sound_on_a_hidden_object_is_silent_and_counts_as_stopped()
    {
        var radio = Radio(Tone(440, 9));
        radio.PlaysOnWake = true;
        Assert.False(radio.IsPlaying);
        radio.GameObject.SetActive(false);
        radio.Play();
        Assert.False(radio.IsPlaying);

        radio.GameObject.SetActive(true);
        Assert.True(radio.IsPlaying);
        radio.Enabled = false;
        Assert.False(radio.IsPlaying);
        // Measures only the last 100 frames, since a sound that is cut off may fade out before
        // them.
        Assert.True(Loudness(Mixed(0.1f)[^200..]).Left < 0.001f);
    }

    [Theory]
    [InlineData(0, 0, 0, 1, 1)]
    [InlineData(0, -1, 0, 1, 0)]
    [InlineData(0, 0.5f, 0, 0.5f, 1)]
    [InlineData(1, 0, 0, 1, 1)]
    [InlineData(1, 0, 400, 0.002f, 0.01f)]
    [InlineData(1, 0, -4, 0.25f, 0.09f)]
    public void Pan_and_distance_set_how_loud_each_side_is(float blend, float pan, float x, float left, float right)
    {
        new GameObject("ears").Add<AudioListener>();
        var radio = Radio(Tone(440, 1));
        // The depth of 50 must not count. At 4 to the left, MinDistance over distance gives 1/4
        // for the left side; at 400 it gives 0.0025, which is within the tolerance.
        radio.Transform.Position = new Vector3(x, 0, 50);
        (radio.SpatialBlend, radio.StereoPan, radio.MinDistance) = (blend, pan, 1);
        radio.Play();
        // Leaves out the first 4800 floats, which are 0.05 seconds, as the sound may still be
        // setting in.
        var heard = Loudness(Mixed(0.2f)[(Rate / 10)..]);
        Assert.Equal(left, heard.Left, 0.02f);
        Assert.Equal(right, heard.Right, 0.02f);
    }

    [Theory]
    [InlineData(1, 440)]
    [InlineData(2, 880)]
    [InlineData(0.5f, 220)]
    public void Pitch_makes_it_run_faster_and_sound_higher(float pitch, int expected)
    {
        // The clip has 22050 frames a second and is mixed at 48000, so the tone only comes out
        // right if both rates are reckoned with.
        var radio = Radio(Tone(440, 4, 22050));
        radio.Pitch = pitch;
        radio.Play();
        var samples = Mixed(1);
        var crossings = 0;
        for (var i = 2; i < samples.Length; i += 2)
        {
            // Each wave rises through zero once on the left side, so the count over one second is
            // the frequency.
            if (samples[i - 2] < 0 && samples[i] >= 0) crossings++;
        }

        Assert.Equal(expected, crossings, 3f);
    }

    [Fact]
    public void Nothing_clicks_when_sounds_are_cut_off()
    {
        // Full level from the first sample to the last: the worst that a clip can do.
        var clip = new AudioClip("level", Rate / 4, 1, Rate);
        clip.Write(Enumerable.Repeat(0.7f, clip.Frames).ToArray());
        var radio = Radio(clip);
        radio.Play();
        var samples = new List<float>(Mixed(0.1f));
        radio.Stop();
        samples.AddRange(Mixed(0.1f));
        radio.Play();
        samples.AddRange(Mixed(0.05f));
        radio.Position = 0;
        radio.Volume = 0.1f;
        _stage.RunFrame(0);
        samples.AddRange(Mixed(0.4f));

        var largest = 0f;
        for (var i = 2; i < samples.Count; i += 2) largest = MathF.Max(largest, MathF.Abs(samples[i] - samples[i - 2]));
        // A change from 0 to 0.7 has to be spread over at least 24 samples to stay below 0.03. The
        // lower bound fails if nothing was heard.
        Assert.InRange(largest, 0.001f, 0.03f);
        Assert.Equal(0, samples[^1]);
        Assert.False(radio.IsPlaying);
    }

    [Fact]
    public void Any_number_of_sounds_stay_in_range_and_mixing_leaves_no_garbage()
    {
        var clip = Tone(440, 1);
        for (var i = 0; i < 100; i++)
        {
            var radio = Radio(clip);
            radio.Loops = true;
            radio.Play();
        }

        Assert.Equal(100, _stage.Sound.VoiceCount);
        var output = new float[1024];
        // The first mix is not measured, so what is made once for all later ones does not count.
        _stage.Sound.Mix(output, Rate);
        // A collection that another test sets off counts as well, but not each time.
        Assert.Contains(0, Enumerable.Range(0, 5).Select(_ => Garbage(output)));
        // Plainly added, 100 equal tones with a peak of 0.7 would come to 70.
        Assert.All(output, sample => Assert.InRange(sample, -1, 1));
    }

    /// <summary>A tone of whole waves apart adds up fully, too.</summary>
    [Theory]
    [InlineData(1, 0, false, 1)]
    [InlineData(4, 0, false, 2)]
    [InlineData(9, 0, false, 3)]
    [InlineData(4, 0.1f, false, 4)]
    [InlineData(4, 0, true, 4)]
    public void A_sound_that_sets_in_many_times_at_once_is_no_shout(int times, float apart, bool loops, float loudness)
    {
        var clip = Tone(440, 1);
        for (var i = 0; i < times; i++)
        {
            var radio = Radio(clip);
            (radio.Volume, radio.Loops) = (0.1f, loops);
            radio.Play();
            if (apart > 0) Mixed(apart);
        }

        // Sounds that start at one moment grow with the root of their number, 4 to 2 and 9 to 3.
        // Loops, and starts 0.1 seconds or 44 waves apart, add up to the full 4. The volume of 0.1
        // keeps the sum far below 1, where it would be cut; the factor 10 makes up for it.
        Assert.Equal(loudness, Loudness(Mixed(0.2f)[(Rate / 10)..]).Left * 10, 0.02f);
    }

    [Fact]
    public void While_the_game_is_paused_sounds_stand_still()
    {
        var radio = Radio(Tone(440, 1));
        radio.Play();
        Mixed(0.1f);
        _stage.Sound.Mix(new float[4800], Rate, isPaused: true);
        // Read after one paused mix, in which the sound may still fade out and move.
        var position = radio.Position;
        var output = new float[4800];
        _stage.Sound.Mix(output, Rate, isPaused: true);
        Assert.Equal(position, radio.Position);
        Assert.All(output, sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void Clips_without_length_or_no_longer_there_are_no_trouble()
    {
        Complaints.Expect("The sound nothing has no length");
        var radio = Radio(new AudioClip("nothing", 0, 1, Rate));
        // A loop over no frames would never get anywhere, so Play has to leave such a clip alone.
        radio.Loops = true;
        radio.Play();
        Assert.False(radio.IsPlaying);

        radio.Clip = Tone(440, 1);
        radio.Play();
        Object.DestroyNow(radio.Clip);
        Run(0.1f);
        Assert.False(radio.IsPlaying);
        radio.Play();
        radio.Clip = null;
        radio.Play();
        Assert.False(radio.IsPlaying);
    }

    [Fact]
    public void Samples_read_past_the_end_are_silence()
    {
        var clip = new AudioClip("clip", 3, 2, 10);
        clip.Write([0.5f, -0.5f, 2, -2, float.NaN, 1, 1, 1]);
        var samples = new float[6];
        // From frame 1 on there are two frames of two values. Of the eight values written the last
        // two find no room, 2 and -2 are cut to 1 and -1, and NaN becomes 0.
        Assert.Equal(4, clip.Read(samples, 1));
        Assert.Equal([1, -1, 0, 1, 0, 0], samples);
        Assert.Equal(0, clip.Read(samples, 99));
        Assert.Equal(0.3f, clip.Length);
    }

    [Fact]
    public void No_number_silences_the_other_sounds()
    {
        float[] numbers = [float.NaN, float.PositiveInfinity, float.NegativeInfinity, 3e38f, -3e38f];
        // Found by reflection, so a new float property with a setter is tested without a change
        // here.
        var settings = typeof(AudioSource).GetProperties().Where(static property => property.SetMethod is not null && property.PropertyType == typeof(float));
        List<Action<AudioSource, float>> changes =
        [
            .. settings.Select(static setting => (Action<AudioSource, float>)((source, number) => setting.SetValue(source, number))),
            static (source, number) => source.Transform.Position = new Vector3(number, 0),
            static (source, number) => source.Play(number),
        ];
        new GameObject("ears").Add<AudioListener>();
        Play();
        foreach (var number in numbers)
        {
            foreach (var change in changes)
            {
                var odd = Play();
                change(odd, number);
                _stage.RunFrame(0);
                // The ordinary source still plays, so silence or NaN fails. A mix cut at 1
                // measures 1 / 0.7 = 1.43, which the upper bound allows.
                Assert.InRange(Loudness(Mixed(0.1f)).Left, 0.3f, 1.5f);
                Object.DestroyNow(odd.GameObject);
            }
        }

        AudioSource Play()
        {
            var radio = Radio(Tone(440, 1));
            (radio.SpatialBlend, radio.Loops) = (1, true);
            radio.Play();
            return radio;
        }
    }

    private long Garbage(float[] output)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++) _stage.Sound.Mix(output, Rate);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private AudioSource Radio(AudioClip clip)
    {
        var source = new GameObject("radio").Add<AudioSource>();
        source.Clip = clip;
        source.PlaysOnWake = false;
        return source;
    }

    private static AudioClip Tone(float pitch, float seconds, int frequency = Rate)
    {
        var clip = new AudioClip("tone", (int)(seconds * frequency), 1, frequency);
        // Peaks at 0.7. With a whole number of waves in the clip, as in one second of 440, a loop
        // has no seam.
        clip.Write(Enumerable.Range(0, clip.Frames).Select(i => MathF.Sin(i * pitch * MathF.Tau / frequency) * 0.7f).ToArray());
        return clip;
    }

    /// <summary>How loud each side is, 1 for a tone as made here.</summary>
    private static (float Left, float Right) Loudness(float[] samples)
    {
        var (left, right) = (0f, 0f);
        for (var i = 0; i + 1 < samples.Length; i += 2)
        {
            // MathF.Max hands NaN on, so a single such sample shows in the result.
            left = MathF.Max(left, MathF.Abs(samples[i]));
            right = MathF.Max(right, MathF.Abs(samples[i + 1]));
        }

        return (left / 0.7f, right / 0.7f);
    }

    private float[] Mixed(float seconds)
    {
        var samples = new float[(int)(seconds * Rate) * 2];
        _stage.Sound.Mix(samples, Rate);
        return samples;
    }

    private void Run(float seconds)
    {
        // About 30 frames a second: 0.5 seconds become 15 frames of 1/30. There is at least one,
        // so Run(0) runs a frame in which no time passes.
        var frames = Math.Max(1, (int)MathF.Round(seconds * 30));
        for (var i = 0; i < frames; i++) _stage.RunFrame(seconds / frames);
    }
}
