using System.Collections;
using Framework.Core;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Tells the player, in words and a picture, what keeps the game from saving.</summary>
[SavedLast]
public class SaveTroubleSign : Behaviour
{
    private const float TimeToRead = 6;
    private const float TimeToShrink = 0.5f;

    /// <summary>Asks to close or minimise the other game.</summary>
    public GameObject? OtherGameIsOpen;

    /// <summary>Play goes on meanwhile, so it soon makes way for the <see cref="Reminder"/>.</summary>
    public GameObject? DiskRefuses;

    /// <summary>Small, in a corner.</summary>
    public GameObject? Reminder;

    private RoomManager? _rooms;
    private Vector3 _place;

    protected override void WhenCreated()
    {
        if (DiskRefuses != null) _place = DiskRefuses.Transform.LocalPosition;
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _rooms) != true) return;

        _rooms!.OnSaveTrouble += Show;
        Show(_rooms.Trouble);
    }

    protected override void WhenDestroyed()
    {
        if (_rooms is not null) _rooms.OnSaveTrouble -= Show;
    }

    private void Show(SaveTrouble trouble)
    {
        OtherGameIsOpen.OrNull()?.SetActive(trouble == SaveTrouble.OtherGameIsOpen);
        Reminder.OrNull()?.SetActive(false);
        if (DiskRefuses.OrNull() is not { } notice) return;

        StopRoutines();
        notice.Transform.KillTweens();
        (notice.Transform.LocalPosition, notice.Transform.LocalScale) = (_place, Vector3.One);
        notice.SetActive(trouble == SaveTrouble.DiskRefuses);
        if (notice.IsActive && Reminder.OrNull() is { } reminder) StartRoutine(Shrink(notice.Transform, reminder.Transform));
    }

    private static IEnumerator Shrink(Transform notice, Transform reminder)
    {
        yield return Wait.Seconds(TimeToRead);
        notice.TweenLocalMove(reminder.LocalPosition, TimeToShrink);
        notice.TweenScale(0.1f, TimeToShrink);
        yield return Wait.Seconds(TimeToShrink);
        notice.GameObject.SetActive(false);
        reminder.GameObject.SetActive(true);
    }
}
