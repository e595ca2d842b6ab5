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
        culture = CultureInfo.ReadOnly(culture ?? CultureInfo.CurrentCulture);
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = culture;
    }
}
