/*
 * Times the change between two generated rooms inside a game set up with its own managers.
 * OpenGame registers both rooms, starts the managers and waits in the first room. Each change then
 * asks the manager for the room that is not open and lets RunUntilIn run frames until it has
 * arrived. RunUntilIn also keeps the longest frame, which Forget clears before an iteration and
 * Tell prints after it.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using FastSerializer;
using Framework;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Managers;

namespace Bench;

/// <summary>
/// From a room of 1,000 things to another one, as long as the loading screen covers the view. The game shows 30 frames a
/// second meanwhile; the longest of them is told at the end.
/// </summary>
[SimpleJob(RunStrategy.Monitoring, warmupCount: 3, iterationCount: 20)]
public class RoomChangeBenchmark
{
    private const int Things = 1000;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-bench-").FullName;
    private readonly Room[] _rooms = new Room[2];
    private Stage _stage = null!;
    private RoomManager _manager = null!;
    private TimeSpan _longestFrame;

    /// <summary>Each thing has a receiver, and eight of them shine.</summary>
    public bool IsLit { get; init; }

    [GlobalSetup]
    public void OpenGame()
    {
        GameSetup.Apply();
        _stage = new Stage { Storage = new Storage(_folder, "bench") };
        _stage.Resources.AddData("data/" + nameof(RuntimeShaderUtilities), typeof(RuntimeShaderUtilities), WorldNode.Parse("{}", "shaders"));
        new GameObject("eye") { Label = Camera.MainLabel }.Add<Camera>();
        for (var i = 0; i < _rooms.Length; i++) _rooms[i] = MakeRoom("room" + i);

        var saves = DataAsset.Create<SaveManager>();
        saves.saveEnabled = true;
        var manager = DataAsset.Create<RoomManager>();
        (manager.Rooms, manager.StartRoom) = (_rooms, _rooms[0]);
        ManagerRunner runner;
        // The runner must exist before its managers can be assigned, so both steps share one load
        // scope, and the first frame runs only after it has closed.
        using (_stage.Loads.Open())
        {
            runner = new GameObject("managers").Add<ManagerRunner>();
            runner.instanceManagers = IsLit ? [saves, manager, MakeSky()] : [saves, manager];
        }

        _stage.RunFrame(1 / 30f);
        _manager = runner.GetManager<RoomManager>()!;
        RunUntilIn(_rooms[0]);
    }

    /// <summary>
    /// RunUntilIn also ran during OpenGame, so without this the first iteration could report a
    /// frame from the opening.
    /// </summary>
    [IterationSetup]
    public void Forget() => _longestFrame = default;

    [Benchmark]
    public void GoToTheOtherRoom()
    {
        var next = _manager.CurrentRoom == _rooms[0] ? _rooms[1] : _rooms[0];
        _manager.GoToRoom(next);
        RunUntilIn(next);
    }

    [IterationCleanup]
    public void Tell() => Console.WriteLine($"// Longest frame: {_longestFrame.TotalMilliseconds:0.0} ms");

    [GlobalCleanup]
    public void Close()
    {
        _stage.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private static EnvironmentManager MakeSky()
    {
        var sky = DataAsset.Create<EnvironmentManager>();
        (sky.data, sky.flatLightManager!.data) = (DataAsset.Create<EnvironmentManagerData>(), DataAsset.Create<FlatLightManagerData>());
        sky.flatLightManager.data.inside = Gradient.Between(Color.White, Color.Blue);
        return sky;
    }

    private Room MakeRoom(string name)
    {
        // Columns repeat after 40 and rows after 7, so places repeat after 280 things: numbers 5
        // and 285 both lie at (5, 5). The optional components bring their own commas, so the list
        // stays valid when they are left out.
        string Thing(int number) =>
            $$"""
            {
              "name": "Thing", "at": [{{number % 40}}, {{number % 7}}],
              "components": {
                {{(IsLit ? "\"FlatLightReceiver\": {}," : "")}} {{(IsLit && number % 125 == 0 ? "\"FlatLightSource\": {}," : "")}}
                "SpriteRenderer": {}, "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true },
                "Clickable": { "clickableCollider": ".", "sortingGroup": "." }, "Carried": {}
              }
            }
            """;
        _stage.Resources.AddScene("scenes/" + name, WorldNode.Parse($"[{string.Join(',', Enumerable.Range(0, Things).Select(Thing))}]", name));
        _stage.Resources.AddData("Resources/" + name, typeof(ResourcesContainer), WorldNode.Parse("{}", name));
        // The container path must match the name registered just above, and the room must be
        // registered before Get asks for it.
        _stage.Resources.AddData("data/" + name, typeof(Room), WorldNode.Parse($$"""{ "RightLimit": 20, "ContainerNoRef": { "_objectPath": "Resources/{{name}}" } }""", name));
        var room = _stage.Resources.Get<Room>(name)!;
        room.SaveHierarchy = new RuntimeSceneReference(name, "scenes/" + name);
        return room;
    }

    private void RunUntilIn(Room room)
    {
        // Being the current room is not enough: the change must be over too.
        while (_manager.CurrentRoom != room || _manager.IsChangingRoom)
        {
            var start = Stopwatch.GetTimestamp();
            _stage.RunFrame(1 / 30f);
            var frame = Stopwatch.GetElapsedTime(start);
            if (frame > _longestFrame) _longestFrame = frame;
            // The pause fills the frame up to 33.3 ms: after 10 ms of work it sleeps 23.3, after
            // 40 ms not at all. It counts in the benchmark's time but not in the longest frame.
            var rest = TimeSpan.FromSeconds(1 / 30.0) - frame;
            if (rest > TimeSpan.Zero) Thread.Sleep(rest);
        }
    }
}
