/*
 * Reads the stage's calendar at the start and then on a repeating call, and writes the digits only
 * when the minute has changed. Stopping that call freezes the digits, while hiding them leaves it
 * running.
 */
using System.Globalization;

namespace Framework.Custom;

/// <summary>Shows the time of day in digits.</summary>
[SavedLast]
public class DigitalClock : Behaviour
{
    public TextMesh? clockText;

    /// <summary>Seconds between two readings.</summary>
    public int updateTimeAfter = 60;

    /// <summary>
    /// No time of day gives -1, so the first reading is sure to write.
    /// </summary>
    private int _shownMinute = -1;

    public void StartUpdateTime()
    {
        // The check keeps a second start from stacking another repeating call.
        if (!IsCallPending(nameof(UpdateTime))) CallRepeatedly(nameof(UpdateTime), 1, updateTimeAfter);
    }

    public void StopUpdateTime() => CancelCall(nameof(UpdateTime));

    public void ShowTime() => clockText.OrNull()?.GameObject.SetActive(true);

    public void HideTime() => clockText.OrNull()?.GameObject.SetActive(false);

    public void ShowHideTime() => clockText.OrNull()?.GameObject.SetActive(!clockText!.GameObject.IsActive);

    public void UpdateTime() => GetTime();

    public void GetTime()
    {
        var now = Stage.Current.Calendar.Now;
        // Whole minutes since midnight: 13:05:40 and 13:05:59 both give 785, so the second is
        // skipped.
        var minute = (int)now.TimeOfDay.TotalMinutes;
        if (minute == _shownMinute) return;
        _shownMinute = minute;
        clockText.OrNull()?.Text = now.ToString("HH:mm", CultureInfo.InvariantCulture);
    }

    protected override void WhenStarted()
    {
        // Its text was saved at the end of the last visit.
        GetTime();
        StartUpdateTime();
    }
}
