using System.Collections;
using System.Diagnostics;

namespace Framework.Core.Managers;

/// <summary>
/// Whose the files are. Only one game of the family can have the asset file, and only that one reads and writes rooms.
/// While the disk refuses it, rooms are played as designed and not saved; each change of rooms tries again.
/// </summary>
public partial class RoomManager
{
    /// <summary>So long a game waits for a sister without saying a word.</summary>
    private static readonly TimeSpan s_quietWait = TimeSpan.FromSeconds(3);

    private static readonly TimeSpan s_shortTry = TimeSpan.FromMilliseconds(20);

    private bool _hasDatabase;
    private bool _isWaitingForDatabase;
    private bool _asksForDatabase;
    private bool _isSavingHeldUp;
    private bool _hasLastSaveFailed;
    private SaveTrouble _troubleOfCommits;

    /// <summary>Saving, or even playing, has to wait; <see cref="SaveTrouble.None"/> when all is well again.</summary>
    public event Action<SaveTrouble>? OnSaveTrouble;

    public SaveTrouble Trouble { get; private set; }

    /// <summary>The files are this game's, and the present room is its own to save.</summary>
    internal bool MayWrite => IsSaving && _hasDatabase && !_isRoomOutdated;

    /// <summary>After a pause a sister may have the files. Until they are back, no room is left and none is read.</summary>
    internal bool IsWithoutDatabase => IsSaving && !_hasDatabase;

    private bool IsSaving => _saveManager is { saveEnabled: true };

    private string DatabasePath => Path.Combine(_saveManager!.GetSharingDirectory(), SaveManager.IdentifierManagerFileName);

    /// <summary>The player is told of a room that could not be written, until one could.</summary>
    internal void NoteSave(bool hasWorked)
    {
        _hasLastSaveFailed = !hasWorked;
        TellTrouble();
    }

    /// <summary>
    /// Takes the file that only one game can have, and then goes on; at once unless a sister is open. After some seconds
    /// the player is asked to close that one. It also goes on when the disk refuses the file.
    /// </summary>
    private void WhenDatabaseIsFree(Action action)
    {
        if (TryToTakeDatabase())
        {
            action();
            return;
        }

        _isWaitingForDatabase = true;
        managerRunner!.StartRoutine(WaitForDatabase(action));
    }

    private IEnumerator WaitForDatabase(Action action)
    {
        ShowLoadingScreen(startLoadAfter: false);
        var start = Stopwatch.GetTimestamp();
        do
        {
            _asksForDatabase = Stopwatch.GetElapsedTime(start) > s_quietWait;
            TellTrouble();
            yield return Wait.Seconds(0.25f);
        }
        while (!TryToTakeDatabase());

        _isWaitingForDatabase = _asksForDatabase = false;
        TellTrouble();
        action();
    }

    /// <summary>False while another game has it.</summary>
    private bool TryToTakeDatabase()
    {
        try
        {
            _runtimeAssetDatabase.LockDatabaseFile(DatabasePath, s_shortTry);
            _hasDatabase = true;
        }
        catch (FileHeldException)
        {
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            HoldUpSaving(error);
        }

        return true;
    }

    private void ReleaseDatabase()
    {
        _hasDatabase = false;
        try
        {
            _runtimeAssetDatabase.UnlockDatabaseFile();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // It is closed all the same, and numbers that it has missed stand in no file.
            Log.Warning($"The asset file was left behind the times: {error.Message}");
        }
    }

    private void RenewDatabase()
    {
        _runtimeAssetDatabase = _runtimeAssetDatabase.Renew();
        _loadedRooms.Clear();
    }

    /// <summary>Makes the assets of new rooms known to the saves. Without that their things would come back without pictures.</summary>
    private void TakeContainers()
    {
        try
        {
            for (; _hasDatabase && _containers.Count > 0; _containers.RemoveAt(0))
            {
                _runtimeAssetDatabase.LoadContainerDatas(_containers[0]);
                Stage.Current.Resources.Unload(_containers[0]);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            HoldUpSaving(error);
        }
    }

    private void HoldUpSaving(Exception error)
    {
        Log.Warning($"Nothing can be saved: {error.Message}");
        ReleaseDatabase();
        _isSavingHeldUp |= IsSaving;
        _saveManager!.saveEnabled = false;
        TellTrouble();
    }

    /// <summary>Only between two rooms: one that was not read from its file must never be written over it.</summary>
    private void TryToSaveAgain()
    {
        if (!_isSavingHeldUp) return;

        (_isSavingHeldUp, _saveManager!.saveEnabled) = (false, true);
        WhenDatabaseIsFree(() =>
        {
            if (!_hasDatabase) return;

            if (_areSavesPrepared) CatchUpWithSisters();
            else PrepareSaves();
        });
    }

    /// <summary>Each commit tells the sisters that there is something new.</summary>
    private void CountSave()
    {
        _runtimeAssetDatabase.WriteCounters();
        _saveManager!.UpdateSaveIndex(_fileSandbox!);
    }

    private void NoteCommit(SaveTrouble trouble)
    {
        _troubleOfCommits = trouble;
        TellTrouble();
    }

    private void TellTrouble()
    {
        var trouble = _asksForDatabase ? SaveTrouble.OtherGameIsOpen
            : _isSavingHeldUp || _hasLastSaveFailed ? SaveTrouble.DiskRefuses
            : _troubleOfCommits;
        if (trouble == Trouble) return;

        Trouble = trouble;
        OnSaveTrouble?.Invoke(trouble);
    }
}
