using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core.Clones;

/// <summary>
/// Sees to it that each character exists once. After the player has met it in several games there are several copies: the
/// one that was saved last stays.
/// </summary>
public class ClonesHandler
{
    private readonly RoomManager _roomManager;
    private readonly List<ShareableClone> _clones;
    private readonly Scene? _currentScene;

    public ClonesHandler(List<ShareableClone> clones, RoomManager roomManager) => (_clones, _roomManager) = (clones, roomManager);

    /// <summary>For the characters that stand in a scene.</summary>
    public ClonesHandler(Scene scene, RoomManager roomManager) => (_clones, _currentScene, _roomManager) = ([], scene, roomManager);

    private RoomSaver? Saver => _roomManager.CurrentRoom?.RoomSaver;

    public void HandleClones()
    {
        var all = GetAllClones(searchScene: false);
        Log.Info($"## HandleClones: {all.Length}.");
        var handled = new HashSet<ShareableTag>();
        foreach (var clone in all)
        {
            if (clone == null || clone.ShareableTag is not { } tag || !handled.Add(tag)) continue;

            var same = FilterClonesByTag(all, tag);
            if (same.Count > 1) DestroyOlderClones(same, destroySocketItems: true);
        }
    }

    /// <summary>Those of the scene, or those that were handed over.</summary>
    public ShareableClone[] GetAllClones(bool searchScene) =>
        searchScene ? _currentScene?.FindComponents<CharacterClone>(includeInactive: true) ?? [] : [.. _clones];

    public List<ShareableClone> GetFilteredClones(ShareableTag tag) => FilterClonesByTag(GetAllClones(searchScene: false), tag);

    public ShareableClone? GetNewestClone(ShareableTag tag) => GetFilteredClones(tag).MaxBy(static clone => clone.LastSaved);

    public virtual List<ShareableClone> FilterClonesByTag(ShareableClone[] allClones, ShareableTag tag) =>
        [.. allClones.Where(clone => clone != null && clone.ShareableTag == tag)];

    /// <summary>Destroys all copies but the one saved last, on the stage and in every file.</summary>
    /// <param name="clones">Copies of one character.</param>
    /// <param name="destroySocketItems">What they hold goes with them; else it is sent to the entrance.</param>
    public virtual void DestroyOlderClones(List<ShareableClone> clones, bool destroySocketItems)
    {
        foreach (var clone in clones.OrderBy(static clone => clone.LastSaved).SkipLast(1))
        {
            Log.Info($"## Destroying {clone.GameObject} {clone.LastSaved}");
            if (!destroySocketItems) MoveSocketItemsToEntrance(clone);

            // Its room would bring it back, and then it would be the newer one.
            Saver?.DeleteFromAllRooms(clone.GameObject);
            Saver?.DeleteShareableFile(clone.GameObject);
            Object.DestroyNow(clone.GameObject);
        }
    }

    public virtual void MoveSocketItemsToEntrance(ShareableClone clone)
    {
        var items = new List<GameObject>();
        foreach (var socket in clone.GetAllBelow<Socket>())
        {
            items.AddRange(socket.elements.Where(static element => element != null).Select(static element => element.GameObject));
            socket.TryToRemoveAll(drop: false, supressErrors: true);
        }

        // They shall not be destroyed with it, wherever they go.
        items.ForEach(static item => item.SetNullParent());
        if (Saver is not { } saver || Array.FindLast(_roomManager.Rooms, static room => room?.RoomType == Room.RoomTypes.Entrance) is not { } entrance) return;

        foreach (var item in items)
        {
            // What hung on another item has gone with it.
            if (item == null || !saver.CanMoveTo(entrance.Name)) continue;

            item.Add<CloneRespawnDummy>();
            saver.MoveGameObjectToRoom(item, entrance);
        }
    }

    /// <summary>Sends what one of the copies holds back to where it was first.</summary>
    public void RestoreItems(List<ShareableClone> clones, Dictionary<int, GameObject> itemsToRestore, int i)
    {
        foreach (var socket in clones[i].GetAllBelow<Socket>())
        {
            foreach (var element in socket.elements)
            {
                if (element != null) itemsToRestore[_roomManager.AssetDatabase.GetIdentifier(element.GameObject.InstanceId)] = element.GameObject;
            }
        }

        Saver?.RestoreToInitialRoom(itemsToRestore);
        itemsToRestore.Clear();
    }
}
