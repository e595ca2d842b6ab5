using Framework.Extensions;
using Framework.Utility;

namespace Framework.Core.Managers;

/// <summary>
/// Gives everybody a fish tail, and always the same one. No room keeps tails, so that whoever goes on to a sister game
/// has legs there: a record of this game tells who wears which.
/// </summary>
[Saved, Manager(isUnique: false)]
public class OrlanneManager : ManagerBase
{
    [RequiredField]
    public OrlanneManagerData? orlanneManagerData;

    /// <summary>Off, tails are still chosen and remembered, but nobody wears one.</summary>
    public bool enableFishTails = true;

    public float shiftFishTails = 0.1f;

    /// <summary>The tail's name by the wearer's.</summary>
    public TailDictionary usedFishTails = new();

    private SaveManager? _saveManager;
    private bool _autoSave;
    private bool _hasChanged;

    public override int Order => 246;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        runner.FillManager(ref _saveManager);
        runner.GetManager<RoomManager>()?.OnRoomLoaded += RoomAfterLoad;
        runner.RuntimeManagers.OfType<ICharacterMenus>().FirstOrDefault()?.CharactersLoaded += MenuCharacter_OnCharactersLoaded;
        if (orlanneManagerData is null) Log.Error("No OrlanneManagerData found in the OrlanneManager!");
    }

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        Load();
        Save();
        _autoSave = true;
    }

    /// <summary>A record that is missing or spoilt changes nothing, and is written anew by the next save.</summary>
    public void Load() => _hasChanged = _saveManager!.LoadCustom(SaveManager.SAVE_KEY, usedFishTails).Length > 0;

    /// <summary>Writes the record if it has changed.</summary>
    public void Save()
    {
        if (!_hasChanged) return;

        _hasChanged = _saveManager!.SaveCustom(SaveManager.SAVE_KEY, usedFishTails).Length > 0;
        if (_hasChanged) Log.Error("Couldn't save the used tails of OrlanndeManager!");
    }

    public void EquipTails(string sceneName)
    {
        if (Stage.Current.Scenes.Find(sceneName) is not { } scene)
        {
            Log.Info($"{GetType().FullName} Can not search characters on null scene: {sceneName}");
            return;
        }

        EquipAll(scene.GetAll<CharacterController>(includeInactive: true));
        foreach (var holder in Stage.Current.Scenes.GetAll<CharacterHolder>()) holder.OnCharacterLoaded += CharacterHolder_OnCharacterLoaded;
    }

    /// <summary>The one that is remembered, or else any of the right age.</summary>
    public void EquipTail(CharacterController? character)
    {
        if (character != null) EquipTail(character!, usedFishTails.GetValueOrDefault(character.Name));
    }

    public void EquipTail(CharacterController character, string? tailName) =>
        EquipTail(character, Array.Find(TailsFor(character.age), tail => tail.Name == tailName) ?? PickTail(character.age));

    public void EquipTail(CharacterController character, int tailIndex) =>
        EquipTail(character, TailsFor(character.age).ElementAtOrDefault(tailIndex) ?? PickTail(character.age));

    public void EquipTail(CharacterController character, CharacterFishTail? template)
    {
        if (template is null) return;

        _hasChanged |= usedFishTails.GetValueOrDefault(character.Name) != template.Name;
        usedFishTails[character.Name] = template.Name;

        // Room, drawer and holder may all ask for the same person.
        var worn = character.GetAllBelow<CharacterFishTail>(includeInactive: true).Find(static tail => tail.Equiped());
        if (worn?.Name != template.Name)
        {
            worn?.UnEquip();
            if (enableFishTails) PutOn(character, template);
        }

        if (_autoSave) Save();
    }

    public List<CharacterFishTail> GetUnusedTails(CharacterAge age) => [.. TailsFor(age).Where(tail => !usedFishTails.ContainsValue(tail.Name))];

    private CharacterFishTail[] TailsFor(CharacterAge age) =>
        (age == CharacterAge.Baby ? orlanneManagerData?.babyFishTails : orlanneManagerData?.normalFishTails) ?? [];

    private CharacterFishTail? PickTail(CharacterAge age) => TailsFor(age) is { Length: > 0 } tails ? Dice.Shared.Pick(tails) : null;

    private void PutOn(CharacterController character, CharacterFishTail template)
    {
        var tail = Copy(template, character.Transform.GetChild(0));
        tail.GameObject.Name = template.Name;
        tail.Init(this);
        tail.Equip(forced: false);
    }

    /// <summary>With one save for all of them.</summary>
    private void EquipAll(List<CharacterController> characters)
    {
        var savesEach = _autoSave;
        _autoSave = false;
        foreach (var character in characters) EquipTail(character);
        _autoSave = savesEach;
        if (_autoSave) Save();
    }

    private void RoomAfterLoad(Room room)
    {
        if (room.RoomType != Room.RoomTypes.MainMenu) EquipTails(room.SaveHierarchy.GetSceneName);
    }

    private void MenuCharacter_OnCharactersLoaded(List<CharacterController> characters) => EquipAll(characters);

    private void CharacterHolder_OnCharacterLoaded(GameObject character) => EquipTail(character.Get<CharacterController>());

    [Serializable]
    public class TailDictionary : SaveableDictionary<string, string>;
}
