using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>
/// The pop-up with the seven days. It dims the room, shows today's gift off and waits for a yes. Its own image is the
/// dimming, its first child the panel.
/// </summary>
[NotSaved]
public partial class DailyGiftMenu : Behaviour, IOverlay
{
    private const float SHOW_SCALE_SPEED = 0.7f;
    private const float SHOWOFF_SPEED = 1.3f;
    private const float HideSeconds = 0.35f;

    public Sprite? currentIconBG;

    /// <summary>Behind the days to come; left out, the same as behind those that were collected.</summary>
    public Sprite? lockedIconBG;

    /// <summary>Its first seven children are the days.</summary>
    public Transform? giftParent;

    private Button? btnAccept;
    private DailyGiftManager? dailyGiftManager;
    private SoundManager? soundManager;
    private RoomManager? _roomManager;
    private float maxAlpha;
    private Image? imgBackground;
    private Transform? tContent;

    /// <summary>From the start of opening to the end of closing.</summary>
    public bool isShown { get; private set; }

    bool IOverlay.IsOpen => isShown;

    private SoundManagerData? Sounds => soundManager?.soundManagerData;

    /// <param name="index">The last day that was collected.</param>
    public void Show(int index)
    {
        if (isShown) return;

        Still();
        DressDays(index);
        isShown = true;
        Overlays.Add(this);
        GameObject.SetActive(true);
        ManagerRunner.FindManager<InputManager>()?.DropAllInputs();
        tContent!.LocalScale = Vector3.Zero;
        imgBackground!.TweenAlpha(maxAlpha, SHOW_SCALE_SPEED);
        // Bright and large as it is, it would flash if it sprang.
        tContent.TweenScale(1f, SHOW_SCALE_SPEED).Ease(Ease.OutBack, 1).OnCompleted(ShowGift);
        soundManager?.Play(Sounds?.dailyGiftPopup);
    }

    public void Hide()
    {
        Still();
        imgBackground!.TweenAlpha(0, HideSeconds);
        tContent!.TweenScale(0f, HideSeconds).OnCompleted(HideImmediate);
    }

    public void HideImmediate()
    {
        Still();
        imgBackground!.Alpha = 0;
        GameObject.SetActive(false);
        isShown = false;
    }

    protected override void WhenStarted()
    {
        var runner = ManagerRunner.FindManagerRunner()!;
        runner.FillManager(ref dailyGiftManager);
        runner.FillManager(ref soundManager);
        if (runner.FillManager(ref _roomManager)) _roomManager!.OnRoomBeforeSave += RoomSaved;

        btnAccept = GetBelow<Button>();
        if (btnAccept is null) Log.Error("No Accept Button found in DailyGiftMenu!", this);
        else btnAccept.OnClicked += Collect;

        FindDays();
        imgBackground = Get<Image>()!;
        maxAlpha = imgBackground.Alpha;
        imgBackground.Color = new Color(0, 0, 0, 0);
        tContent = Transform.GetChild(0);
        tContent.LocalScale = Vector3.Zero;
        GameObject.SetActive(false);
    }

    protected override void WhenDestroyed()
    {
        if (_roomManager != null) _roomManager.OnRoomBeforeSave -= RoomSaved;
    }

    /// <summary>Not now: the gift is offered again in the next room.</summary>
    void IOverlay.Close() => Hide();

    private void Collect()
    {
        dailyGiftManager!.TryToCollect();
        soundManager?.Play(Sounds?.dailyGiftCollect);
        Hide();
    }

    private void RoomSaved(Room room) => HideImmediate();

    /// <summary>Ends all that moves, and takes no answer.</summary>
    private void Still()
    {
        SetAcceptable(false);
        tContent!.KillTweens();
        imgBackground!.KillTweens();
        EndShowOff();
    }

    private void SetAcceptable(bool isAcceptable)
    {
        if (btnAccept is not null) btnAccept.IsInteractable = isAcceptable;
    }
}
