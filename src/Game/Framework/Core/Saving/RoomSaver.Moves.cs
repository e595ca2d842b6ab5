using System.Globalization;
using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Things that leave this room for another one, and things that turn up here without a place.</summary>
public sealed partial class RoomSaver
{
    /// <summary>What was sent home to this very room during the visit. Each save replaces the file that it was put into.</summary>
    private readonly List<MovedObject> _sentToItself = [];

    /// <summary>Whether a thing can be sent to the room of that name. Asked before it leaves its hand or socket.</summary>
    public bool CanMoveTo(string roomName)
    {
        var identifier = roomName.GetInt32Hash();
        if (identifier == _roomIdentifier) return false;

        var path = _saveManager.GetRoomFilePath(identifier);
        return _roomManager.RoomExists(roomName) || _fileSandbox.Exists(path) || _fileSandbox.Exists(RoomFiles.WaitingFor(path));
    }

    /// <inheritdoc cref="MoveGameObjectToRoom(GameObject, string)"/>
    public bool MoveGameObjectToRoom(GameObject thing, Room room) => MoveGameObjectToRoom(thing, room.Name);

    /// <summary>Sends a thing to another room, where it is on the next visit. It is gone from this one at once.</summary>
    /// <returns>False when there is no such other room: the thing stays.</returns>
    public bool MoveGameObjectToRoom(GameObject thing, string roomName)
    {
        if (!CanMoveTo(roomName))
        {
            Log.Warning($"{nameof(RoomSaver)} cannot move {thing} to \"{roomName}\".", thing);
            return false;
        }

        InternalMoveGameObjectToRoom(thing, _saveManager.GetRoomFilePath(roomName.GetInt32Hash()));
        return true;
    }

    /// <summary>Finds places for things that came without one; what nobody takes goes back to its first room.</summary>
    public void HandleUnlinkedObjects(SimpleList<GameObject> unlinked)
    {
        if (unlinked.GetCount() == 0) return;

        var own = new HashSet<int>(LoadOwnIdentifiers());
        foreach (var thing in unlinked.GetBuffer().AsSpan(0, unlinked.GetCount()))
        {
            var identifier = _roomManager.AssetDatabase.GetIdentifier(thing.InstanceId);
            var fromThisGame = own.Contains(identifier);
            if (handledUnlinked.AnyTrue(thing, identifier, fromThisGame)) continue;

            if (fromThisGame) Log.Error($"{nameof(RoomSaver)} Unlinked GameObject original from this game was not handled: {thing}", thing);
            else if (!RestoreToInitialRoom(thing, identifier)) KeepInSight(thing);
        }
    }

    /// <summary>Whether the thing of that identifier belonged to this room at first.</summary>
    public bool IsFromHere(int identifier) => LoadOwnIdentifiers().Contains(identifier);

    /// <summary>Whether the thing belonged to this room at first, in a place that has left it since: clothes of somebody who has moved out.</summary>
    public bool HasLostPlaceOf(int identifier, int place) =>
        IsFromHere(identifier) && !RoomFiles.HasRecord(_saveManager.GetRoomFilePath(_roomIdentifier), place, _fileSandbox);

    /// <summary>Whether the thing of that identifier belonged to any room at first.</summary>
    public bool IsFromSomewhere(int identifier) => GetInitialIdentifiersFileFromIdentifier(_saveManager.GetRoomsPath(), identifier) is not null;

    /// <summary>Sends a thing back to the room whose list of first things names it.</summary>
    /// <returns>False when no room does, or when the thing is never saved. It stays then.</returns>
    public bool RestoreToInitialRoom(GameObject thing, int unlinkedId)
    {
        if (thing.HideFlags == Object.DoNotSave) return false;

        if (GetInitialIdentifiersFileFromIdentifier(_saveManager.GetRoomsPath(), unlinkedId) is not { } list)
        {
            Log.Warning($"{nameof(RoomSaver)} Unlinked object dosen't have original game:{thing}", thing);
            return false;
        }

        var target = Path.ChangeExtension(list, SaveManager.RoomExtension);
        Log.Info($"## Restoring to original room: {thing} room: {target}");
        InternalMoveGameObjectToRoom(thing, target);
        return true;
    }

    /// <summary>Sends things back and takes them off the stage, also those that have nowhere to go.</summary>
    public void RestoreToInitialRoom(IReadOnlyDictionary<int, GameObject> things)
    {
        foreach (var (identifier, thing) in things)
        {
            try
            {
                if (thing != null && !RestoreToInitialRoom(thing, identifier)) Object.DestroyNow(thing);
            }
            catch (Exception error)
            {
                // It stays in the file of this room, which has been written with it.
                Log.Error(error, thing);
            }
        }
    }

    /// <summary>The first list of first things that names the identifier, or null.</summary>
    public string? GetInitialIdentifiersFileFromIdentifier(string folder, int identifier) =>
        _fileSandbox.List(folder, SaveManager.InitialIdentifiersExtension).FirstOrDefault(path => RoomLoadHandler.LoadInitialIdentifiers(path, _fileSandbox).Contains(identifier));

    /// <summary>Has records taken out of every room file at the next commit.</summary>
    public void DeleteIdentifiersFromAllRooms(int[] identifiers) =>
        RoomFiles.RemoveFromAll(_saveManager.GetRoomsPath(), identifiers, _fileSandbox);

    /// <summary>Has a thing that is about to be destroyed leave every room file, so that no room brings it back.</summary>
    public void DeleteFromAllRooms(GameObject thing) => DeleteIdentifiersFromAllRooms(IdentifiersOf(thing));

    /// <summary>
    /// Makes one room as new: its own things leave all files, and visitors go home. The room must be loaded from its
    /// design afterwards.
    /// </summary>
    public void ResetRoomDatas(Scene scene)
    {
        for (var i = 0; i < LoadedShareableObjects.GetCount(); i++)
        {
            var root = LoadedShareableObjects.GetAtIndex(i).RootGameObject;
            if (root != null && root.Scene != scene) Object.DestroyNow(root);
        }

        LoadedShareableObjects.Clear();
        var listPath = _saveManager.GetInitialIdentifiersFilePath(_roomIdentifier);
        if (_fileSandbox.Exists(listPath))
        {
            var own = RoomLoadHandler.LoadInitialIdentifiers(listPath, _fileSandbox);
            RestoreUnknownObjects(FilterShareables(scene.GetAll<Component>(includeInactive: true)), own);
            DeleteIdentifiersFromShareableFiles(own);
            DeleteIdentifiersFromAllRooms(own);
        }

        _fileSandbox.Delete(_saveManager.GetRoomFilePath(_roomIdentifier));
        _fileSandbox.Delete(listPath);
    }

    /// <summary>Sends home what does not belong here.</summary>
    public void RestoreUnknownObjects(IReadOnlyList<Shareable> shareables, int[] ownIdentifiers)
    {
        var own = new HashSet<int>(ownIdentifiers);
        foreach (var shareable in shareables)
        {
            // One inside another has gone with that one.
            if (shareable == null) continue;

            var identifier = _roomManager.AssetDatabase.GetIdentifier(shareable.GameObject.InstanceId);
            if (!own.Contains(identifier)) RestoreToInitialRoom(shareable.GameObject, identifier);
        }
    }

    public static List<Shareable> FilterShareables(IReadOnlyList<Component> components) => [.. components.OfType<Shareable>()];

    private int[] LoadOwnIdentifiers() => RoomLoadHandler.LoadInitialIdentifiers(_saveManager.GetInitialIdentifiersFilePath(_roomIdentifier), _fileSandbox);

    /// <summary>Keeps the thing as bytes and numbers for the next commit, and takes it off the stage.</summary>
    private void InternalMoveGameObjectToRoom(GameObject thing, string targetRoom)
    {
        Rest.PrepareToLeave(thing);

        // What came to its end may have used the thing up, or sent it off already.
        if (thing.IsLeaving) return;

        if (_saveManager.saveEnabled && thing.HideFlags != Object.DoNotSave)
        {
            var move = Pack(thing, targetRoom);
            _fileSandbox.Keep(move);
            if (targetRoom == _saveManager.GetRoomFilePath(_roomIdentifier)) _sentToItself.Add(move);
        }

        Object.DestroyNow(thing);
    }

    private MovedObject Pack(GameObject thing, string targetRoom)
    {
        var writer = new SerializationWriter(512);
        var written = new SerializationTree(writer, _roomManager.AssetDatabase).WriteObject(thing, capacity: 1, writeObjectCount: false);
        var loaded = LoadedShareableObjects.GetBuffer().Take(LoadedShareableObjects.GetCount()).Where(file => file.HasPartIn(thing)).ToList();
        var destroyed = loaded.Where(file => file.RootGameObject != null && file.RootGameObject.Transform.IsChildOf(thing.Transform))
            .SelectMany(file => file.TakeDestroyed(_roomManager.AssetDatabase)).ToList();
        loaded.ForEach(file => file.Release(thing));
        return new MovedObject(targetRoom, [.. IdentifiersOf(thing), .. destroyed], writer.GetBuffer()[..writer.Length], written.Count)
        {
            OldShareableFiles = [.. loaded.Select(static file => file.OriginalFile)],
            ShareableFiles = _roomSaveHandler.FilesOf(thing.GetAllBelow<Shareable>(includeInactive: true), int.Parse(Path.GetFileNameWithoutExtension(targetRoom), CultureInfo.InvariantCulture)),
        };
    }

    /// <summary>The numbers under which files know the thing and all that hangs on it.</summary>
    private int[] IdentifiersOf(GameObject thing)
    {
        var database = _roomManager.AssetDatabase;
        var identifiers = new List<int>();
        foreach (var component in thing.GetAllBelow<Component>(includeInactive: true))
        {
            identifiers.Add(database.GetIdentifier(component.InstanceId));
            if (component is Transform) identifiers.Add(database.GetIdentifier(component.GameObject.InstanceId));
        }

        return [.. identifiers];
    }

    /// <summary>A thing without a home stays where it came out, but within reach.</summary>
    private void KeepInSight(GameObject thing)
    {
        if (_roomManager.CurrentRoom is not { } room) return;

        var place = thing.Transform.Position;
        place.x = Math.Clamp(place.x, Math.Min(room.LeftLimit, room.RightLimit), Math.Max(room.LeftLimit, room.RightLimit));
        place.y = Math.Clamp(place.y, Math.Min(room.LowerLimit, room.UpperLimit), Math.Max(room.LowerLimit, room.UpperLimit));
        thing.Transform.Position = place;
    }
}
