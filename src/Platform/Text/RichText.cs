/*
 * Splits marked text into the characters to show and a list of styles, each with the place in the
 * shown text where it begins. Read walks through the text once and hands what stands between
 * brackets to Apply, which either changes the current style or refuses, and then the bracket stays
 * as text. Both share a stack of open marks, so marks must close in reverse order; one left open
 * holds to the end.
 */
using System.Globalization;
using System.Text;

namespace Platform;

/// <summary>How a stretch of text is written.</summary>
internal readonly record struct TextStyle(FontStyle Style, float Size, Color? Color);

/// <summary>
/// Takes the marks out of text: <c>&lt;b&gt;</c>, <c>&lt;i&gt;</c>, <c>&lt;size=20&gt;</c> and
/// <c>&lt;color=#ff8800&gt;</c> or a colour's name, each up to its end mark. Anything else in brackets is text.
/// </summary>
internal static class RichText
{
    private static readonly Dictionary<string, Color> s_colors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["red"] = Color.Red,
        ["green"] = new Color(0, 0.5f, 0),
        ["blue"] = Color.Blue,
        ["yellow"] = new Color(1, 0.92f, 0.02f),
        ["orange"] = new Color(1, 0.65f, 0),
        ["purple"] = new Color(0.5f, 0, 0.5f),
        ["brown"] = new Color(0.65f, 0.16f, 0.16f),
        ["grey"] = new Color(0.5f, 0.5f, 0.5f),
    };

    /// <summary>Returns the text that shows, and fills in the style from each place on.</summary>
    public static string Read(string text, TextStyle plain, List<(int Start, TextStyle Style)> styles)
    {
        // TextLayout searches this list from its end for a start not past its place, so there must
        // be an entry at 0 and the starts may never fall.
        styles.Add((0, plain));
        if (!text.Contains('<')) return text;

        var shown = new StringBuilder(text.Length);
        var open = new Stack<(string Mark, TextStyle Before)>();
        var style = plain;
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || !Apply(text[(i + 1)..end], open, ref style))
            {
                // Only the bracket is kept and the search goes on right behind it, so in "1 < 2
                // <b>" the later mark still counts.
                shown.Append(text[i]);
                continue;
            }

            // Counted without marks: "a<b>c</b>" shows "ac" and turns bold at 1, plain at 2.
            styles.Add((shown.Length, style));
            i = end;
        }

        return shown.ToString();
    }

    private static bool Apply(string mark, Stack<(string Mark, TextStyle Before)> open, ref TextStyle style)
    {
        if (mark.StartsWith('/'))
        {
            // In "<b><i>x</b>" the innermost mark is "i", so "</b>" is shown as text.
            if (!open.TryPeek(out var last) || last.Mark != mark[1..]) return false;

            style = open.Pop().Before;
            return true;
        }

        var equals = mark.IndexOf('=');
        var name = equals < 0 ? mark : mark[..equals];
        var value = equals < 0 ? "" : mark[(equals + 1)..].Trim('"');
        var before = style;
        switch (name)
        {
            case "b" when equals < 0:
                style = style with { Style = style.Style | FontStyle.Bold };
                break;
            case "i" when equals < 0:
                style = style with { Style = style.Style | FontStyle.Italic };
                break;
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size) && size > 0:
                style = style with { Size = size };
                break;
            case "color" when ReadColor(value) is { } color:
                style = style with { Color = color };
                break;
            default:
                return false;
        }

        // Stored without its value, so that "</size>" matches "size=20". The whole earlier style
        // comes back, which lets sizes and colours nest.
        open.Push((name, before));
        return true;
    }

    private static Color? ReadColor(string value)
    {
        if (s_colors.TryGetValue(value, out var named)) return named;
        return Color32.TryParse(value, out var coded) ? coded : null;
    }
}
