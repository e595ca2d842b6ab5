using System.Collections;
using FastSerializer;

namespace Framework.Core.Managers;

/// <summary>The way from one room to the next.</summary>
public partial class RoomManager
{
    private readonly List<ResourcesContainer> _containers = [];
    private int _loadingContainers;
    private Room? _goToRoom;
    private float _startLocationPercentage;
    private bool _knowsPlace;
    private (Room Room, float Start)? _waitingTarget;
    private bool _isChanging;

    /// <summary>The player is kept where he is, even if he had set out already.</summary>
    internal event Action? OnStayed;

    /// <summary>No room is whole just now: the old one is leaving, or the next one still loads.</summary>
    public bool IsChangingRoom => _isChanging;

    /// <summary>The room that the player is on the way to; null while he stays where he is.</summary>
    public Room? NextRoom => _goToRoom == _currentRoom ? null : _goToRoom;

    /// <summary>
    /// Takes the player to a room. Only one change goes on at a time: a later wish takes the place of one that waits.
    /// </summary>
    /// <param name="room">The room to go to.</param>
    /// <param name="startLocationPercentage">Where the view starts, from 0 (left) to 1; the room's own place when negative.</param>
    public void GoToRoom(Room room, float startLocationPercentage = -1)
    {
        ArgumentNullException.ThrowIfNull(room);
        if (_isChanging)
        {
            _waitingTarget = room == _goToRoom ? null : (room, startLocationPercentage);
            return;
        }

        if (room == _currentRoom && !_isRoomOutdated)
        {
            _goToRoom = room;
            OnStayed.Tell();
            HideLoadingScreen();
            return;
        }

        ChangeTo(room, startLocationPercentage);
    }

    public void GoToRoom(string roomName, float startLocation = -1)
    {
        if (FindRoom(roomName) is { } room) GoToRoom(room, startLocation);
        else Log.Warning($"{nameof(RoomManager)} could not load room with name: {roomName}.");
    }

    public void GoToMainMenu()
    {
        if (FindRoom(Room.RoomTypes.MainMenu) is { } room) GoToRoom(room);
    }

    public void GoToEntrance()
    {
        if (FindRoom(Room.RoomTypes.Entrance) is { } room) GoToRoom(room);
    }

    /// <summary>Fetches the list of assets that things of the room can refer to.</summary>
    public void StartLoadingRoomContainer(Room room)
    {
        if (!room.ContainerNoRef.IsAssigned)
        {
            Log.Error("containerNoRef was not assigned!", room);
            return;
        }

        var path = room.ContainerNoRef.Path!;
        if (!path.Contains("Resources"))
        {
            Log.Error("containerNoRef is not in resources folder!", room);
            return;
        }

        Log.Info("Loading resources container from resources!");
        _loadingContainers++;
        var load = Stage.Current.Resources.GetLater<ResourcesContainer>(Path.GetFileNameWithoutExtension(path), priority: 99);
        load.WhenDone(() =>
        {
            Log.Info("Loaded resources container from resources!");
            _loadingContainers--;
            if (load.Result is { } container) _containers.Add(container);
        });
    }

    /// <summary>Closes the curtain before a room that is to be loaded, be it the present one anew.</summary>
    private void ChangeTo(Room room, float startLocationPercentage)
    {
        _inputManager?.DropAllInputs();
        _startLocationPercentage = startLocationPercentage;

        // Who comes back from a pause or a small game finds what he was looking at.
        _knowsPlace = (startLocationPercentage >= 0 && startLocationPercentage == LastLocationPercentage) || _currentRoom is { RoomType: Room.RoomTypes.MiniGame };
        _goToRoom = room;
        if (!_loadedRooms.Contains(room))
        {
            StartLoadingRoomContainer(room);
            _loadedRooms.Add(room);
        }

        ShowLoadingScreen();
    }

    private void StartChange()
    {
        if (_isChanging || _goToRoom is null) return;

        _isChanging = true;
        managerRunner!.StartRoutine(ChangeRoom(_goToRoom));
    }

    private IEnumerator ChangeRoom(Room next)
    {
        if (_currentRoom is { } old)
        {
            // What was let go of has a last frame to come down.
            do yield return null;
            while (IsWithoutDatabase);

            // While its fades and movements still run, a thing can take them to their ends.
            Rest.PutAllToRest();
            EndTweens(old);
            TryFilesAgain();
            PrepareToSave(old);
            OnRoomLeaving.Tell(old);

            // Sockets have stirred when things were taken out of them.
            Rest.PutAllToRest();
            Leave(old);
            yield return null;
            _runtimeAssetDatabase.ResetInstancesCache();
            _runtimeAssetDatabase.ResetDiskObjectCache();
            Stage.Current.Resources.FreeUnused();

            // The old room has just been taken off the stage; building the next one gets a frame of its own.
            yield return null;
        }

        while (_loadingContainers > 0 || IsWithoutDatabase || (_fileSandbox!.IsWriting && !Stage.Current.WaitsForLoads)) yield return null;

        TakeContainers();
        OnBeforeRoomLoaded.Tell(next);
        _currentRoom = next;

        // The pictures of the first view are unpacked while the room loads, and those of no other.
        PlaceCamera(next);
        next.OnRoomLoaded += CompleteChange;
        next.Load();
    }

    private void Leave(Room room)
    {
        // What an outdated room has gathered would undo newer saves.
        if (_isRoomOutdated) _fileSandbox!.ResetList();
        room.Unload(shouldSave: !_isRoomOutdated, shouldRestore: !_isRoomOutdated);
        _isRoomOutdated = false;
        _currentRoom = null;
    }

    private void CompleteChange(Room room)
    {
        room.OnRoomLoaded -= CompleteChange;
        OnRoomLoaded.Tell(room);
        PlaceCamera(room);
        if (room.RoomType != Room.RoomTypes.MainMenu) RememberRoom(room);

        _isChanging = false;
        GoOn();
    }

    private void RememberRoom(Room room)
    {
        // The last pause was in another room, and its place means nothing here.
        if (room.Name != _saveManager!.LastLoadedRoom) LastLocationPercentage = -1;
        _saveManager.LastLoadedRoom = room.Name;
    }

    /// <summary>To the room that was asked for meanwhile, or with play in this one.</summary>
    private void GoOn()
    {
        if (_waitingTarget is var (target, start))
        {
            _waitingTarget = null;
            GoToRoom(target, start);
        }
        else if (_isRoomOutdated)
        {
            // A sister saved while it was loading.
            StartOver();
        }
        else
        {
            HideLoadingScreen();
        }
    }

    /// <summary>Ends what still moves in the room and its camera. Menus go on.</summary>
    private void EndTweens(Room room)
    {
        var tweens = Stage.Current.Tweens;
        if (room.SaveScene is { } saved) tweens.KillAllOf(saved);
        if (room.StaticHierarchy.IsAssigned && room.StaticHierarchy.Find() is { } fixedScene) tweens.KillAllOf(fixedScene);
        if (GameCamera is { } camera) tweens.KillAllOf(camera.Transform);
    }

    /// <summary>Makes the assets of new rooms known to the saves.</summary>
    private void TakeContainers()
    {
        foreach (var container in _containers)
        {
            _runtimeAssetDatabase.LoadContainerDatas(container);
            Stage.Current.Resources.Unload(container);
        }

        _containers.Clear();
    }
}
