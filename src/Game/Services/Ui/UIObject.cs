using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Services.CrossPromo.UI;

/// <summary>A panel of the services. Hidden, it is squeezed to nothing, and so stays active and keeps its place.</summary>
public class UIObject : Behaviour, IOverlay
{
    public bool HideOnStart;
    public bool HideWhenFocusLost;

    /// <summary>Only in the main menu, and only together with <see cref="HideWhenNotInMainMenu"/>.</summary>
    public bool ShowWhenFocusGained;

    public bool HideWhenNotInMainMenu;

    [NotSaved]
    public Vector3 DefaultScale;

    /// <summary>Known once the game scene is there, to a panel that minds the main menu.</summary>
    [NotSaved]
    public RoomManager? RoomManager;

    public bool IsHidden { get; protected set; }

    bool IOverlay.IsOpen => !IsHidden;

    public RectTransform? RectTransform => Transform as RectTransform;

    /// <summary>It lies over the room, on a veil that is its own image, and folds away when it is hidden.</summary>
    protected virtual bool IsSheet => false;

    /// <summary>And not on the way out of it.</summary>
    protected bool IsInMainMenu => RoomManager is { CurrentRoom.RoomType: Room.RoomTypes.MainMenu, NextRoom: null or { RoomType: Room.RoomTypes.MainMenu } };

    public virtual void Show()
    {
        if (!IsHidden) return;

        Transform.KillTweens();
        Transform.LocalScale = Vector3.One;
        IsHidden = false;
    }

    public virtual void Hide()
    {
        if (IsHidden) return;

        IsHidden = true;
        if (IsSheet && HasBegun) this.ShrinkAway().OnCompleted(WhenGone);
        else WhenGone();
    }

    void IOverlay.Close() => Hide();

    protected override void WhenCreated()
    {
        DefaultScale = Transform.LocalScale;
        if (HideOnStart) Hide();
    }

    protected override void WhenStarted()
    {
        if (HideWhenNotInMainMenu) TaskManager.Instance!.WaitForManagerRunner().Then(ListenToRooms);
    }

    /// <summary>The pause has hidden it, and the window need not have lost the focus meanwhile.</summary>
    protected override void WhenPaused(bool paused)
    {
        if (!paused) ShowAgain();
    }

    protected override void WhenFocused(bool focused)
    {
        if (focused) ShowAgain();
        else if (HideWhenFocusLost) Hide();
    }

    protected override void WhenDestroyed() => RoomManager?.OnRoomBeforeSave -= HandleOnRoomBeforeSave;

    /// <summary>Nothing of it is seen any more.</summary>
    protected virtual void WhenGone() => Transform.LocalScale = Vector3.Zero;

    protected virtual void WhenRoomsAreKnown()
    {
    }

    private void ShowAgain()
    {
        if (ShowWhenFocusGained && IsInMainMenu) Show();
    }

    private void ListenToRooms()
    {
        if (this.IsGone()) return;

        RoomManager = ManagerRunner.FindManager<RoomManager>();
        if (RoomManager is null) return;

        RoomManager.OnRoomBeforeSave += HandleOnRoomBeforeSave;
        WhenRoomsAreKnown();
    }

    private void HandleOnRoomBeforeSave(Room room)
    {
        if (room.RoomType == Room.RoomTypes.MainMenu) Hide();
    }
}
