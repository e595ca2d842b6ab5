/*
 * Puts together a playable game for the tests: a stage that stores in the given folder, three
 * rooms whose scenes are written as text, and a runner with the managers for rooms, saves, input
 * and slides. The constructor runs one frame only, so callers first wait until a room is open.
 * From then on nothing moves by itself: GoTo, WaitFor and RunUntil all come down to Run, which
 * plays frame by frame. Things, Thing and Add work on the room that is open at that moment.
 */
using FastSerializer;
using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Game.Tests.Serializer;

namespace Game.Tests.Rooms;

/// <summary>
/// A whole game of three rooms without pictures. Disposing it without <see cref="Quit"/> is like killing it; another one on
/// the same folder finds what was saved.
/// </summary>
internal sealed class SmallGame : IDisposable
{
    /// <summary>
    /// Thirty frames make a second of play.
    /// </summary>
    public const float Frame = 1 / 30f;

    private readonly ManagerRunner _runner;

    /// <param name="folder">Keeps what is saved.</param>
    /// <param name="name">Of the game, in a family of several.</param>
    /// <param name="version">Of its saves.</param>
    /// <param name="furniture">More objects for a room, as world files have them.</param>
    /// <param name="more">Makes further managers.</param>
    public SmallGame(string folder, string name = "one", string version = "1", Func<string, string>? furniture = null, Func<ManagerBase[]>? more = null)
    {
        GameSetup.Apply();
        Stage = new Stage { WaitsForLoads = true, Storage = new Storage(folder, name) };
        Stage.AddShaders();
        // Comes before the rooms, since MakeRoom loads each at once and its data refers to this by
        // path.
        Stage.Resources.AddData("data/pictures", typeof(ResourcesContainer), WorldNode.Parse("{}", "pictures"));
        new GameObject("eye") { Label = Camera.MainLabel }.Add<Camera>().OrthographicSize = 3.84f;
        Menu = MakeRoom("menu", Room.RoomTypes.MainMenu);
        Hall = MakeRoom("hall", Room.RoomTypes.Entrance);
        Attic = MakeRoom("attic", Room.RoomTypes.Default);
        // A tag that furniture may name, as the chute and the fruit in the travel tests do.
        Stage.Resources.AddData("data/parcel", typeof(SocketTag), WorldNode.Parse("{}", "parcel"));
        Scene("menu", furniture, "sign");
        Scene("hall", furniture, "ball", "chair");
        Scene("attic", furniture, "chest");

        var saves = DataAsset.Create<SaveManager>();
        (saves.GameName, saves.GameGroup, saves.BuildVersion, saves.saveEnabled) = (name, "family", version, true);
        var rooms = DataAsset.Create<RoomManager>();
        (rooms.Rooms, rooms.StartRoom) = ([Menu, Hall, Attic], Hall);
        using (Stage.Loads.Open())
        {
            // Assigned before AddHandlers, which reads the field and hands it to each handler.
            _runner = new GameObject("runner").Add<ManagerRunner>();
            AddHandlers();
            _runner.instanceManagers = [rooms, saves, DataAsset.Create<InputManager>(), DataAsset.Create<SlideManager>()];
            _runner.instanceManagers.AddRange(more?.Invoke() ?? []);
        }

        // The curtain is in place before the first frame is run.
        Rooms.LoadingScreen = new GameObject("curtain");
        Run(1);
    }

    public Stage Stage { get; }

    public Room Menu { get; }

    public Room Hall { get; }

    public Room Attic { get; }

    public RoomManager Rooms => _runner.GetManager<RoomManager>()!;

    public SaveManager Saves => _runner.GetManager<SaveManager>()!;

    /// <summary>The notes of all things in the present room.</summary>
    public string Things => string.Join(' ', All().Select(thing => thing.note).Order());

    /// <summary>
    /// Hidden things and those inside others count too. Without an open room there are none.
    /// </summary>
    public IEnumerable<Wired> All() => Rooms.CurrentRoom?.SaveScene?.GetAll<Wired>(includeInactive: true) ?? [];

    /// <summary>
    /// Throws unless exactly one thing has the note, so a renamed thing must be asked for by its
    /// new one.
    /// </summary>
    public Wired Thing(string note) => All().Single(thing => thing.note == note);

    public Wired Add(string note)
    {
        // The new thing lands in the active scene, so that has to be the room's.
        Stage.Scenes.Active = Rooms.CurrentRoom!.SaveScene!;
        return SavedThings.Make(note);
    }

    public void GoTo(Room room)
    {
        Rooms.GoToRoom(room);
        WaitFor(room);
    }

    /// <summary>
    /// Both are asked, so that a room whose change is still under way does not count as reached.
    /// </summary>
    public void WaitFor(Room room) => RunUntil(() => Rooms.CurrentRoom == room && !Rooms.IsChangingRoom);

    public void Send(string note, Room room) => Assert.True(Rooms.CurrentRoom!.RoomSaver.MoveGameObjectToRoom(Thing(note).GameObject, room));

    /// <summary>Lets things that were sent to a room stay where they came out.</summary>
    public void Welcome(Room room) => room.RoomSaver.handledUnlinked.AddListener(static (_, _, _) => true, 0);

    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++) Stage.RunFrame(Frame);
    }

    public void RunUntil(Func<bool> condition)
    {
        // Looks before each frame, so nothing runs if the condition already holds, and gives up
        // after 300 frames, ten seconds of play. The condition is asked again below, so it should
        // change nothing.
        for (var i = 0; i < 300 && !condition(); i++) Run(1);
        Assert.True(condition());
    }

    public void Quit()
    {
        // The device's signals let the game save; disposing alone would not. Tests dispose of the
        // game once more afterwards, so the stage must bear a second call.
        Stage.Device.Quit();
        Stage.Device.Pause();
        Dispose();
    }

    public void Dispose() => Stage.Dispose();

    private void AddHandlers()
    {
        var thing = _runner.GameObject;
        thing.Add<RoomNavigationHandler>().managerRunner = _runner;
        thing.Add<RoomTransferHandler>().managerRunner = _runner;
        thing.Add<RoomRespawnHandler>().managerRunner = _runner;
        thing.Add<RoomClonesHandler>().managerRunner = _runner;
    }

    private void Scene(string name, Func<string, string>? furniture, params string[] notes)
    {
        // Each thing ends with a comma, so that furniture can follow directly. Without any, the
        // menu becomes a list of one sign and a trailing comma, which the parser has to accept.
        var things = notes.Select(note => $$"""{ "name": "{{note}}", "components": { "Wired": { "note": "{{note}}" } } },""");
        Stage.Resources.AddScene($"scenes/{name}", WorldNode.Parse($"[{string.Concat(things)}{furniture?.Invoke(name)}]", name));
    }

    private Room MakeRoom(string name, Room.RoomTypes type)
    {
        Stage.Resources.AddData($"data/{name}", typeof(Room), WorldNode.Parse("""{ "ContainerNoRef": { "_objectPath": "Resources/pictures" } }""", name));
        // Stored under "data/hall", but asked for as "hall". The fields below are set on the
        // loaded room itself, which the managers get as well.
        var room = Stage.Resources.Get<Room>(name)!;
        room.RoomType = type;
        room.RightLimit = 40;
        // Has to be the path under which Scene stores the text.
        room.SaveHierarchy = new RuntimeSceneReference(name, $"scenes/{name}");
        return room;
    }
}
