using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Remembers where a thing that came from a file of its own belongs until the present room has taken it over.</summary>
public sealed class LoadedShareableData(
    SimpleList<Object> loadedObjects, GameObject rootGameObject, int writerGameIdentifier, string originalFile, FileSandbox fileSandbox)
{
    /// <summary>Scene objects and components that still belong to the room that wrote them.</summary>
    public SimpleList<Object> LoadedObjects { get; } = loadedObjects;

    public GameObject RootGameObject { get; } = rootGameObject;

    /// <summary>The room that wrote the file.</summary>
    public int WriterGameIdentifier { get; } = writerGameIdentifier;

    public string OriginalFile { get; } = originalFile;

    /// <summary>Whether something that came from the file is this thing or hangs on it.</summary>
    public bool HasPartIn(GameObject thing)
    {
        foreach (var loaded in LoadedObjects.GetBuffer().AsSpan(0, LoadedObjects.GetCount()))
        {
            if (loaded is Transform part && part != null && part.IsChildOf(thing.Transform)) return true;
        }

        return false;
    }

    /// <summary>
    /// The identifiers of what came from the file and has been destroyed since, such as the second shoe of a pair that was
    /// taken off. Left in the room it came from, that would turn up there by itself. Each is told only once.
    /// </summary>
    public List<int> TakeDestroyed(RuntimeAssetDatabase assetDatabase)
    {
        var identifiers = new List<int>();
        for (var i = LoadedObjects.GetCount() - 1; i >= 0; i--)
        {
            if (LoadedObjects.GetAtIndex(i) is not { IsLeaving: true } gone) continue;

            identifiers.Add(assetDatabase.GetIdentifier(gone.InstanceId));
            LoadedObjects.RemoveAt(i);
        }

        return identifiers;
    }

    /// <summary>Forgets what is being sent to another room. Once off the stage it would pass for destroyed, and be deleted there.</summary>
    public void Release(GameObject thing)
    {
        for (var i = LoadedObjects.GetCount() - 1; i >= 0; i--)
        {
            var part = LoadedObjects.GetAtIndex(i);
            if (part != null && OwnerOf(part)?.Transform.IsChildOf(thing.Transform) == true) LoadedObjects.RemoveAt(i);
        }
    }

    /// <summary>Takes what stands in the scene being saved out of the files of the room it came from.</summary>
    /// <returns>Whether nothing is left to look after.</returns>
    public bool DeleteNewOwnedIdentifiers(string roomsPath, Scene saveScene, RuntimeAssetDatabase assetDatabase)
    {
        var owned = RootGameObject != null && RootGameObject.Scene == saveScene ? TakeDestroyed(assetDatabase) : [];
        var elsewhere = 0;
        foreach (var thing in LoadedObjects.GetBuffer().AsSpan(0, LoadedObjects.GetCount()))
        {
            if (thing == null) continue;

            var owner = OwnerOf(thing);
            if (owner is null) Log.Warning($"Can not delete id for type: {thing.GetType()}");
            if (owner?.Scene == saveScene) owned.Add(assetDatabase.GetIdentifier(thing.InstanceId));
            else elsewhere++;
        }

        if (owned.Count > 0)
        {
            int[] identifiers = [.. owned];
            var room = Path.Combine(roomsPath, WriterGameIdentifier + SaveManager.RoomExtension);
            RoomFiles.Remove(room, identifiers, fileSandbox);
            RoomFiles.Remove(RoomFiles.WaitingFor(room), identifiers, fileSandbox);
            RoomSaver.DeleteIdentifiersFromShareableFile(OriginalFile, identifiers, fileSandbox);
        }

        return elsewhere == 0;
    }

    private static GameObject? OwnerOf(Object thing) => thing as GameObject ?? (thing as Component)?.GameObject;
}
