/*
 * The day on which a StoredDay was last set is compared with the Stage's calendar, under regions
 * whose own calendars count years differently.
 */
using System.Globalization;
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class StoredDayTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// The current culture outlives a test, so Dispose puts the old one back.
    /// </summary>
    private readonly CultureInfo _before = CultureInfo.CurrentCulture;

    public void Dispose()
    {
        CultureInfo.CurrentCulture = _before;
        _stage.Dispose();
    }

    [Theory]
    [InlineData("en-US", "2031-03-01")]
    [InlineData("de-DE", "2031-12-31")]
    [InlineData("ar-SA", "2031-03-01")]
    [InlineData("ar-SA", "2085-03-01")] // later than that region's calendar goes
    [InlineData("th-TH", "1970-01-01")]
    public void It_passes_at_midnight_in_any_region_and_with_any_clock(string region, string today)
    {
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(region);
        _stage.Calendar.Now = DateTime.Parse(today, CultureInfo.InvariantCulture);
        var day = new StoredDay("present");
        // A day that was never set counts as passed.
        Assert.True(day.HasPassed);

        day.SetToToday();
        Assert.False(day.HasPassed);

        _stage.Calendar.Now = _stage.Calendar.Now.AddDays(1);
        // A new instance with the same name must find the day that the first one stored.
        Assert.True(new StoredDay("present").HasPassed);
    }
}
