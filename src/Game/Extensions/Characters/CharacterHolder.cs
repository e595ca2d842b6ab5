using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// The spot where somebody from the drawer waits on the first visit, unless the player has taken that person out already.
/// It acts once and is gone.
/// </summary>
public sealed class CharacterHolder : Behaviour
{
    public CharacterTag? characterTag;

    /// <summary>The person stays right here and does not fall.</summary>
    public bool setTokinematic = true;

    public bool setAsParent;

    private RoomManager? _roomManager;

    public event Action<GameObject>? OnCharacterLoaded;

    protected override void WhenCreated()
    {
        if (ManagerRunner.FindManagerRunner(GameObject.Scene) is not { } runner)
        {
            Log.Warning($"{GetType()} Could not find ManagerRunner. Find a framework dev!", this);
            return;
        }

        if (runner.FillManager(ref _roomManager)) _roomManager!.OnRoomLoaded += RoomManager_OnRoomLoaded;
    }

    protected override void WhenDestroyed()
    {
        if (_roomManager != null) _roomManager.OnRoomLoaded -= RoomManager_OnRoomLoaded;
    }

    private void RoomManager_OnRoomLoaded(Room room)
    {
        _roomManager!.OnRoomLoaded -= RoomManager_OnRoomLoaded;
        if (characterTag is null || !_roomManager.CharacterWasLoaded(characterTag))
        {
            if (FindInDrawer() is not { } character)
            {
                Log.Warning($"{GetType()} Could not load on stage character: {characterTag?.Name}", this);
                return;
            }

            if (IsWaiting(character, room)) Place(character);
        }

        DestroyNow(this);
    }

    /// <summary>Whom the player took out in an earlier run has been saved by another room than the main menu.</summary>
    private bool IsWaiting(GameObject character, Room room)
    {
        var files = room.RoomSaver.LoadedShareableObjects;
        var file = files.GetBuffer().Take(files.GetCount()).FirstOrDefault(file => file.RootGameObject == character);
        return file is not null && (file.WriterGameIdentifier == ShareableFileHeader.NoRoom || file.WriterGameIdentifier == _roomManager!.FindRoom(Room.RoomTypes.MainMenu)?.RoomIdentifier);
    }

    private GameObject? FindInDrawer() => Stage.Current.Scenes.Active.GetAll<ICharacterDrawer>(includeInactive: true).FirstOrDefault()
        ?.GetLoadedCharacters()
        ?.LastOrDefault(character => character.OrNull()?.Get<Shareable>()?.shareableTag is { } tag && tag == characterTag);

    private void Place(GameObject character)
    {
        character.Transform.SetParent(Transform);
        character.Transform.Position = Transform.Position;
        character.SetActive(true);

        // The drawer has switched it off for whoever was put away.
        character.Get<DraggableSocketHandler>()?.Enabled = true;
        if (!setTokinematic) character.Get<Draggable>()?.BeginFall();
        else if (character.Get<Rigidbody2D>() is { } body) body.Type = BodyType.Kinematic;
        OnCharacterLoaded?.Invoke(character);
    }
}

/// <summary>The menu that keeps the people who are in no room.</summary>
public interface ICharacterDrawer
{
    IReadOnlyList<GameObject>? GetLoadedCharacters();
}
