using System.Collections;

namespace Framework.Core.Managers;

/// <summary>
/// Whose the files are. Only one game of the family can have the asset file, and only that one reads and writes rooms.
/// While the disk refuses it, play goes on and all saves stay gathered; each change of rooms and each pause tries again.
/// </summary>
public partial class RoomManager
{
    /// <summary>So long a game waits for a sister without saying a word, in seconds.</summary>
    private const double QuietWait = 3;

    private static readonly TimeSpan s_shortTry = TimeSpan.FromMilliseconds(20);

    private bool _hasDatabase;
    private bool _isWaitingForDatabase;
    private bool _hasLastSaveFailed;
    private SaveTrouble _troubleOfCommits;

    /// <summary>Saving, or even playing, has to wait; <see cref="SaveTrouble.None"/> when all is well again.</summary>
    public event Action<SaveTrouble>? OnSaveTrouble;

    public SaveTrouble Trouble { get; private set; }

    /// <summary>Nothing can be played until the player has closed the game that has the files.</summary>
    internal bool AsksForOtherGame { get; private set; }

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
        var start = Stage.Current.Clock.Seconds;
        do
        {
            AsksForOtherGame = Stage.Current.Clock.Seconds - start > QuietWait;
            TellTrouble();
            yield return Wait.Seconds(0.25f);
        }
        while (!TryToTakeDatabase());

        _isWaitingForDatabase = AsksForOtherGame = false;
        TellTrouble();
        action();
    }

    /// <summary>False while another game has it.</summary>
    private bool TryToTakeDatabase()
    {
        try
        {
            _runtimeAssetDatabase.LockDatabaseFile(DatabasePath, s_shortTry);
            _fileSandbox!.Find(DatabasePath);
        }
        catch (FileHeldException)
        {
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _runtimeAssetDatabase.LookAtDatabaseFile(DatabasePath);
            if (_runtimeAssetDatabase.IsBlind) _fileSandbox!.Require(DatabasePath);
            if (IsSaving) _fileSandbox!.Report(error);
        }

        return _hasDatabase = true;
    }

    /// <summary>Before a save, in case the disk has refused files so far. A sister may have been quicker.</summary>
    private void TryFilesAgain()
    {
        if (!IsSaving) return;

        // Its disk may have been pulled out, or somebody has cleared up: what is written to an open file then reaches nobody.
        if (!_runtimeAssetDatabase.CanWrite || !_runtimeAssetDatabase.IsFileInPlace)
        {
            if (!TryToTakeDatabase()) _runtimeAssetDatabase.LookAtDatabaseFile(DatabasePath);
            if (CatchUpWithSisters()) _isRoomOutdated = true;
        }

        if (!_fileSandbox!.HasFoundLostFiles) return;

        TrustFiles();
        _isRoomOutdated = true;
    }

    private void ReleaseDatabase()
    {
        _hasDatabase = false;
        _runtimeAssetDatabase.UnlockDatabaseFile();
    }

    private void RenewDatabase()
    {
        _runtimeAssetDatabase = _runtimeAssetDatabase.Renew();
        _loadedRooms.Clear();
    }

    /// <summary>Each commit tells the sisters that there is something new.</summary>
    private void CountSave()
    {
        if (!_runtimeAssetDatabase.CanWrite) throw new IOException($"{DatabasePath} cannot be written.");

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
        var trouble = AsksForOtherGame ? SaveTrouble.OtherGameIsOpen
            : _hasLastSaveFailed || Stage.Current.Storage.IsStandIn ? SaveTrouble.DiskRefuses
            : _troubleOfCommits;
        if (trouble == Trouble) return;

        Trouble = trouble;
        OnSaveTrouble?.Invoke(trouble);
    }
}
