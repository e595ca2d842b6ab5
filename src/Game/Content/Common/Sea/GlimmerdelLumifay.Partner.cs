using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.UI;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// How a fairy keeps to her partner. She joins him only while nobody sees her, and she always belongs to one saved room:
/// left behind, she follows the player to the next and waits there, far out of view, until he turns up. Where she is a guest, she
/// joins him before each save: he may be called home to the sea from there.
/// </summary>
public partial class GlimmerdelLumifay
{
    private const int RidingOrder = 32001;

    /// <summary>Beyond the end of every room.</summary>
    private const float WaitingPlace = 1000;

    private RoomManager? roomManager;
    private MenuCharacter? menuCharacter;
    private Room? _room;

    private bool IsWaiting => Transform.Position.x > WaitingPlace / 2;

    protected override void WhenDestroyed()
    {
        _room?.RoomSaver.handledUnlinked.Remove(IsHerselfWaiting);
        _room?.OnBeforeSave -= FollowPlayer;
        roomManager?.OnRoomBeforeSave -= JoinBeforePause;
        menuCharacter?.OnOpened -= MenuCharacter_OnOpened;
        menuCharacter?.OnCharacterAdded -= MenuCharacter_OnCharacterAdded;
        menuCharacter?.OnCharacterRemoved -= MenuCharacter_OnCharacterRemoved;
    }

    /// <summary>Only left and right count.</summary>
    private static bool IsVisible(Component thing)
    {
        if (!thing.GameObject.IsActiveInHierarchy) return false;

        var (view, pictures) = (ComponentExtensions.CalculateMainCameraBounds(), thing.CalculateBoundsFromRenderers());
        return pictures.x < view.Max.x && pictures.x + pictures.width > view.x;
    }

    /// <summary>What comes into a room by no door is sent home, unless somebody speaks up for it.</summary>
    private void AskToBeLetIn()
    {
        roomManager = ManagerRunner.FindManager<RoomManager>();
        _room = roomManager?.CurrentRoom;
        _room?.RoomSaver.handledUnlinked.AddListener(IsHerselfWaiting, RoomSpawningPriorities.NAVIGATION_PRIORITY);
    }

    private bool IsHerselfWaiting(GameObject thing, int identifier, bool fromThisGame) => thing == GameObject && IsWaiting;

    private void KeepToPartner()
    {
        _room?.OnBeforeSave += FollowPlayer;
        roomManager?.OnRoomBeforeSave += JoinBeforePause;
        menuCharacter = ManagerRunner.FindManager<MenuManager>()?.menuCharacter;
        menuCharacter?.OnOpened += MenuCharacter_OnOpened;
        menuCharacter?.OnCharacterAdded += MenuCharacter_OnCharacterAdded;
        menuCharacter?.OnCharacterRemoved += MenuCharacter_OnCharacterRemoved;
        StartRoutine(JoinOnArrival());
    }

    private IEnumerator JoinOnArrival()
    {
        // Until then the view is still where it was in the last room.
        while (roomManager is { IsChangingRoom: true }) yield return null;
        JoinUnseen(FindPartner());
    }

    /// <summary>In this room, also put away. The drawer's copies of those who are elsewhere go with the next load, and she would go with them.</summary>
    private CharacterController? FindPartner() => _room?.SaveScene?.FindComponents<CharacterController>(person => person.Name == attachedCharacter).FirstOrDefault();

    private void JoinUnseen(CharacterController? partner)
    {
        if (!IsVisible(this)) Join(partner);
    }

    private void Join(CharacterController? partner)
    {
        if (partner is null || IsRiding || draggable!.IsInHand || !LeaveSocket()) return;

        StopHovering();
        draggable.ComeToRest();
        Get<SortingGroup>()?.SortingOrder = RidingOrder;
        Transform.SetParent(partner.Transform.GetChild(0).GetChild(0));
        (Transform.LocalPosition, Transform.LocalRotation) = (ridingPlace, Quaternion.Identity);
        ChangeToStand();
        Fly();
    }

    private bool LeaveSocket() => Get<SocketHandlerBase>()?.DiscardFromCurrentSocket(drop: false) != false;

    private void MenuCharacter_OnOpened(int category)
    {
        if (FindPartner() is { } partner && !IsVisible(partner)) JoinUnseen(partner);
    }

    private void MenuCharacter_OnCharacterAdded(CharacterController character)
    {
        if (character.Name == attachedCharacter) JoinUnseen(character);
    }

    private void MenuCharacter_OnCharacterRemoved(CharacterController character)
    {
        if (character.Name != attachedCharacter) return;

        JoinUnseen(character);
        if (!IsRiding) return;

        if (!IsInSocket) Fly();
        draggable!.Enabled = true;
        GetBelow<ActionTransform>(includeInactive: true)?.Execute();
    }

    /// <summary>Not on the way out: the player may be carrying her through the door.</summary>
    private void JoinBeforePause(Room room)
    {
        if (roomManager!.NextRoom is null) GoHomeWithPartner();
    }

    private void GoHomeWithPartner()
    {
        if (ManagerRunner.FindManager<OrlanneManager>() is null) Join(FindPartner());
    }

    /// <summary>What the player carries has been sent ahead by now, so she is here only if she was left behind.</summary>
    private void FollowPlayer(Room room)
    {
        GoHomeWithPartner();
        if (IsRiding || GameObject.Scene != room.SaveScene) return;
        if (roomManager!.NextRoom is not { menuPreset: MenuPreset.GamePlay } next || !room.RoomSaver.CanMoveTo(next.Name) || !LeaveSocket()) return;

        StopHovering();
        draggable!.ComeToRest();
        this.SetNullParent();
        Transform.Position = new Vector3(WaitingPlace, 0);
        room.RoomSaver.MoveGameObjectToRoom(GameObject, next);
    }
}
