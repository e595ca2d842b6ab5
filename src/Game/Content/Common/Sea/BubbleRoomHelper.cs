using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A small book that opens into a big one over the room. Wiring opens and shuts them; this takes touches and menus away
/// meanwhile, and shuts both before a save or the pop-up of a gift.
/// </summary>
public class BubbleRoomHelper : Behaviour, IPutToRest, IOverlay
{
    [RequiredField]
    public Transform? bigBook;

    [RequiredField]
    public ActionSpriteAnimator? smallBook;

    private DailyGiftManager? dailyGiftManager;
    private bool _hasTakenTouches;
    private bool _hasTakenMenus;

    /// <summary>The big book's own place and size, while it is open.</summary>
    private (Vector3 Place, Vector3 Size)? _home;

    bool IOverlay.IsOpen => _hasTakenMenus;

    bool IOverlay.MakesWay => true;

    /// <summary>For the time in which the small book opens.</summary>
    public void DisableInputs() => SetTouches(false);

    /// <summary>The big book is there.</summary>
    public void SetupBook()
    {
        _hasTakenMenus = true;
        Overlays.Add(this);
        ManagerRunner.FindManager<MenuManager>()?.ChangeToDisabled();
        CenterBook();
        bigBook!.PopIn();
        SetTouches(true);
    }

    /// <summary>The big book goes.</summary>
    public void ResetBook()
    {
        bigBook!.PopOut();
        if (_home is { } home) (bigBook!.Position, bigBook.LocalScale) = home;
        _home = null;
        _hasTakenMenus = false;
        ManagerRunner.FindManager<MenuManager>()?.ChangeToGamePlay();
    }

    public void CenterBook()
    {
        if (Camera.Main is not { } camera) return;

        var screen = Stage.Current.Screen;
        var middle = camera.ScreenToWorld(new Vector3(screen.Width / 2, screen.Height / 2, camera.NearPlane));

        // Rooms of players may hold one that was left there, as small as a tall window had made it from size 1.
        _home ??= (bigBook!.Position, Maths.NearlyEqual(bigBook.Position.z, middle.z) ? Vector3.One : bigBook.LocalScale);
        var own = bigBook!.LocalScale = _home.Value.Size;

        // Its pages are narrower than the shade behind them, and must fit into a tall window.
        var pages = bigBook.GetAllBelow<SpriteRenderer>(includeInactive: true).Select(static picture => 2 * picture.WorldBounds.extents.x).DefaultIfEmpty(1).Min();
        var size = MathF.Min(camera.WorldRect.width / pages, 1);
        (bigBook.Position, bigBook.LocalScale) = (middle, new Vector3(own.x * size, own.y * size, own.z));
    }

    /// <summary>After a pause no other room comes that would give menus and touches back.</summary>
    public void PutToRest()
    {
        smallBook!.ResetAnimation(updateVisualState: true);
        bigBook!.GameObject.SetActive(false);
        if (_hasTakenMenus) ResetBook();
        if (_hasTakenTouches) SetTouches(true);
    }

    void IOverlay.Close()
    {
        ResetBook();
        bigBook!.GameObject.SetActive(false);
        smallBook!.Revert();
    }

    protected override void WhenStarted()
    {
        dailyGiftManager = ManagerRunner.FindManager<DailyGiftManager>();
        dailyGiftManager?.OnWindowShow += PutToRest;
    }

    protected override void WhenDestroyed()
    {
        dailyGiftManager?.OnWindowShow -= PutToRest;

        // A room that a sister has overtaken is left without a save.
        if (_hasTakenTouches) SetTouches(true);
    }

    private void SetTouches(bool active)
    {
        _hasTakenTouches = !active;
        ManagerRunner.FindManager<InputManager>()?.ToggleInputs(active, drop: true);
    }
}
