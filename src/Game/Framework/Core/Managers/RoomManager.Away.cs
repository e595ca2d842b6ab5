using System.Collections;
using System.Diagnostics;
using FastSerializer;

namespace Framework.Core.Managers;

/// <summary>What happens when the player goes away and comes back, and when everything shall be as new.</summary>
public partial class RoomManager
{
    /// <summary>So long a game waits for a sister without saying a word.</summary>
    private static readonly TimeSpan s_quietWait = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan s_shortTry = TimeSpan.FromMilliseconds(20);

    private bool _hasDatabase;
    private bool _pauseIsDue;

    /// <summary>Saving, or even playing, has to wait; <see cref="SaveTrouble.None"/> when all is well again.</summary>
    public event Action<SaveTrouble>? OnSaveTrouble;

    /// <summary>After a pause a sister may have the files. Until they are back, no room is left and none is loaded.</summary>
    private bool IsWithoutDatabase => IsSaving && !_hasDatabase;

    private bool IsSaving => _saveManager is { saveEnabled: true };

    private string DatabasePath => Path.Combine(_saveManager!.GetSharingDirectory(), SaveManager.IdentifierManagerFileName);

    /// <summary>Deletes all that the games of the family have saved. The caller goes to a room afterwards.</summary>
    public void ResetAllRooms()
    {
        OnBeforeReset?.Invoke();
        ShowLoadingScreen(startLoadAfter: false);
        if (_currentRoom is { IsLoaded: true } room)
        {
            EndTweens(room);
            _shouldSave = _shouldRestore = false;
            Leave(room);
        }

        using (_fileSandbox!.Lock(TimeSpan.FromMilliseconds(5)))
        {
            _fileSandbox.DeleteTempFiles();
            _saveManager!.DeleteSaveFiles();
            _saveManager.IncrementResetIndex();
            _saveManager.AcceptSaveIndex();
            Stage.Current.Storage.Preferences.DeleteAll();

            // Last, for without it nothing else could be read.
            _runtimeAssetDatabase.EmptyDatabaseFile();
        }

        RenewDatabase();
        _loadedCharacters.Clear();
        OnAfterReset?.Invoke();
    }

    /// <summary>Makes the saves fit for this version of the game.</summary>
    private void PrepareSaves()
    {
        var isFirstStart = _saveManager!.FirstStart;
        if (isFirstStart && !_saveManager.HasSisterGames())
        {
            ResetAllRooms();
        }
        else if (_saveManager.ShouldDeleteSave)
        {
            Log.Info("## Should delete save!");
            DeleteOwnRooms();
        }

        _saveManager.UpdateResetIndex();
        _saveManager.AcceptSaveIndex();
        _saveManager.UpdateBuildVersion();
        if (!isFirstStart) return;

        _saveManager.JsonSharingVersion = _saveManager.SharingVersion;
        _saveManager.FirstStart = false;
    }

    /// <summary>Rooms in a format that this game no longer reads. Those of its sisters are none of its business.</summary>
    private void DeleteOwnRooms()
    {
        using var held = _fileSandbox!.Lock(TimeSpan.FromMilliseconds(5));
        foreach (var room in Rooms.OfType<Room>())
        {
            var path = _saveManager!.GetRoomFilePath(room.RoomIdentifier);
            _fileSandbox.Delete(path);
            _fileSandbox.Delete(RoomFiles.WaitingFor(path));
            _fileSandbox.Delete(_saveManager.GetInitialIdentifiersFilePath(room.RoomIdentifier));
            new RoomSaver(_saveManager, this, room.RoomIdentifier, _fileSandbox).DeleteShareablesBelongingToRoom(room.RoomIdentifier);
        }

        _fileSandbox.MoveFiles();
    }

    private void HandlePause()
    {
        _pauseIsDue = false;
        if (!IsSaving || _fileSandbox is null) return;

        // Half a room is not saved. What the old one left is on its way to the disk.
        if (_isChanging && _currentRoom is not { IsLoaded: true })
        {
            _fileSandbox.Settle();
            _pauseIsDue = true;
            return;
        }

        if (_currentRoom is { IsLoaded: true } room)
        {
            ShowLoadingScreen(startLoadAfter: false);
            PrepareToSave(room);
            RememberLocation(room);
            _inputManager?.DropAllInputs();
            room.Save();
            _fileSandbox.Settle();
        }

        _runtimeAssetDatabase.UnlockDatabaseFile();
        _hasDatabase = false;
    }

    private void HandleResume()
    {
        _pauseIsDue = false;
        if (!IsSaving || _fileSandbox is null || _hasDatabase) return;

        WhenDatabaseIsFree(CompareWithSisters);
    }

    /// <summary>The files are this game's own again. Have they changed meanwhile?</summary>
    private void CompareWithSisters()
    {
        if (_currentRoom is null) return;

        if (_saveManager!.GamesReseted())
        {
            _saveManager.UpdateResetIndex();
            RenewDatabase();
            StartOver();
        }
        else if (_saveManager.SaveFilesModified)
        {
            StartOver();
        }
        else if (!_startLoadAfter && !_isChanging)
        {
            GoOn();
        }
    }

    /// <summary>Leaves the room as the files have it, and not as it stands here.</summary>
    private void StartOver()
    {
        _saveManager!.AcceptSaveIndex();
        _shouldSave = _shouldRestore = false;
        ShowLoadingScreen(startLoadAfter: false);

        // The main menu, too, may have changed.
        if (FindRoom(Room.RoomTypes.MainMenu) is not { } menu) return;

        if (_currentRoom == menu && !_isChanging) ChangeTo(menu, startLocationPercentage: -1);
        else GoToRoom(menu);
    }

    private void RememberLocation(Room room)
    {
        if (GameCamera is { } camera) LastLocationPercentage = Maths.InverseLerp(room.LeftLimit, room.RightLimit, camera.Transform.Position.x);
    }

    private void RenewDatabase()
    {
        _runtimeAssetDatabase.UnlockDatabaseFile();
        _runtimeAssetDatabase = new RuntimeAssetDatabase();
        _loadedRooms.Clear();

        // A sister may be quicker; then no room loads until she has gone.
        _hasDatabase = false;
        WhenDatabaseIsFree(static () => { });
    }

    /// <summary>
    /// Takes the file that only one game can have, and then goes on; at once unless a sister is open. After some seconds
    /// the player is asked to close that one.
    /// </summary>
    private void WhenDatabaseIsFree(Action action)
    {
        if (TryToTakeDatabase()) action();
        else managerRunner!.StartRoutine(WaitForDatabase(action));
    }

    private IEnumerator WaitForDatabase(Action action)
    {
        ShowLoadingScreen(startLoadAfter: false);
        var asked = false;
        var start = Stopwatch.GetTimestamp();
        while (!TryToTakeDatabase())
        {
            if (!asked && Stopwatch.GetElapsedTime(start) > s_quietWait)
            {
                asked = true;
                Tell(SaveTrouble.OtherGameIsOpen);
            }

            yield return Wait.Seconds(0.25f);
        }

        if (asked) Tell(SaveTrouble.None);
        action();
    }

    private bool TryToTakeDatabase()
    {
        try
        {
            _runtimeAssetDatabase.LockDatabaseFile(DatabasePath, s_shortTry);
            return _hasDatabase = true;
        }
        catch (FileHeldException)
        {
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Nothing can be kept here, so the rooms are played as designed.
            Log.Error($"Nothing can be saved: {error.Message}");
            _saveManager!.saveEnabled = false;
            Tell(SaveTrouble.DiskRefuses);
            return true;
        }
    }

    /// <summary>Each commit tells the sisters that there is something new.</summary>
    private void CountSave()
    {
        _runtimeAssetDatabase.WriteCounters();
        _saveManager!.UpdateSaveIndex(_fileSandbox!);
    }

    private void Tell(SaveTrouble trouble) => OnSaveTrouble?.Invoke(trouble);
}
