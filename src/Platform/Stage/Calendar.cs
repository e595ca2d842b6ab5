using System.Globalization;

namespace Platform;

/// <summary>The local date and time that every rule about days goes by: the machine's, until somebody sets another.</summary>
public sealed class Calendar(Clock clock)
{
    private const int LastYear = 9000;

    private static readonly string[] s_formats = ["yyyy-MM-dd HH:mm", "yyyy-MM-dd HH:mm:ss", "yyyy-MM-dd"];

    private (DateTime Date, double Seconds)? _set;

    /// <summary>Once it has been set it runs on with the frames, so that a script sees the same in each run.</summary>
    public DateTime Now
    {
        get => _set is var (date, seconds) ? date.AddSeconds(clock.Seconds - seconds) : DateTime.Now;
        set => _set = (value, clock.Seconds);
    }

    /// <summary>It is not the machine's.</summary>
    public bool IsSet => _set is not null;

    public DateTime Today => Now.Date;

    /// <summary>Reads a moment as command lines and scripts write it.</summary>
    /// <exception cref="FormatException">It is none.</exception>
    public static DateTime Parse(string text) =>
        DateTime.TryParseExact(text, s_formats, CultureInfo.InvariantCulture, DateTimeStyles.AllowWhiteSpaces, out var moment) && moment.Year <= LastYear
            ? moment
            : throw new FormatException($"\"{text}\" is no date and time like 2031-03-01 23:59.");
}
