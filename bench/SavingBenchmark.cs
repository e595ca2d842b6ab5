/*
 * Compares saving and loading a room through the game's serializer with the same work in
 * MemoryPack. FillRoom builds the objects, copies them into records and prepares one byte array
 * for each format, which the read benchmarks use. The write benchmarks serialize the objects or
 * the records, into a buffer that is used again or into a new array. Before iterations of reading,
 * EnterEmptyRoom puts a new stage and database in place.
 */
using System.Buffers;
using System.Reflection;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using FastSerializer;
using MemoryPack;

namespace Bench;

/// <summary>
/// Writes and reads a room of 2,000 objects with three components of twenty fields each. Beside it the same data as
/// plain records in MemoryPack, which makes no scene objects of them.
/// </summary>
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
[SimpleJob(warmupCount: 40, iterationCount: 40), IterationTime(100)]
public class SavingBenchmark
{
    /// <summary>
    /// Results are grouped by category, so each of these three can have a baseline of its own.
    /// </summary>
    private const string Write = "write";
    private const string WriteAnew = "write into a new array";
    private const string Read = "read";
    private const int Count = 2000;

    private readonly SerializationWriter _writer = new(0);
    private readonly ArrayBufferWriter<byte> _packedBuffer = new();
    private Stage _stage = null!;
    private RuntimeAssetDatabase _database = null!;
    private GameObject[] _roots = null!;
    private byte[] _file = null!;
    private ThingRecord[] _records = null!;
    private byte[] _packed = null!;

    [GlobalSetup]
    public void FillRoom()
    {
        SerializationMappings.Initialize();
        _stage = new Stage();
        _database = new RuntimeAssetDatabase();
        _roots = MakeRoom();
        _records = Array.ConvertAll(_roots, ToRecord);
        _packed = MemoryPackSerializer.Serialize(_records);
        WriteRoom();
        // Slicing an array copies it, so later writes into the same buffer leave _file as it is.
        _file = _writer.GetBuffer()[.._writer.Length];
    }

    [GlobalCleanup]
    public void LeaveRoom() => _stage.Dispose();

    [IterationSetup(Targets = [nameof(ReadRoom), nameof(ReadMemoryPack)])]
    public void EnterEmptyRoom()
    {
        // Reading uses only _file and _packed, so the stage that FillRoom filled can go. Without a
        // new one, the objects made by ReadRoom would pile up over the iterations.
        _stage.Dispose();
        _stage = new Stage();
        _database = new RuntimeAssetDatabase();
    }

    /// <summary>Into a buffer that stays from save to save, as the game does it.</summary>
    [Benchmark, BenchmarkCategory(Write)]
    public int WriteRoom()
    {
        _writer.Clear();
        RuntimePrefab.SerializeGameObjects(_writer, _database, _roots);
        return _writer.Length;
    }

    [Benchmark(Baseline = true), BenchmarkCategory(Write)]
    public int WriteMemoryPack()
    {
        // Sets the write position back but keeps the memory. Without it each save would be
        // appended and the returned count would grow.
        _packedBuffer.ResetWrittenCount();
        MemoryPackSerializer.Serialize(_packedBuffer, _records);
        return _packedBuffer.WrittenCount;
    }

    /// <summary>Into a new array each time.</summary>
    [Benchmark, BenchmarkCategory(WriteAnew)]
    public byte[] WriteRoomAnew()
    {
        WriteRoom();
        return _writer.GetBuffer()[.._writer.Length];
    }

    [Benchmark(Baseline = true), BenchmarkCategory(WriteAnew)]
    public byte[] WriteMemoryPackAnew() => MemoryPackSerializer.Serialize(_records);

    /// <summary>With all objects created and their hooks run.</summary>
    [Benchmark, BenchmarkCategory(Read)]
    public int ReadRoom() =>
        RuntimePrefab.DeserializeGameObjects(new SerializationReader(_file, _file.Length), _database, out _, new()).Length;

    [Benchmark(Baseline = true), BenchmarkCategory(Read)]
    public int ReadMemoryPack() => MemoryPackSerializer.Deserialize<ThingRecord[]>(_packed)!.Length;

    private static GameObject[] MakeRoom()
    {
        var roots = new GameObject[Count];
        for (int i = 0; i < Count; i++)
        {
            var thing = new GameObject($"thing {i}");
            thing.Transform.LocalPosition = new Vector3(i % 50, i / 50, 0);
            var carried = thing.Add<Carried>();
            var eaten = thing.Add<Eaten>();
            var lit = thing.Add<Lit>();
            // Thing 5 is held by thing 2, and thing 1 by thing 0. Only for thing 0 is the entry
            // still null, so it holds itself.
            carried.holder = lit.source = roots[i / 2] ?? thing;
            carried.food = eaten;
            eaten.carried = lit.carried = carried;
            eaten.light = lit;
            roots[i] = thing;
        }

        return roots;
    }

    private ThingRecord ToRecord(GameObject thing) => new()
    {
        id = _database.GetIdentifier(thing.InstanceId),
        name = thing.Name,
        position = thing.Transform.LocalPosition,
        scale = thing.Transform.LocalScale,
        rotation = thing.Transform.LocalRotation,
        carried = Copy(thing.Get<Carried>()!, new CarriedRecord()),
        eaten = Copy(thing.Get<Eaten>()!, new EatenRecord()),
        lit = Copy(thing.Get<Lit>()!, new LitRecord()),
    };

    private T Copy<T>(Component from, T to) where T : notnull
    {
        // The record's fields lead: one without a namesake in the component throws, while extra
        // fields in the component are passed over.
        foreach (FieldInfo field in typeof(T).GetFields())
        {
            object? value = from.GetType().GetField(field.Name)!.GetValue(from);
            // Object covers game objects and components alike, so holder and food both become an
            // int. Other values go over unchanged.
            field.SetValue(to, value is Object other ? _database.GetIdentifier(other.InstanceId) : value);
        }

        return to;
    }
}
