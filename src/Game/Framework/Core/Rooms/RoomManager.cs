using System.Collections;
using FastSerializer;

namespace Framework.Core.Managers;

/// <summary>
/// Takes the player from room to room and sees to it that each is found as it was left: behind the loading screen the
/// old room is saved and the next one loaded, a pause saves too, and after it the saves are compared with what sister
/// games have done meanwhile.
/// </summary>
[Manager(isUnique: false)]
public partial class RoomManager : ManagerBase
{
    /// <summary>Of the loading screen, in seconds.</summary>
    public const float FadeDuration = 0.5f;

    public Room? StartRoom;
    public Room?[] Rooms = [];

    /// <summary>
    /// The view that rooms are furnished for, in world units. Then whoever has come along is in the first view, and a window that shows
    /// less begins where most is to be found. With 0 it begins right where the door says.
    /// </summary>
    public float furnishedWidth;

    private readonly List<Room> _loadedRooms = [];
    private readonly List<CharacterTag> _loadedCharacters = [];
    private Camera? _gameCamera;
    private InputManager? _inputManager;
    private SaveManager? _saveManager;
    private RuntimeAssetDatabase _runtimeAssetDatabase = new();
    private FileSandbox? _fileSandbox;
    private Room? _currentRoom;

    /// <summary>All rooms are ready, and the first is about to load.</summary>
    public event Action? OnRoomsInitialized;

    public event RoomLoadDelegate? OnRoomLoaded;

    public event RoomLoadDelegate? OnBeforeRoomLoaded;

    /// <summary>
    /// The present room is about to be saved, because the player leaves it or pauses. Play may go on afterwards. Things
    /// of the room have <see cref="IPutToRest"/> instead, which also tells them when they leave alone.
    /// </summary>
    public event RoomLoadDelegate? OnRoomBeforeSave;

    /// <summary>The player leaves and all is at rest: the moment to send ahead what he takes along.</summary>
    public event RoomLoadDelegate? OnRoomLeaving;

    public event Action? OnBeforeReset;

    public event Action? OnAfterReset;

    /// <summary>
    /// Work behind the curtain that is too much for one frame: each of its steps gets one, before <see cref="OnRoomLoaded"/>.
    /// It is left out when not all things of the room are on the stage by then, as at the first visit.
    /// </summary>
    public Func<Room, IEnumerable>? Unpacking { get; set; }

    public override int Order => ManagerOrder.ROOM_MANAGER;

    /// <summary>The room on the stage; null for a moment between two rooms.</summary>
    public Room? CurrentRoom => _currentRoom;

    public RuntimeAssetDatabase AssetDatabase => _runtimeAssetDatabase;

    /// <summary>All rooms are written with it, one after the other: a new one each time would leave megabytes behind.</summary>
    internal SerializationWriter RoomWriter { get; } = new(512);

    /// <summary>Where the view was at the last pause, from 0 at the left limit to 1 at the right one; -1 before that.</summary>
    public float LastLocationPercentage { get; protected set; } = -1;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        _gameCamera = Camera.Main;
        runner.FillManager(ref _inputManager);
        runner.FillManager(ref _saveManager);
        runner.OnFocus += HandleResume;
        runner.OnUnfocus += HandlePause;
        Stage.Current.Screen.OnResized += FitCamera;
    }

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        CollectLoadingScreen();
        if (_saveManager is null) throw new InvalidOperationException($"{nameof(RoomManager)} needs a {nameof(SaveManager)}.");

        _fileSandbox = new FileSandbox(_saveManager.GetSharingDirectory());
        _fileSandbox.OnTrouble += NoteCommit;
        _fileSandbox.OnCommitting += CountSave;
        _fileSandbox.OnCommitted += _saveManager.ConfirmSaveIndex;
        _saveManager.Sandbox = _fileSandbox;
        TellTrouble();
        WhenDatabaseIsFree(() => Begin(runner));
    }

    public bool RoomExists(string roomName) => FindRoom(roomName) is not null;

    /// <summary>Remembers that a character has been on the stage.</summary>
    public void AddCharacterToLoadedList(CharacterTag characterTag)
    {
        if (!CharacterWasLoaded(characterTag)) _loadedCharacters.Add(characterTag);
    }

    public bool CharacterWasLoaded(CharacterTag characterTag) => _loadedCharacters.Exists(known => known == characterTag);

    protected override void WhenDestroyed()
    {
        Stage.Current.Screen.OnResized -= FitCamera;
        _fileSandbox?.Settle();
        ReleaseDatabase();
    }

    /// <summary>The game has its files for itself, or does without: now rooms can be made ready.</summary>
    private void Begin(ManagerRunner runner)
    {
        try
        {
            PrepareSaves();
        }
        catch (Exception error)
        {
            // A room as designed is better than none.
            Log.Error(error);
        }

        for (var i = 0; i < Rooms.Length; i++)
        {
            if (Rooms[i] is { } room) room.InitializeRoom(this, _fileSandbox!);
            else Log.Error($"{nameof(RoomManager)} room at index {i} is null!");
        }

        OnRoomsInitialized.Tell();
        if (StartRoom is { } first) GoToRoom(first, first.CameraPositionInRoom);
    }

    private void PrepareToSave(Room room)
    {
        OnRoomBeforeSave.Tell(room);
        Rest.PutAllToRest();
    }

    internal Room? FindRoom(string name) => Array.Find(Rooms, room => room is not null && room.Name == name);

    internal Room? FindRoom(Room.RoomTypes type) => Array.Find(Rooms, room => room is not null && room.RoomType == type);
}
