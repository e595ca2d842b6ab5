using System.Globalization;

namespace Framework.Utility;

/// <summary>
/// The day on which something that comes once a day came last, kept in the preferences. Only the date counts: what came at
/// 23:59 is due again a minute later. It is cheap enough to ask in every frame.
/// A day that lies ahead was written by a wrong clock, or in the short form of another region. It counts as today.
/// </summary>
public sealed class StoredDay(string key)
{
    private string _text = "";
    private DateTime? _day;

    /// <summary>Also without a date, or with one that cannot be read.</summary>
    public bool HasPassed => Read() is not { } day || day < Stage.Current.Calendar.Today;

    public void SetToToday() => Stage.Current.Storage.Preferences.Set(key, Culture.Write(Stage.Current.Calendar.Today, "d"));

    private DateTime? Read()
    {
        var text = Stage.Current.Storage.Preferences.GetString(key);
        if (text != _text)
        {
            _text = text;
            var isRead = DateTime.TryParse(text, out var moment) || DateTime.TryParse(text, CultureInfo.InvariantCulture, out moment);
            _day = isRead ? moment.Date : null;
            if (_day is null && text.Length > 0) Log.Warning($"The preference \"{key}\" holds no date, and counts as missing.");
        }

        if (_day > Stage.Current.Calendar.Today) SetToToday();
        return _day;
    }
}
