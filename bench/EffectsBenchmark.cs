/*
 * Measures three parts of a frame separately on one stage: running the game's step, recording what
 * is to be drawn, and mixing the sound. FillRoom makes the emitters, looping tones and moving
 * things, then runs the stage until it is in a steady state. The benchmarks share that stage, and
 * Frame moves it on with each call, while _samples and _recorder are used again and again so that
 * their making is not measured.
 */
using BenchmarkDotNet.Attributes;
using SkiaSharp;

namespace Bench;

/// <summary>What a frame costs with 10 effects of 1,000 particles each, 20 sounds in the room and 200 things on the move.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class EffectsBenchmark
{
    private const int EffectCount = 10;
    private const int ParticleCount = 1000;
    private const int SoundCount = 20;
    private const int MovingCount = 200;
    private const int FrameRate = 30;
    private const int Frequency = 48000;

    /// <summary>
    /// 48,000 / 30 = 1,600 moments with two values each, 3,200 floats in all: the sound of one
    /// frame.
    /// </summary>
    private readonly float[] _samples = new float[Frequency / FrameRate * 2];
    private readonly List<Transform> _moving = [];
    private readonly SKPictureRecorder _recorder = new();
    private Stage _stage = null!;

    [GlobalSetup]
    public void FillRoom()
    {
        _stage = new Stage();
        var camera = new GameObject("Camera").Add<Camera>();
        camera.GameObject.Add<AudioListener>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        for (var i = 0; i < EffectCount; i++) AddEffect(i);
        for (var i = 0; i < SoundCount; i++) AddSound(i);
        for (var i = 0; i < MovingCount; i++) _moving.Add(new GameObject("Thing").Transform);
        // Three seconds of 90 frames. Particles live for one second, so by then as many die as are
        // born.
        for (var i = 0; i < FrameRate * 3; i++) _stage.RunFrame(1f / FrameRate);
    }

    [GlobalCleanup]
    public void Close() => _stage.Dispose();

    /// <summary>The game's own thread.</summary>
    [Benchmark]
    public void Frame()
    {
        // The target goes round from 0 to 6 with the frame number, so things are sent somewhere
        // new each time. A tween of 0.5 s spans 15 frames and is still under way when the next one
        // begins.
        foreach (var thing in _moving) thing.TweenMoveX(_stage.Clock.Frame % 7, 0.5f);
        _stage.RunFrame(1f / FrameRate);
    }

    /// <summary>Handing the particles over to be drawn.</summary>
    [Benchmark]
    public void Showing()
    {
        // Drawing goes into a recorder, so only the handing over is measured and no pixel is
        // painted. The recording must be ended and its picture disposed of in each call, or native
        // memory would pile up.
        StageRenderer.Draw(_recorder.BeginRecording(new SKRect(0, 0, 1366, 768)), 1366, 768);
        _recorder.EndRecording().Dispose();
    }

    /// <summary>The device's thread, for as much sound as one frame lasts.</summary>
    [Benchmark]
    public void Mixing() => _stage.Sound.Mix(_samples, Frequency);

    private static void AddEffect(int number)
    {
        var steam = new GameObject("Steam").Add<ParticleSystem>();
        steam.Transform.Position = new Vector3(number - 5, 0);
        steam.StartLifetime = 1;
        // 1,100 a second with a life of one second would come to 1,100 particles. MaxCount stops
        // them at 1,000, so the effect stays full.
        steam.EmissionRate = ParticleCount * 1.1f;
        steam.MaxCount = ParticleCount;
        // Even effects do without sway and odd ones have it; the next line alternates the space in
        // the same way, so both kinds are in the measurement.
        steam.Sway = number % 2;
        steam.Space = (ParticleSpace)(number % 2);
    }

    private static void AddSound(int number)
    {
        var clip = new AudioClip("Tone", Frequency, 1, 44100);
        // Each source has a pitch of its own: the step per sample goes from 0.02 for the first to
        // 0.077 for the twentieth. At a height of 0.2 each tone stays quiet.
        clip.Write(Enumerable.Range(0, clip.Frames).Select(i => MathF.Sin(i * (0.02f + number * 0.003f)) * 0.2f).ToArray());
        var source = new GameObject("Radio").Add<AudioSource>();
        source.Transform.Position = new Vector3(number - 10, 0);
        source.Clip = clip;
        source.SpatialBlend = 1;
        // Looping keeps the source playing through the warm-up and however long the benchmark
        // runs.
        source.Loops = true;
        source.Play();
    }
}
