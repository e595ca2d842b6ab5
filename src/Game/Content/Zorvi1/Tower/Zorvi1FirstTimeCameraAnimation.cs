/*
 * Plays a one-time camera opening as a routine: it waits for the room change to end, notes the
 * camera's position, jumps to the title, runs three timed beats and then glides back. While it
 * plays, sliding is disabled in the room, and the room field marks both that it is playing and
 * which room must get its setting back. PutToRest cuts it short with the same end state for the
 * camera.
 */
using System.Collections;
using Framework.Core;
using Framework.Core.Managers;

namespace Framework.Custom;

/// <summary>On the first visit the view begins at a title high above the room and comes down. That room slides vertically.</summary>
[SavedLast]
public class Zorvi1FirstTimeCameraAnimation : Behaviour, IPutToRest
{
    private const float Beat = 0.5f;
    private const float DescentSeconds = 1.5f;

    public Transform? button;
    public Transform? icon;
    public Transform? gameName;

    /// <summary>It has been shown.</summary>
    public bool inited;

    public Vector2 titleView = new(1113.31f, 26.46f);

    /// <summary>Within the icon's parent.</summary>
    public Vector3 iconHopsTo = new(4, 5, 0);

    public float iconFliesToY = 36.24f;
    public float gameNameLeavesToX = 2000;

    private RoomManager? roomManager;
    private Room? _room;
    /// <summary>
    /// The room's own setting, kept so that a room that could not slide before is not made to slide
    /// afterwards.
    /// </summary>
    private bool _wasSlideDisabled;
    private Vector2 _home;
    private Tween _descent;

    public bool IsPlaying => _room is not null;

    /// <summary>The view is down at once.</summary>
    public void PutToRest()
    {
        if (!IsPlaying) return;
        // The routine goes first, since it may be waiting on the descent or about to start it.
        StopRoutines();
        _descent.Kill();
        roomManager!.MoveCamera(_home.x, _home.y, sendEvents: false);
        GiveViewBack();
    }

    protected override void WhenStarted()
    {
        if (inited || (roomManager = ManagerRunner.FindManager<RoomManager>()) is null) return;
        StartRoutine(Animate(roomManager));
    }

    protected override void WhenDestroyed() => GiveViewBack();

    private IEnumerator Animate(RoomManager rooms)
    {
        // Until the curtain opens, the room manager would put the view back.
        while (rooms.IsChangingRoom) yield return null;
        // Leaving here does not set inited, so the opening still counts as not shown.
        if (rooms.CurrentRoom is not { } room || Camera.Main is not { } camera) yield break;
        (inited, _room, _home, _wasSlideDisabled) = (true, room, camera.Transform.Position, room.disableSlide);
        room.disableSlide = true;
        rooms.MoveCamera(titleView.x, titleView.y, sendEvents: false, ignoreRoomLimits: true);
        yield return Wait.Seconds(0.05f);

        button.OrNull()?.TweenScale(new Vector3(1.1f, 1.1f, 1), Beat);
        yield return Wait.Seconds(Beat);

        button.OrNull()?.TweenScale(Vector3.Zero, Beat);
        icon.OrNull()?.TweenLocalJump(iconHopsTo, height: 0.2f, hops: 2, Beat).Ease(Ease.Linear);
        yield return Wait.Seconds(Beat);

        // This takes 1 second but only half of it is waited for, so the icon is still flying when
        // the descent begins.
        icon.OrNull()?.TweenMoveY(iconFliesToY, 2 * Beat);
        gameName.OrNull()?.TweenMoveX(gameNameLeavesToX, Beat).Ease(Ease.InBack);
        yield return Wait.Seconds(Beat);

        _descent = rooms.TweenCamera(_home.x, _home.y, sendEvents: false, DescentSeconds, ignoreRoomLimits: true);
        while (_descent.IsRunning) yield return null;
        GiveViewBack();
    }

    private void GiveViewBack()
    {
        // Harmless to call twice: once the room is cleared, a later call, such as the one on
        // destruction, changes nothing.
        _room?.disableSlide = _wasSlideDisabled;
        _room = null;
    }
}
