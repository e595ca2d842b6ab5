using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A hunt for five keys that lie switched off in their rooms. One is out at a time and shows when its room loads; a touch
/// finds it and picks the next. It stands in the game's scene, which sees every room load and is not saved, so it keeps
/// a record of its own.
/// </summary>
public class KeyManager : Behaviour
{
    /// <summary>What the names of the records of all hunts begin with.</summary>
    public const string RecordKey = "KeyHunt";

    private const string PieceTag = "PUZZLE_PIECE";

    public KeyWatcher key1 = new(), key2 = new(), key3 = new(), key4 = new(), key5 = new();

    /// <summary>The saved scene of the room in which the keys are used.</summary>
    [SavedLast]
    public RuntimeSceneReference lockScene = new();

    /// <summary>The name of its record. Left out, it is made of the first key's identifier, so that each hunt has its own.</summary>
    [SavedLast]
    public string recordKey = "";

    private List<KeyWatcher> keyList = [];
    private RoomManager? roomManager;
    private SaveManager? _saveManager;
    private List<Switch> _pieces = [];
    private Record _record = new();

    private string OwnRecordKey => recordKey.Length > 0 ? recordKey : $"{RecordKey}-{key1.keyReference.Id:N}";

    private KeyWatcher? KeyThatIsOut => keyList.Find(static key => key is { hasBeenGenerated: true, hasBeenTapped: false });

    /// <summary>A key can be put into the lock that is here.</summary>
    public bool IsLockAwaited => roomManager?.CurrentRoom is { } here && IsOf(here, lockScene.GetSceneName) && !IsPieceOut(here) && HasFoundKeys;

    /// <summary>Sent out of its chest, and brought or left here.</summary>
    private bool HasPiece
    {
        get
        {
            foreach (var piece in _pieces)
            {
                if (piece != null && !piece.IsOn) return true;
            }

            return false;
        }
    }

    private bool HasFoundKeys
    {
        get
        {
            foreach (var key in keyList)
            {
                if (IsHere(key)) return true;
            }

            return false;
        }
    }

    /// <summary>Whether the tale goes on behind a way to that room.</summary>
    public bool LeadsTo(Room? room)
    {
        if (room is null || roomManager?.CurrentRoom is not { } here || FindNextPlace(here) is not { } next) return false;

        // A key that waits here for the next visit is reached by any way. From the entrance, ways lead everywhere.
        return IsOf(here, next) || room.RoomType == Room.RoomTypes.Entrance || IsOf(room, next);
    }

    protected override void WhenStarted()
    {
        keyList = [key1, key2, key3, key4, key5];
        if (ManagerRunner.FindManagerRunner() is not { } runner || !runner.FillManager(ref roomManager) || !runner.FillManager(ref _saveManager)) return;

        roomManager!.OnRoomLoaded += RoomManager_OnRoomLoaded;
        roomManager.OnRoomBeforeSave += NoteWhatLies;
        var record = _saveManager!.LoadCustom<Record>(OwnRecordKey);
        Resume(record is { generated.Length: 5, tapped.Length: 5, keys.Length: 5 } ? record : new Record());
    }

    protected override void WhenDestroyed()
    {
        roomManager?.OnRoomLoaded -= RoomManager_OnRoomLoaded;
        roomManager?.OnRoomBeforeSave -= NoteWhatLies;
    }

    private static bool IsOf(Room room, string scene) => room.SaveHierarchy.GetSceneName == scene;

    /// <summary>It was found, and has not been used yet. The scene of the drawer is none of the places where one can be picked up.</summary>
    private bool IsHere(KeyWatcher key) => key.hasBeenTapped && key.keyReference.Target.OrNull() is { } thing
        && thing.Scene == roomManager?.CurrentRoom?.SaveScene && thing.Get<Switch>() is { IsOn: false };

    /// <summary>Here or anywhere else. The lock is shut until it has found its place.</summary>
    private bool IsPieceOut(Room here) => HasPiece || (_record.piece != "" && !IsOf(here, _record.piece));

    /// <summary>The scene in which the next step is to be taken; null when that is in sight.</summary>
    private string? FindNextPlace(Room here)
    {
        var hall = lockScene.GetSceneName;
        if (HasPiece) return IsOf(here, hall) ? null : hall;
        if (IsPieceOut(here)) return _record.piece;
        if (HasFoundKeys) return IsOf(here, hall) ? null : hall;

        foreach (var place in _record.keys)
        {
            if (place != "" && !IsOf(here, place)) return place;
        }

        return KeyThatIsOut is not { } key || key.keyReference.Target is { IsActive: true } ? null : key.sceneReference.GetSceneName;
    }

    private void Resume(Record record)
    {
        _record = record;
        for (var i = 0; i < keyList.Count; i++) (keyList[i].hasBeenGenerated, keyList[i].hasBeenTapped) = (record.generated[i] || record.tapped[i], record.tapped[i]);
        GenerateRandomKey();
    }

    private void GenerateRandomKey()
    {
        if (KeyThatIsOut is not null || keyList.FindAll(static key => !key.hasBeenGenerated) is not { Count: > 0 } waiting) return;

        Dice.Shared.Pick(waiting).hasBeenGenerated = true;
        _record.isShown = false;
    }

    private void RoomManager_OnRoomLoaded(Room room)
    {
        _pieces = [.. (room.SaveScene?.GetAll<Switch>() ?? []).Where(static thing => thing.Get<DraggableSocketHandler>()?.HasTag(PieceTag, exactComparison: true) is not null)];

        // Whichever game or version has emptied the rooms, all keys are hidden again.
        if (_record.resets != _saveManager!.ResetCount || _record.build != _saveManager.BuildVersion)
        {
            Resume(new Record { resets = _saveManager.ResetCount, build = _saveManager.BuildVersion });
            Save();
        }

        ShowKeyThatIsOut(room);

        // The game may have ended between a touch and the save of the room. Then the key has never been seen there, and knows no place of its own.
        foreach (var key in keyList.Where(key => key.hasBeenTapped && key.LiesIn(room)))
        {
            if (key.keyReference.Target?.Get<Draggable>() is { } thing && thing.initialRotation == default) thing.GameObject.SetActive(true);
        }

        NoteWhatLies(room);
    }

    /// <summary>So that the ways lead back to what was left behind.</summary>
    private void NoteWhatLies(Room room)
    {
        var hasChanged = Note(ref _record.piece, room, HasPiece);
        for (var i = 0; i < keyList.Count; i++) hasChanged |= Note(ref _record.keys[i], room, IsHere(keyList[i]));
        if (hasChanged) Save();
    }

    private static bool Note(ref string place, Room room, bool isHere)
    {
        var here = room.SaveHierarchy.GetSceneName;
        if (place == here == isHere) return false;

        place = isHere ? here : "";
        return true;
    }

    private void ShowKeyThatIsOut(Room room)
    {
        while (KeyThatIsOut is { } key)
        {
            Log.Info($"1.{key.sceneReference.GetSceneName} 2.{room.SaveHierarchy.GetSceneName} {key.LiesIn(room)}");
            if (!key.LiesIn(room)) return;

            // One that is gone, or there before its time, was found in a hunt whose record is lost. Nobody would look for it.
            if (key.keyReference.Target is not { } thing || (thing.IsActive && !_record.isShown))
            {
                Find(key);
                continue;
            }

            thing.SetActive(true);
            thing.Get<Draggable>()?.onPointerDown += TempDraggable_onPointerDown;
            if (_record.isShown) return;

            _record.isShown = true;
            Save();
            return;
        }
    }

    private void TempDraggable_onPointerDown(DownInputData inputData)
    {
        var touched = (Draggable)inputData.target;
        touched.onPointerDown -= TempDraggable_onPointerDown;
        if (keyList.Find(key => key.keyReference.Target == touched.GameObject) is { } found) Find(found);
    }

    private void Find(KeyWatcher key)
    {
        key.hasBeenTapped = true;
        GenerateRandomKey();
        Save();
    }

    private void Save()
    {
        _record.generated = [.. keyList.Select(static key => key.hasBeenGenerated)];
        _record.tapped = [.. keyList.Select(static key => key.hasBeenTapped)];
        if (_saveManager!.SaveCustom(OwnRecordKey, _record) is { Length: > 0 } error) Log.Error($"The hunt for the keys could not be saved. {error}", this);
    }

    [Serializable]
    public class KeyWatcher
    {
        public CrossSceneReference keyReference = new();

        /// <summary>The saved scene of its room.</summary>
        public RuntimeSceneReference sceneReference = new();

        public bool hasBeenTapped;
        public bool hasBeenGenerated;

        public bool LiesIn(Room room) => IsOf(room, sceneReference.GetSceneName);
    }

    [Serializable, NotSaved]
    public class Record
    {
        /// <summary>How often the family's rooms had been reset when the hunt began.</summary>
        public long resets = -1;

        /// <summary>The version that saved the rooms then.</summary>
        public string build = "";

        public bool[] generated = new bool[5];
        public bool[] tapped = new bool[5];

        /// <summary>The key that is out has been switched on.</summary>
        public bool isShown;

        /// <summary>The scenes in which found keys were left that are still to be used; empty for the others.</summary>
        public string[] keys = ["", "", "", "", ""];

        /// <summary>And the one with the piece that is to be placed.</summary>
        public string piece = "";
    }
}
