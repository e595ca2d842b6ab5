using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>The gate at the shop's door. It chimes and blinks at what is not paid, and keeps nobody from leaving.</summary>
[SavedLast]
public sealed class Zorvi3ShopliftingAlarm : Behaviour, IPutToRest
{
    private const float SecondsToLookAgain = 2;
    private const float Afterglow = 0.15f;

    /// <summary>At least 2.</summary>
    public float alarmTime = 3;

    public ActionSpriteAnimator? alarmLight;
    public ActionAudioControl? alarmSound;
    public BoxCollider2D? collToDeactivate;
    public Zone? zone;

    /// <summary>The camera's turn. The first wait of a delayer beside it begins when all is quiet again.</summary>
    public ActionSpriteAnimator? CCTV;

    /// <summary>See <see cref="PaidMark.SaysUnpaid"/>; the till's is the same.</summary>
    [SavedLast]
    public bool onlyBlankMarks;

    public bool IsSounding { get; private set; }

    private EventDelayer? CameraClock => CCTV.OrNull()?.Get<EventDelayer>();

    public IEnumerator SoundAlarm()
    {
        if (IsSounding) yield break;

        IsSounding = true;
        CameraClock?.StopDelay(0);
        CCTV.OrNull()?.Execute();
        collToDeactivate.OrNull()?.Enabled = false;
        alarmSound.OrNull()?.Execute();
        alarmLight.RunInLoop();
        yield return Wait.Seconds(SecondsToLookAgain);

        CCTV.OrNull()?.Execute();
        yield return Wait.Seconds(alarmTime - SecondsToLookAgain);

        Hush();
        yield return Wait.Seconds(Afterglow);

        GoDark();
    }

    public void PutToRest()
    {
        if (!IsSounding) return;

        StopRoutines();
        Hush();
        GoDark();
    }

    protected override void WhenStarted() => zone.OrNull()?.onDraggableEnter += Zone_onDraggableEnter;

    protected override void WhenDestroyed() => zone?.onDraggableEnter -= Zone_onDraggableEnter;

    /// <summary>A container's own mark decides for all that is in it.</summary>
    private bool HasUnpaid(Draggable thing) => thing.Get<DataHolderBool>() is { } mark
        ? mark.SaysUnpaid(onlyBlankMarks)
        : thing.GetAllBelow<Draggable>(includeInactive: true).Exists(inside => inside.Get<DataHolderBool>().SaysUnpaid(onlyBlankMarks));

    private void Zone_onDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (HasUnpaid(draggableEventData.draggable)) StartRoutine(SoundAlarm());
    }

    private void Hush()
    {
        alarmSound.OrNull()?.Revert();
        alarmLight.RunOut();
        collToDeactivate.OrNull()?.Enabled = true;
    }

    private void GoDark()
    {
        IsSounding = false;
        alarmLight.OrNull()?.Pause();
        alarmLight.OrNull()?.ResetAnimation(updateVisualState: false);
        alarmLight.OrNull()?.Get<SpriteRenderer>()?.Sprite = null;
        CameraClock?.StartDelay(0);
    }
}
