using System.Globalization;

namespace Platform;

/// <summary>How dates, times and amounts of money are written for this player.</summary>
public static class Culture
{
    /// <summary>
    /// Holds on to the system's present way for the whole run and for all threads, so that a text written now can be read
    /// back later. Called once, before the game starts.
    /// </summary>
    public static void Fix(CultureInfo? culture = null)
    {
        culture = (CultureInfo)(culture ?? CultureInfo.CurrentCulture).Clone();

        // Some regions have another one, and numbers are names of files: a family that changes the language wants its rooms back.
        culture.NumberFormat.NegativeSign = "-";
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.ReadOnly(culture);
    }

    /// <summary>In the region's way. Some regions' calendars end long before a wrong clock does.</summary>
    /// <param name="moment">A date and time.</param>
    /// <param name="format">A standard one, like "d" for the short date.</param>
    public static string Write(DateTime moment, string format)
    {
        var culture = CultureInfo.CurrentCulture;
        var isKnown = culture.Calendar.MinSupportedDateTime <= moment && moment <= culture.Calendar.MaxSupportedDateTime;
        return moment.ToString(format, isKnown ? culture : CultureInfo.InvariantCulture);
    }
}
