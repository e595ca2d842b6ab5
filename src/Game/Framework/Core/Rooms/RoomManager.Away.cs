namespace Framework.Core.Managers;

/// <summary>What happens when the player goes away and comes back, and when everything shall be as new.</summary>
public partial class RoomManager
{
    /// <summary>The files know better than the room on the stage, which is left without a save.</summary>
    private bool _isRoomOutdated;

    /// <summary>Deletes all that the games of the family have saved. The caller goes to a room afterwards.</summary>
    public void ResetAllRooms()
    {
        OnBeforeReset?.Invoke();
        ShowLoadingScreen(startLoadAfter: false);
        if (_currentRoom is { IsLoaded: true } room)
        {
            EndTweens(room);
            _isRoomOutdated = true;
            Leave(room);
        }

        if (_hasDatabase) DeleteAllSaves();
        _loadedCharacters.Clear();
        OnAfterReset?.Invoke();
    }

    private void DeleteAllSaves()
    {
        using var held = _fileSandbox!.Lock(TimeSpan.FromMilliseconds(5));
        try
        {
            _fileSandbox.DeleteTempFiles();
            _saveManager!.DeleteSaveFiles();
            _saveManager.IncrementResetIndex();
            _saveManager.AcceptSaveIndex();
            Stage.Current.Storage.Preferences.DeleteAll();

            // Last, for without it nothing else could be read. What is in use is noted as deleted, and keeps its numbers in case that is refused, too.
            if (FilesOfRooms().Count == 0) _runtimeAssetDatabase.EmptyDatabaseFile();
            else DeleteRoomsOfFamily();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _fileSandbox.Report(error);
        }

        RenewDatabase();
    }

    /// <summary>Makes the saves fit for this version of the game.</summary>
    private void PrepareSaves()
    {
        // Taking the lock finishes a save that was cut off.
        _fileSandbox!.Lock(TimeSpan.FromMilliseconds(5))?.Dispose();
        SetAsideWhatNobodyCanRead();
        _saveManager!.LoadJsonFiles();
        var (isFirstStart, isOutdated) = (_saveManager.FirstStart, _saveManager.ShouldDeleteSave);
        var isClean = isFirstStart && !_saveManager.HasSaves();
        if (isClean || !isOutdated) _saveManager.UpdateBuildVersion();
        if (isClean)
        {
            ResetAllRooms();
        }
        else if (isOutdated)
        {
            Log.Info("## Should delete save!");
            DeleteRoomsOfFamily();
        }

        _saveManager.UpdateResetIndex();
        _saveManager.AcceptSaveIndex();
        if (!isFirstStart) return;

        _saveManager.JsonSharingVersion = _saveManager.SharingVersion;
        _saveManager.FirstStart = false;
    }

    /// <summary>The numbers in the files of rooms are those of the asset file. When it is lost, and its copy too, they mean something else.</summary>
    private void SetAsideWhatNobodyCanRead()
    {
        var files = FilesOfRooms();
        if (files.Count == 0 || !_runtimeAssetDatabase.HasEmptyFile) return;

        Log.Warning($"{DatabasePath} is lost, and without it no room can be read.");
        foreach (var path in files) _fileSandbox!.SetAside(path);
    }

    /// <summary>
    /// Rooms that are no longer to be read go in all games at once: they have exchanged things, which would otherwise be
    /// lost or there twice. Gifts and looks stay.
    /// </summary>
    private void DeleteRoomsOfFamily()
    {
        using var held = _fileSandbox!.Lock(TimeSpan.FromMilliseconds(5));
        foreach (var path in FilesOfRooms()) _fileSandbox.Delete(path);
        _fileSandbox.MoveFiles();
    }

    /// <summary>Looks into the folders, and so notices one that may not be read: its files would otherwise pass for missing.</summary>
    private List<string> FilesOfRooms() =>
        [.. new[] { _saveManager!.GetSharingDirectory(), _saveManager.GetRoomsPath(), _saveManager.GetSharablesPath() }.SelectMany(folder => _fileSandbox!.List(folder, "")).Where(SaveManager.IsOfRoom)];

    /// <summary>Saves what is whole and its own, and lets the sisters have the files in any case.</summary>
    private void HandlePause()
    {
        if (!IsSaving || !_hasDatabase) return;

        if (_currentRoom is { IsLoaded: true }) TryFilesAgain();
        if (MayWrite && _currentRoom is { IsLoaded: true } room)
        {
            _inputManager?.DropAllInputsAtOnce();
            ShowLoadingScreen(startLoadAfter: false);
            PrepareToSave(room);
            RememberLocation(room);
            room.Save();
        }

        _fileSandbox!.Settle();
        ReleaseDatabase();
    }

    private void HandleResume()
    {
        if (_fileSandbox is not null && IsWithoutDatabase && !_isWaitingForDatabase) WhenDatabaseIsFree(CarryOn);
    }

    private void CarryOn()
    {
        if (_saveManager!.IsOvertaken)
        {
            // The game was updated meanwhile. A save by this old window would make the new one empty all rooms once more.
            ReleaseDatabase();
            Stage.Current.Device.Quit();
        }
        else if (CatchUpWithSisters())
        {
            StartOver();
        }
        else if (!_startLoadAfter && !_isChanging)
        {
            // It is the same room, and a game that is played in it goes by the clock.
            KeepTouchesOff(false);
            GoOn();
        }
    }

    /// <summary>The files are this game's own again.</summary>
    /// <returns>Whether another game has changed them meanwhile.</returns>
    private bool CatchUpWithSisters()
    {
        // Taking the lock finishes the save of a sister that was cut off in the middle of it.
        using var held = _fileSandbox!.Lock(TimeSpan.FromMilliseconds(5));
        if (_saveManager!.GamesReseted() || _runtimeAssetDatabase.IsAtOddsWithFile)
        {
            _saveManager.UpdateResetIndex();
            RenewDatabase();
        }
        else if (!_saveManager.SaveFilesModified)
        {
            return false;
        }

        // What has not reached the disk would undo the sister's work.
        TrustFiles();
        return true;
    }

    /// <summary>Forgets what has not reached the disk, but for an old format that is still to go from there.</summary>
    private void TrustFiles()
    {
        _fileSandbox!.ResetList();
        _saveManager!.AcceptSaveIndex();
        if (_saveManager.ShouldDeleteSave) DeleteRoomsOfFamily();
    }

    /// <summary>Leaves the room as the files have it, and not as it stands here. The main menu, too, may have changed.</summary>
    private void StartOver()
    {
        _isRoomOutdated = _currentRoom is not null;
        if ((FindRoom(Room.RoomTypes.MainMenu) ?? _currentRoom) is { } menu) GoToRoom(menu);
    }

    /// <summary>
    /// Called after a pause, before a sister takes over: what the disk refuses would be lost. The player is told so, even if he has heard
    /// it before. Where nothing could ever be saved, nobody is kept.
    /// </summary>
    /// <returns>Whether he has to stay.</returns>
    public bool KeepPlayer()
    {
        if (!IsSaving || _isRoomOutdated || Stage.Current.Storage.IsStandIn || _fileSandbox is not { WouldLose: true }) return false;

        OnSaveTrouble?.Invoke(Trouble);
        return true;
    }

    private void RememberLocation(Room room)
    {
        if (GameCamera is { } camera) LastLocationPercentage = Maths.InverseLerp(room.LeftLimit, room.RightLimit, camera.Transform.Position.x);
    }
}
