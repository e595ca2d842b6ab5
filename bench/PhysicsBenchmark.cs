using BenchmarkDotNet.Attributes;

namespace Bench;

/// <summary>
/// A full room: 300 bodies with a touch area each, 60 of them awake, 200 trigger areas. One frame of 1/30 s, alone and
/// with a finger that drags an item and asks twenty times what lies under it. Three milliseconds are the limit for bodies,
/// particles and sound together.
/// </summary>
[MemoryDiagnoser]
[ShortRunJob]
public class PhysicsBenchmark
{
    private const int Bodies = 300;
    private const int Awake = 60;
    private const int Areas = 200;
    private const float Frame = 1 / 30f;

    private readonly Collider2D[] _found = new Collider2D[64];
    private readonly CastHit[] _hits = new CastHit[64];
    private Stage _stage = null!;
    private Rigidbody2D[] _bodies = null!;
    private Collider2D _held = null!;
    private int _frame;

    [GlobalSetup]
    public void Furnish()
    {
        _stage = new Stage();
        for (var i = 0; i < 4; i++)
        {
            var shelf = new GameObject("shelf").Add<EdgeCollider2D>();
            shelf.Points = [new(-40, i * 2), new(40, i * 2)];
        }

        _bodies = [.. Enumerable.Range(0, Bodies).Select(Drop)];
        for (var i = 0; i < Areas; i++) Mark(i);

        _held = new GameObject("held").Add<CircleCollider2D>();
        _held.IsTrigger = true;
        for (var i = 0; i < 300; i++) _stage.RunFrame(Frame);
        var asleep = _bodies.Count(body => body.IsSleeping);
        if (asleep < Bodies - Awake) throw new InvalidOperationException($"Only {asleep} bodies have come to rest.");
    }

    [GlobalCleanup]
    public void Leave() => _stage.Dispose();

    [Benchmark(Baseline = true)]
    public void Room()
    {
        // The awake ones hop on the spot, so that contacts and triggers begin and end all the time.
        _frame++;
        for (var i = _frame % 15; i < Awake; i += 15) _bodies[i].Velocity = new Vector2(_frame / 15 % 2 - 0.5f, 3);
        _stage.RunFrame(Frame);
    }

    [Benchmark]
    public int RoomWithFinger()
    {
        Room();
        var count = 0;
        for (var i = 0; i < 20; i++)
        {
            _held.Transform.Position = new Vector3(_frame % 60 - 30 + i * 0.05f, 1);
            count += _stage.Physics.Overlap(_held, QueryFilter.Plain, _found);
            count += _stage.Physics.Cast(_held, Vector2.Down, float.PositiveInfinity, QueryFilter.Plain, _hits);
        }

        return count;
    }

    private static Rigidbody2D Drop(int number)
    {
        var item = new GameObject("item");
        item.Transform.Position = new Vector3(number % 75 - 37, 0.5f + number / 75 * 2);
        item.Add<BoxCollider2D>().Size = new Vector2(0.5f, 0.5f);
        var touch = item.Add<BoxCollider2D>();
        (touch.Size, touch.IsTrigger) = (new Vector2(0.7f, 0.7f), true);
        return item.Add<Rigidbody2D>();
    }

    private static void Mark(int number)
    {
        var area = new GameObject("area");
        area.Transform.Position = new Vector3(number % 50 * 1.6f - 39, 0.5f + number / 50 * 2);
        var collider = area.Add<BoxCollider2D>();
        (collider.Size, collider.IsTrigger) = (new Vector2(1.5f, 1), true);
    }
}
