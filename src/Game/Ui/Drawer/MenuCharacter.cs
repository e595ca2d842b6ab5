using System.Collections;
using Framework.Core;
using Framework.Core.Clones;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.UI;

/// <summary>
/// The drawer with a photograph of everybody who is not in sight. It keeps nobody itself: those of other rooms are read
/// from their files at each visit, and who is put away stays in the room, switched off.
/// </summary>
[NotSaved, Needs(typeof(RectTransform))]
public sealed partial class MenuCharacter : Behaviour, ICharacterDrawer, IOverlay
{
    private const string HolderName = "ComponentsHolder";
    private const int PeoplePerFrame = 12;

    /// <summary>The categories in their order. The one after the last is that of the favourites.</summary>
    public static readonly string[] keys = ["Male Adult", "Female Adult", "Male Teen", "Female Teen", "Male Child", "Female Child", "Baby"];

    [NotSaved]
    public Sprite? favOnSprite, favOffSprite;

    /// <summary>The strip that the cards lie on.</summary>
    [RequiredField]
    public Transform? elementsParent;

    /// <summary>The template of a card.</summary>
    [RequiredField]
    public MenuCharacterElement? elementSample;

    /// <summary>Shown while there is no card. Its first child belongs to the favourites.</summary>
    public Transform? nobody;

    private Transform? characterHolder;
    private List<CharacterController> _loadedCharacters = [];
    private bool inited;
    private GameObject? clickablesParent;
    private Clickable[] _clickables = [];
    private InputManager? _inputManager;
    private RoomManager? _roomManager;
    private MenuManager? _menuManager;

    /// <summary>Everybody has been read; of one who is there twice, both copies are still listed.</summary>
    public event Action<List<CharacterController>>? OnMenuCharactersLoaded;

    private ContextMenu? Ring => _menuManager?.menuMain.OrNull()?.menu.OrNull();

    private Scene? RoomScene => _roomManager?.CurrentRoom?.SaveScene;

    /// <summary>Only the first call counts. It lists people from the next room on.</summary>
    public void Init(MenuManager menuManager)
    {
        if (inited) return;

        var runner = ManagerRunner.FindManagerRunner(GameObject.Scene)!;
        (_inputManager, _roomManager, _menuManager) = (runner.GetManager<InputManager>(), runner.GetManager<RoomManager>(), menuManager);
        _inputManager?.pointerDown += PointerDown;
        _roomManager!.OnBeforeRoomLoaded += RoomBeforeLoad;
        _roomManager.Unpacking = ReadPeople;
        _roomManager.OnRoomLoaded += RoomLoaded;
        _roomManager.OnRoomBeforeSave += RoomBeforeSave;
        Ring?.onMenuClose += Close;

        clickablesParent = menuManager.menuMain.OrNull()?.Transform.Children.FirstOrDefault()?.GameObject;
        _clickables = [.. clickablesParent?.GetAllBelow<Clickable>(includeInactive: true) ?? []];
        foreach (var button in _clickables) button.onPointerDown += CategoryTouched;

        characterHolder = FindHolder().Transform;
        characterHolder.GameObject.SetActive(false);
        PrepareSlide();
        CloseInstant(force: true);
        inited = true;
    }

    public List<CharacterController> GetLoadedCharacters() => _loadedCharacters;

    /// <summary>The category that the name of somebody's kind stands for, or else that of the favourites.</summary>
    public int GetIndexFromCharacter(CharacterController character)
    {
        var kind = character.characterData.OrNull()?.Name.Replace(" ", "");
        var index = Array.FindIndex(keys, key => key.Replace(" ", "").Equals(kind, StringComparison.OrdinalIgnoreCase));
        return index < 0 ? keys.Length : index;
    }

    /// <summary>Throws away the cards, and reads everybody anew who is not in this room.</summary>
    public void ReloadCharacters()
    {
        DestroyElements();
        ForgetPeople();
        LoadCharacters();
    }

    IReadOnlyList<GameObject> ICharacterDrawer.GetLoadedCharacters() =>
        [.. _loadedCharacters.Where(static character => character != null).Select(static character => character.GameObject)];

    protected override void WhenDestroyed()
    {
        if (!inited) return;

        _inputManager?.pointerDown -= PointerDown;
        _roomManager!.OnBeforeRoomLoaded -= RoomBeforeLoad;
        _roomManager.Unpacking = null;
        _roomManager.OnRoomLoaded -= RoomLoaded;
        _roomManager.OnRoomBeforeSave -= RoomBeforeSave;
        Ring?.onMenuClose -= Close;
        foreach (var button in _clickables) button.onPointerDown -= CategoryTouched;
    }

    private GameObject FindHolder()
    {
        if (Stage.Current.Scenes.FindObject(HolderName) is { } holder) return holder;

        Log.Warning(
            "ComponentsHolder not found. Generated an emtpy one to be able to run the game.Find someone who knows what's going on to fix it! Now, please. Thank you.", this);
        return new GameObject(HolderName, GameObject.Scene);
    }

    private void RoomBeforeSave(Room room)
    {
        // From now on the files say that they are here.
        _lifted.Clear();
        CloseInstant(force: true);
    }

    private void RoomBeforeLoad(Room room) => ForgetPeople();

    private void RoomLoaded(Room room)
    {
        CloseInstant(force: true);
        LoadCharacters();
    }

    private void ForgetPeople()
    {
        foreach (var old in characterHolder!.Children.ToArray())
        {
            _roomManager!.AssetDatabase.ReleaseIdentifier(old.GameObject.InstanceId);
            DestroyNow(old.GameObject);
        }

        _loadedCharacters = [];
    }

    /// <summary>Those of other rooms who have not been read yet, with a step after as many as a frame has time for.</summary>
    private IEnumerable ReadPeople(Room room)
    {
        var count = 0;
        foreach (var loaded in room.RoomSaver.LoadCharactersOneByOne())
        {
            Keep(loaded);
            if (++count % PeoplePerFrame == 0) yield return null;
        }

        // The frame in which the room is complete has enough to do: it unpacks what is still missing of the first view.
        if (count % PeoplePerFrame > PeoplePerFrame / 2) yield return null;
    }

    private void Keep(GameObject loaded)
    {
        loaded.SetParent(characterHolder);
        if (loaded.Get<CharacterController>() is { showInMenu: true } character) _loadedCharacters.Add(character);
    }

    private void LoadCharacters()
    {
        if (_roomManager!.CurrentRoom is not { } room) return;

        // Whoever is still missing comes at once.
        foreach (var loaded in room.RoomSaver.LoadCharactersOneByOne()) Keep(loaded);
        _loadedCharacters.AddRange(room.SaveScene?.FindComponents<CharacterController>(static character => character.showInMenu) ?? []);
        OnMenuCharactersLoaded?.Invoke(_loadedCharacters);

        var clones = _loadedCharacters.Select(static character => character.OrNull()?.Get<ShareableClone>()).OfType<ShareableClone>();
        new ClonesHandler([.. clones], _roomManager).HandleClones();
        _loadedCharacters.RemoveAll(static character => character == null);
    }
}
