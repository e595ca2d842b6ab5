/*
 * Runs a hold-to-confirm reset from press to main menu. OnPointerDown starts the sound, particles
 * and arrow, and WhenFrame then fills the ring from `progress` until Complete takes over at 1.
 * Letting go, being disabled and completing all end in OnPointerUp, which puts everything back to
 * rest. Complete then resets the rooms through the room manager and keeps the logo up until the
 * main menu has loaded.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Framework.UI;

/// <summary>Makes all rooms as new. It must be held until its ring is full, so that no small hand does it by chance.</summary>
[NotSaved]
public class MenuReset : Behaviour, IPointerPress, IReadsAhead
{
    /// <summary>In seconds.</summary>
    public float holdLength = 3;

    /// <summary>Heard while it is held.</summary>
    public AudioClip? audioClip;

    public float audioVolume = 1;

    [NotSaved]
    public MenuResetButton? resetButton;

    /// <summary>Shows from the reset until the main menu is there again.</summary>
    public GameObject? ResetLogo;

    /// <summary>What it lies on, which comes and goes with it.</summary>
    public GameObject? surroundings;

    private Image? image;
    private AudioController? audioController;
    private List<ParticleSystem> pss = [];
    private float progress;
    private bool isPressed;
    private RoomManager? _roomManager;

    public event Action? OnResetBegin;

    /// <summary>It is let go; also after a reset.</summary>
    public event Action? OnRestInterrupt;

    public event Action? OnResetEnd;

    public void SetShown(bool shown)
    {
        surroundings.OrNull()?.SetActive(shown);
        GameObject.SetActive(shown);
    }

    public void OnPointerDown(in PointerEvent eventData)
    {
        // A second finger would leave the first one's sound behind.
        if (isPressed) return;

        resetButton.OrNull()?.BeginPress();
        (isPressed, progress) = (true, 0);
        audioController = SoundManager.GetSoundManager()?.Play(audioClip, audioVolume);
        foreach (var particles in pss) particles.Play();
        OnResetBegin?.Invoke();
    }

    public void OnPointerUp(in PointerEvent eventData)
    {
        // The button must get the progress reached, so this comes before the next line sets it to
        // 0.
        resetButton.OrNull()?.EndPress(progress);
        (isPressed, progress) = (false, 0);
        image?.FillAmount = 0;
        audioController.OrNull()?.Stop();
        audioController = null;
        foreach (var particles in pss) particles.Stop();
        OnRestInterrupt?.Invoke();
    }

    void IReadsAhead.ReadAhead(WorldNode node, ValueReader reader)
    {
        // The length divides the frame time in WhenFrame, so zero or less would never give a
        // rising ring. A node without the entry passes and keeps the default.
        if (node[nameof(holdLength)] is { } length && length.AsNumber() <= 0) throw length.Error("a reset must be held for more than 0 seconds");
    }

    void IPointerPress.WhenPointerDown(in PointerEvent pointer) => OnPointerDown(pointer);

    void IPointerPress.WhenPointerUp(in PointerEvent pointer)
    {
        // After a full hold Complete has already ended the press, so the finger's later release is
        // ignored and OnRestInterrupt is not raised twice.
        if (isPressed) OnPointerUp(pointer);
    }

    protected override void WhenCreated()
    {
        if ((image = GetBelow<Image>()) is null)
        {
            Log.Error("MenuReset needs a UI.Image on one of its children to make the progress bar!", this);
            GameObject.SetActive(false);
            return;
        }

        pss = GetAllBelow<ParticleSystem>();
        (image.TakesHits, image.Kind, image.FillOrigin, image.IsClockwise) = (false, ImageKind.Filled, FillOrigin.Bottom, true);
        resetButton = GetBelow<MenuResetButton>();
        resetButton?.duration = holdLength;
        // Brings ring, particles and arrow to rest, so it must follow the lookups above. It also
        // raises OnRestInterrupt once, before any press.
        OnPointerUp(default);
        ResetLogo.OrNull()?.SetActive(false);
    }

    protected override void WhenFrame()
    {
        if (!isPressed) return;

        image!.FillAmount = progress;
        // With holdLength 3 and frames of 0.02 seconds, each adds 1/150, so the ring is full after
        // about 150 frames.
        progress += Time.Delta / holdLength;
        if (progress >= 1) Complete();
    }

    protected override void WhenDisabled()
    {
        if (isPressed) OnPointerUp(default);
    }

    private void Complete()
    {
        OnResetEnd?.Invoke();
        // Clears `isPressed`, or WhenFrame would complete again on the next frame.
        OnPointerUp(default);
        // Without a room manager it stops here: OnResetEnd has been raised, but no room is reset
        // and no logo appears.
        if (ManagerRunner.FindManagerRunner(GameObject.Scene)?.FillManager(ref _roomManager) != true) return;

        // Listens before the main menu is asked for, so that its loading cannot be missed.
        _roomManager!.OnRoomLoaded += RoomManager_OnRoomLoaded;
        ResetLogo.OrNull()?.SetActive(true);
        _roomManager.ResetAllRooms();
        _roomManager.GoToMainMenu();
    }

    private void RoomManager_OnRoomLoaded(Room room)
    {
        // Any other room that loads meanwhile leaves the logo up and the listener in place.
        if (room.RoomType != Room.RoomTypes.MainMenu) return;

        ResetLogo.OrNull()?.SetActive(false);
        _roomManager!.OnRoomLoaded -= RoomManager_OnRoomLoaded;
    }
}
