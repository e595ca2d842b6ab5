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

    /// <summary>The house of that game, which is the sister's from the start.</summary>
    public Image? OtherHouse;

    /// <summary>For a game that was started twice.</summary>
    public Sprite? OwnHouse;

    /// <summary>Play goes on meanwhile, so it soon makes way for the <see cref="Reminder"/>.</summary>
    public GameObject? DiskRefuses;

    /// <summary>Small, in a corner.</summary>
    public GameObject? Reminder;

    private RoomManager? _rooms;
    private Vector2 _place;

    protected override void WhenCreated()
    {
        if (DiskRefuses.OrNull()?.Transform is RectTransform notice) _place = notice.AnchoredPosition;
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
        var isOpen = trouble == SaveTrouble.OtherGameIsOpen;
        if (isOpen && Stage.Current.Device.Launcher.IsOpenTwice()) OtherHouse?.Sprite = OwnHouse;
        OtherGameIsOpen.OrNull()?.SetActive(isOpen);
        Reminder.OrNull()?.SetActive(false);
        if (DiskRefuses.OrNull() is not { Transform: RectTransform place } notice) return;

        StopRoutines();
        place.KillTweens();
        (place.AnchoredPosition, place.LocalScale) = (_place, Vector3.One);
        notice.SetActive(trouble == SaveTrouble.DiskRefuses);
        if (notice.IsActive && Reminder.OrNull() is { } reminder) StartRoutine(Shrink(place, reminder.Transform));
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
