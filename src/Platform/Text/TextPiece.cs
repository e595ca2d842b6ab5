using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;
using Direction = HarfBuzzSharp.Direction;

namespace Platform;

/// <summary>A word or a gap, in one style, with its letters in place.</summary>
internal sealed class TextPiece(TextStyle style, bool isFromRight, bool isGap, float width, float ascent, float descent, float lineGap, SKTextBlob? letters)
{
    public TextStyle Style => style;

    public bool IsFromRight => isFromRight;

    /// <summary>Lines may end here, and a gap at the end of a line takes no room.</summary>
    public bool IsGap => isGap;

    public float Width => width;

    public float Ascent => ascent;

    public float Descent => descent;

    /// <summary>What the font leaves free between two lines.</summary>
    public float LineGap => lineGap;

    /// <summary>Null for gaps, and for words that no font can write.</summary>
    public SKTextBlob? Letters => letters;

    /// <summary>From the left end of its line.</summary>
    public float Left { get; set; }

    public static TextPiece Shape(ReadOnlySpan<char> text, Font font, TextStyle style, bool isFromRight, bool isGap)
    {
        var isBold = (style.Style & FontStyle.Bold) != 0;
        var thickens = isBold && font.Bold is null;
        if (isBold) font = font.Bold ?? font;
        if (font.Typeface is null) return new TextPiece(style, isFromRight, isGap, text.Length * style.Size * 0.5f, style.Size * 0.75f, style.Size * 0.25f, 0, null);

        using var letters = new SKFont(font.Typeface, style.Size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
            Embolden = thickens,
            SkewX = (style.Style & FontStyle.Italic) != 0 ? -0.25f : 0,
        };
        using var buffer = new Buffer();
        buffer.AddUtf16(text);
        buffer.GuessSegmentProperties();
        buffer.Direction = isFromRight ? Direction.RightToLeft : Direction.LeftToRight;
        var shaped = font.Shaper.Shape(buffer, letters);

        var metrics = letters.Metrics;
        return new TextPiece(style, isFromRight, isGap, shaped.Width, -metrics.Ascent, metrics.Descent, metrics.Leading, isGap ? null : ToBlob(shaped.Codepoints, shaped.Points, letters));
    }

    /// <summary>An empty stretch up to the next tab stop.</summary>
    public static TextPiece Gap(TextStyle style, float width) => new(style, false, true, width, 0, 0, 0, null);

    private static SKTextBlob? ToBlob(uint[] codepoints, SKPoint[] points, SKFont font)
    {
        if (codepoints.Length == 0) return null;

        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(Array.ConvertAll(codepoints, static glyph => (ushort)glyph), font, points);
        return builder.Build();
    }
}
