using Framework.Core;
using Framework.Utility;

namespace Framework.UI;

/// <summary>
/// Opening and closing. The drawer comes up while the view goes down, so that it fills what shows below the floor. Its own
/// height 0 is the lower edge of the view.
/// </summary>
public sealed partial class MenuCharacter
{
    /// <summary>The drawer sets off later than the view, by this part of its time, so that no gap shows above it.</summary>
    private const float ClosingLag = 0.1f;

    /// <summary>In world units: it reaches this far over the floor's edge.</summary>
    private const float Lip = 0.14f;

    /// <summary>In world units: feet that hang no deeper into it are still meant for the floor.</summary>
    private const float Rim = 0.7f;

    [NotSaved]
    public Interogation shouldOpen = new();

    [NotSaved]
    public Interogation shouldClose = new();

    /// <summary>In seconds.</summary>
    public float showHideDuration = 0.5f;

    /// <summary>Seconds from one card to the next.</summary>
    public float elementShowDelay = 0.15f;

    /// <summary>How far the view goes, in world units.</summary>
    public float maineCameraYSlideOffset = -2.74f;

    private float _closeCameraYPosition;
    private RectTransform? _rectTransform;
    private RectTransform? _bgTransform;
    private Transform? _canvasTransform;
    private Tween _tweener;
    private Tween _cameraTweener;
    private Camera? _mainCamera;
    private Zone? _zone;
    private bool isAnimating;
    private bool _isRising;

    /// <summary>Tells the category, as the slide starts.</summary>
    public event Action<int>? OnOpened;

    /// <summary>Tells the last category, when the view is back.</summary>
    public event Action<int>? OnClosed;

    /// <summary>From the start of an opening to the end of a closing.</summary>
    public bool isOpen { get; private set; }

    bool IOverlay.IsOpen => isOpen;

    bool IOverlay.MakesWay => true;

    public int currentCategory { get; private set; }

    public float HideTweenDuration => showHideDuration;

    public float ItemShowDuration => elementShowDelay;

    public float CameraYSlideOffset => maineCameraYSlideOffset;

    /// <summary>Units of the canvas for one of the world.</summary>
    private float CanvasScale => 1 / _canvasTransform!.LocalScale.x;

    /// <summary>Opens it at a category. If it is open there it closes; at another one it stays up and shows other people.</summary>
    /// <param name="index">One of <see cref="keys"/>, or the next number for the favourites.</param>
    /// <param name="force">Nobody is asked, and it stays open at its category.</param>
    public void Open(int index, bool force)
    {
        if (!Enabled || !inited || (isAnimating && !(_isRising && index != currentCategory)) || (!force && shouldOpen.AnyFalse())) return;
        if (isOpen)
        {
            if (index != currentCategory) Close(index, force);
            else if (!force) Close();
            return;
        }

        isAnimating = _isRising = true;
        FitToView();
        _tweener.Kill();
        _tweener = Transform.TweenLocalMoveY(_bgTransform!.Rect.height, showHideDuration).OnEnded(EndOpening);
        _closeCameraYPosition = _mainCamera!.Transform.Position.y;
        _roomManager!.KeepsCameraHeight = true;
        SlideView(_closeCameraYPosition + maineCameraYSlideOffset).Ease(Ease.InOutQuad);

        isOpen = true;
        Overlays.Add(this, folds: false);
        TurnTo(index);
        TakeDrops(true);
    }

    public void Close() => Close(-1, force: false);

    public void Close(bool force) => Close(-1, force);

    /// <param name="reopenIndex">The category to open at once, for which nothing slides away; none below 0.</param>
    /// <param name="force">Nobody is asked, and the view is back at once.</param>
    public void Close(int reopenIndex, bool force)
    {
        if (!Enabled || _rectTransform is null || (!force && (!isOpen || shouldClose.AnyFalse()))) return;
        if (reopenIndex >= 0 && isOpen && (!isAnimating || _isRising))
        {
            ShowNobody(false);
            OnClosed?.Invoke(currentCategory);
            TurnTo(reopenIndex);
            return;
        }

        _tweener.Kill();
        _cameraTweener.RemoveEnded(EndClosing).Kill();
        isAnimating = true;
        HideElements();
        ShowNobody(false);
        if (showHideDuration <= 0) Transform.LocalPosition = Transform.LocalPosition with { y = 0 };
        else _tweener = Transform.TweenLocalMoveY(0, showHideDuration).Ease(Ease.InOutQuad).Delay(ClosingLag * showHideDuration);

        if (force || showHideDuration <= 0) EndClosing();
        else SlideView(_closeCameraYPosition).OnEnded(EndClosing);

        if (reopenIndex < 0) return;
        if (_tweener.IsRunning) _tweener.OnCompleted(() => Open(reopenIndex, force: false));
        else Open(reopenIndex, force: false);
    }

    /// <summary>All is over when it returns: no frame runs during a pause.</summary>
    public void CloseInstant(bool force)
    {
        var duration = showHideDuration;
        showHideDuration = 0;
        Close(force);
        showHideDuration = duration;
    }

    /// <summary>The window may get another size while it is out.</summary>
    protected override void WhenLateFrame()
    {
        ReturnPeople();
        if (!isOpen || isAnimating) return;

        FitToView();
        foreach (var card in elements) card.FitTo(CanvasScale);
        ShowNobody(_reveal is not { IsRunning: true } && !elements.Exists(static card => card.GameObject.IsActive));
        if (Transform.LocalPosition.y != _bgTransform!.Rect.height) Transform.LocalPosition = Transform.LocalPosition with { y = _bgTransform.Rect.height };
    }

    private void PrepareSlide()
    {
        _rectTransform = (RectTransform)Transform;
        _bgTransform = (RectTransform)Transform.GetChild(0);
        _canvasTransform = GetAbove<Canvas>(includeInactive: true)!.Transform;
        _mainCamera = Camera.Main;
        _zone = Get<Zone>();
    }

    /// <summary>In a tall window a unit of the canvas is smaller, and the gap below the floor is not.</summary>
    private void FitToView()
    {
        _rectTransform!.SizeDelta = _rectTransform.SizeDelta with { y = (Lip - maineCameraYSlideOffset) * CanvasScale };
        if (_zone?.zoneCollider is not BoxCollider2D area) return;

        var (rect, rim) = (_rectTransform.Rect, Rim * CanvasScale);
        var size = rect.Size - new Vector2(0, rim);
        if (area.Size != size) (area.Size, area.Offset) = (size, rect.Center - new Vector2(0, rim / 2));
    }

    /// <summary>Only up or down, and not as a tween of the camera, which rooms end as they please.</summary>
    private Tween SlideView(float height) =>
        _cameraTweener = this.TweenNumber(_mainCamera!.Transform.Position.y, height, showHideDuration, y => _mainCamera.SetYPosition(y));

    private void TurnTo(int category)
    {
        currentCategory = category;
        OnOpened?.Invoke(category);
        BuildView();
    }

    private void EndOpening() => isAnimating = _isRising = false;

    private void EndClosing()
    {
        if (isOpen) _mainCamera.OrNull()?.SetYPosition(_closeCameraYPosition);
        (isOpen, isAnimating, _roomManager!.KeepsCameraHeight) = (false, false, false);
        TakeDrops(false);
        DestroyElements();
        OnClosed?.Invoke(currentCategory);
    }

    private void TakeDrops(bool takes)
    {
        if (_zone.OrNull() is not { } zone) return;

        zone.onDraggableDrop -= Dropped;
        if (takes) zone.onDraggableDrop += Dropped;
        zone.Enabled = takes;
        zone.zoneCollider?.Enabled = takes;
    }
}
