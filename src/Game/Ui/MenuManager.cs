/*
 * Finds the ring, the reset menu and the drawer at awake, has MenuManagerData set them up, and
 * from then on follows the rooms. HandleAwake subscribes to the other managers and sets up the
 * menus; HandleStart adds the loading screen and the gift book, which hang on the canvas of the
 * ring. Each loaded room closes the book, starts or fades the main menu's music, prepares the
 * drawer and applies the room's preset. The events of the reset menu and the drawer are passed on
 * as events of this manager.
 */
using System.Collections;
using Framework.Extensions;
using Framework.UI;
using LanguageLocalization.Core;

namespace Framework.Core.Managers;

/// <summary>
/// Looks after the menus of the game scene: gives them their pictures and sounds, shows those that each room wants, and
/// plays the music of the main menu.
/// </summary>
[Manager(isUnique: false)]
public class MenuManager : ManagerBase, ICharacterMenus, IMenuMoments
{
    private const float MusicFade = 1;

    public MenuManagerData? menuManagerData;

    /// <summary>A template, as is the next.</summary>
    public GameObject? loadingScreen;

    public MenuResetButton? resetButton;

    /// <summary>How the arrows of the gift book bounce.</summary>
    public AnimationCurve? defaultAnimationWoble;

    [NotSaved]
    public MenuMain? menuMain;

    [NotSaved]
    public MenuReset? menuReset;

    [NotSaved]
    public MenuCharacter? menuCharacter;

    [NotSaved]
    public GiftMenu? menuGift;

    private EnvironmentManager? environment;
    /// <summary>
    /// Kept in memory between SaveAll and LoadAll. Before the first SaveAll it holds false, so
    /// LoadAll then hides the reset button.
    /// </summary>
    private SaveStruct save;
    private RoomManager? roomManager;
    private SoundManager? soundManager;
    private AudioController? mainMusicController;
    /// <summary>
    /// Stays true until the first main menu is loaded, whatever other rooms come before it, so the
    /// start sound is played at most once by this manager.
    /// </summary>
    private bool firstRoomLoaded = true;

    public event Action? ResetBegan;

    public event Action? ResetInterrupted;

    public event Action? ResetEnded;

    public event Action<int>? CharactersOpened;

    public event Action<int>? CharactersClosed;

    public event Action<List<CharacterController>>? CharactersLoaded;

    public override int Order => ManagerOrder.MENU_MANAGER;

    /// <summary>
    /// Null when there is no ring, and also until MenuMain.Init has run.
    /// </summary>
    private ContextMenu? Ring => menuMain.OrNull()?.menu;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        runner.OnFocus += Localization.SelectChosenLanguage;
        if (runner.FillManager(ref roomManager)) roomManager!.OnRoomLoaded += RoomLoaded;
        runner.FillManager(ref soundManager);
        if (runner.FillManager(ref environment)) environment!.onDaytimeChanging += EnvironmentDateTimeChange;
        // The managers are looked up before this and the menus shown after it: ChangeToGamePlay
        // skips a menu that has not been found yet.
        AwakeAllMenus();
        ChangeToGamePlay();
    }

    public override void HandleStart(ManagerRunner runner)
    {
        base.HandleStart(runner);
        CreateLoadingScreen();
        // The book needs the ring to find its canvas. menuGift stays null without ring or data, or
        // if SetupGiftMenu finds no template or holder.
        if (menuMain != null) menuGift = menuManagerData.OrNull()?.SetupGiftMenu(menuMain!);
    }

    public void ChangeMenuToPreset(MenuPreset preset)
    {
        // A preset that is not listed leaves the menus as they are.
        switch (preset)
        {
            case MenuPreset.GamePlay:
                ChangeToGamePlay();
                break;
            case MenuPreset.ResetOnly:
                ChangeToResetOnly();
                break;
            case MenuPreset.OptionsOnly:
                ChangeToOptionsOnly();
                break;
            case MenuPreset.Disabled:
                ChangeToDisabled();
                break;
        }
    }

    public void ChangeToGamePlay()
    {
        Show(reset: false, ring: true);
        menuMain.OrNull()?.EnableMenu();

        // Opened again, a ring closes if its mode says so.
        if (Ring is { isOpen: true } ring) ring.Open(0, force: false, silent: false);
    }

    public void ChangeToResetOnly()
    {
        Show(reset: true, ring: false);
        menuCharacter.OrNull()?.CloseInstant(force: true);
        // Lifts the DisableMenu of ChangeToOptionsOnly, though the ring itself is hidden for now.
        menuMain.OrNull()?.EnableMenu();
    }

    public void ChangeToOptionsOnly()
    {
        Show(reset: false, ring: true);
        // The ring's object stays in view, but its menu is closed and disabled until another
        // preset calls EnableMenu.
        menuMain.OrNull()?.DisableMenu();
    }

    /// <summary>
    /// Hides the ring and the reset button only; the drawer and the ring's Enabled keep their
    /// state.
    /// </summary>
    public void ChangeToDisabled() => Show(reset: false, ring: false);

    /// <summary>Remembers whether the reset button shows.</summary>
    public void SaveAll() => save.menuReset = menuReset.OrNull()?.GameObject.IsActive ?? false;

    public void LoadAll() => menuReset.OrNull()?.SetShown(save.menuReset);

    public void SaveAndHideAll()
    {
        // Has to come before the hiding, since SaveAll reads whether the button is active at that
        // moment.
        SaveAll();
        menuReset.OrNull()?.SetShown(false);
    }

    void ICharacterMenus.SetupCharacterContextMenu(CharacterController character) => menuManagerData.OrNull()?.SetupCharacterContextMenu(character);

    private void Show(bool reset, bool ring)
    {
        menuReset.OrNull()?.SetShown(reset);
        // Closed while its object is still active, and without a sound, so that it is not left
        // open when it is shown again.
        if (!ring) Ring?.Close(0, force: false, silent: true);
        menuMain.OrNull()?.GameObject.SetActive(ring);
    }

    private void AwakeAllMenus()
    {
        var scenes = Stage.Current.Scenes;
        (menuMain, menuReset, menuCharacter) = (scenes.Get<MenuMain>(), scenes.Get<MenuReset>(), scenes.Get<MenuCharacter>());
        if (menuReset is not null)
        {
            menuReset.OnResetBegin += () => ResetBegan?.Invoke();
            menuReset.OnRestInterrupt += () => ResetInterrupted?.Invoke();
            menuReset.OnResetEnd += ResetEnd;
        }

        if (menuCharacter is not null)
        {
            menuCharacter.OnOpened += category => CharactersOpened?.Invoke(category);
            menuCharacter.OnClosed += category => CharactersClosed?.Invoke(category);
            menuCharacter.OnMenuCharactersLoaded += characters => CharactersLoaded?.Invoke(characters);
        }

        // Without data the menus are found but not set up: MenuMain.Init is not reached, and the
        // ring's buttons are not connected.
        if (menuManagerData.OrNull() is not { } data)
        {
            Log.Error("<color=red>No <b>MenuManager</b> Data was given to the Menu Manager!</color>", this);
            return;
        }

        // menuCharacter is already assigned here, which MenuMain.Init needs to connect the first
        // eight buttons to the drawer.
        data.SetupMainMenu(menuMain, this);
        data.SetupResetMenu(menuReset, resetButton);
        data.SetupCharacterMenu(menuCharacter);
    }

    private void CreateLoadingScreen()
    {
        if (menuManagerData == null || loadingScreen == null)
        {
            Log.Error("No loading screen found in the MenuManagerData!", this);
            return;
        }

        // Lies under the canvas of the ring, or under no parent if there is no ring or canvas.
        var screen = Copy(loadingScreen!, menuMain.OrNull()?.GetAbove<Canvas>(includeInactive: true)?.Transform);
        screen.Name = "Dynamic Loading Screen";
        screen.Transform.LocalScale = Vector3.One;
        roomManager?.LoadingScreen = screen;
    }

    /// <summary>Another tune begins or ends in the main menu. On the way out of it the usual one stays silent.</summary>
    public void HushMusic(bool hushes)
    {
        // Hushing works at any time, but the volume returns to 1 only while no room change is
        // going on. After a change, PlayMainMusic sets it back in the next main menu.
        if (mainMusicController.OrNull() is { } music && (hushes || roomManager is { IsChangingRoom: false })) music.Volume = hushes ? 0 : 1;
    }

    private void RoomLoaded(Room room)
    {
        // Opened on the way out of the last room, it would lie over a main menu or a small game.
        menuGift.OrNull()?.CloseBookInstant();
        if (room.RoomType == Room.RoomTypes.MainMenu)
        {
            if (firstRoomLoaded) soundManager?.Play(soundManager.soundManagerData?.gameStartSound);
            firstRoomLoaded = false;
            managerRunner!.StartRoutine(PlayMainMusic(0));
        }
        else if (mainMusicController.OrNull() is { IsPlaying: true } music)
        {
            music.FadeOut(MusicFade);
        }

        menuCharacter.OrNull()?.Init(this);
        // Comes last, so that the preset has the final say over what the steps before it did to
        // the menus.
        ChangeMenuToPreset(room.menuPreset);
    }

    private IEnumerator PlayMainMusic(float delay)
    {
        // With the delay of 0 that RoomLoaded gives, this waits one frame. The next line therefore
        // checks again that the current room is a main menu, and ends quietly if it is not or
        // there is no tune.
        if (Maths.NearlyEqual(delay, 0)) yield return null;
        if (roomManager!.CurrentRoom is not { RoomType: Room.RoomTypes.MainMenu } || soundManager?.soundManagerData?.gameMainMusic is not { } tune) yield break;

        // A player of its own: one that was lent to others would be faded out under their hands.
        var music = mainMusicController = mainMusicController.OrNull() ?? soundManager.Allocate(tune, lockController: true, is3D: false, target: null);
        // Ends the routines still running on a player that is used again, before its volume is set
        // to 1.
        music.StopRoutines();
        (music.Loop, music.is3D, music.Volume) = (true, false, 1);
        // A tune that is still playing goes on from where it is instead of starting over.
        if (!music.IsPlaying) music.Play(delay);
    }

    /// <summary>The button shows what a tap on it brings.</summary>
    private void EnvironmentDateTimeChange(bool isDayTime)
    {
        if (menuManagerData == null || menuMain.OrNull()?.ButtonAt(MenuMain.DaytimeButton)?.Get<Image>() is not { } picture) return;

        // By day the button bears darkSprite, which is also what SetupMainMenu gives it at first.
        picture.Sprite = environment!.isDaytime ? menuManagerData.darkSprite : menuManagerData.lightSprite;
    }

    private void ResetEnd()
    {
        if (mainMusicController.OrNull() is { } music)
        {
            music.Stop();
            Destroy(music.GameObject);
        }

        // The next PlayMainMusic then allocates a new player. ResetEnded is raised after this,
        // when the music has already been stopped.
        mainMusicController = null;
        ResetEnded?.Invoke();
    }

    private struct SaveStruct
    {
        public bool menuReset;
    }
}
