using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;
using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>
/// Text in lines, ready to be drawn at any size. It is laid out anew when somebody looks after a change. Its own space
/// begins at the upper left corner, with y up, in the units of the font size.
/// </summary>
public sealed class TextLayout
{
    /// <summary>Letters in one piece. A word wider than the line sticks out; breaking it would make it unreadable.</summary>
    private const int LongestWord = 512;

    /// <summary>Chinese and Japanese signs that begin no line.</summary>
    private const string Closing = "、。，．：；！？ー々〉》」』】）ぁぃぅぇぉっゃゅょァィゥェォッャュョ";

    private static ulong s_editions;

    private readonly List<TextLine> _lines = [];
    private string _text = "";
    private Font? _font;
    private Font? _lettering;
    private Font _writer = null!; // Chosen before the first letter is.
    private float _fontSize = 32;
    private float _width;
    private float _lineSpacing = 1;
    private float _tabSize = 4;
    private FontStyle _style;
    private TextAlignment _alignment;
    private bool _isRich;
    private bool _isStale = true;
    private Vector2 _size;

    public string Text
    {
        get => _text;
        set => Set(ref _text, value ?? "");
    }

    /// <summary>Null is the default one.</summary>
    public Font? Font
    {
        get => _font;
        set => Set(ref _font, value);
    }

    /// <summary>Of the text's language. It writes all of a text that has letters beyond the font's own.</summary>
    public Font? Lettering
    {
        get => _lettering;
        set => Set(ref _lettering, value);
    }

    public float FontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, MathF.Max(value, 0.01f));
    }

    /// <summary>Where lines are broken; 0 breaks only where the text does.</summary>
    public float Width
    {
        get => _width;
        set => Set(ref _width, value);
    }

    /// <summary>Distance of lines, 1 being the font's own.</summary>
    public float LineSpacing
    {
        get => _lineSpacing;
        set => Set(ref _lineSpacing, value);
    }

    /// <summary>Distance of tab stops, in blanks.</summary>
    public float TabSize
    {
        get => _tabSize;
        set => Set(ref _tabSize, value);
    }

    public FontStyle Style
    {
        get => _style;
        set => Set(ref _style, value);
    }

    public TextAlignment Alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    /// <summary>Whether marks such as <c>&lt;b&gt;</c> change the style or are shown.</summary>
    public bool IsRich
    {
        get => _isRich;
        set => Set(ref _isRich, value);
    }

    /// <summary>The room it takes; as wide as <see cref="Width"/> when that is set.</summary>
    public Vector2 Size
    {
        get
        {
            Update();
            return _size;
        }
    }

    /// <summary>The width of its longest line.</summary>
    public float TextWidth
    {
        get
        {
            Update();
            return field;
        }
        private set;
    }

    public int LineCount
    {
        get
        {
            Update();
            return _lines.Count;
        }
    }

    /// <summary>No other text has this number, and this one only until it is laid out anew.</summary>
    internal ulong Edition { get; private set; }

    /// <param name="canvas">Where to.</param>
    /// <param name="place">From its own space to the world.</param>
    /// <param name="toCanvas">From the world to pixels.</param>
    /// <param name="argb">The colour where the text does not name another.</param>
    /// <param name="paint">Draws all letters; its colour is changed.</param>
    internal void Draw(SKCanvas canvas, in Matrix4x4 place, in SKMatrix toCanvas, uint argb, SKPaint paint)
    {
        Update();

        // Letters are drawn with y down.
        var toWorld = new SKMatrix(place.M11, -place.M21, place.M41, place.M12, -place.M22, place.M42, 0, 0, 1);
        canvas.SetMatrix(SKMatrix.Concat(toCanvas, toWorld));
        foreach (var line in _lines)
        {
            foreach (var piece in line.Pieces)
            {
                paint.Color = ColorOf(piece, argb);
                var left = line.Left + piece.Left;
                if (piece.Letters is not null) canvas.DrawText(piece.Letters, left, line.Baseline, paint);
                else if (!piece.IsGap) canvas.DrawRoundRect(left, line.Baseline - piece.Ascent * 0.7f, piece.Width, piece.Ascent * 0.7f, piece.Ascent * 0.2f, piece.Ascent * 0.2f, paint);
            }
        }
    }

    private static SKColor ColorOf(TextPiece piece, uint argb)
    {
        var plain = new SKColor(argb);
        if (piece.Style.Color is not { } own) return plain;

        var color = StageDrawing.ToSkia(own);
        return color.WithAlpha((byte)(color.Alpha * plain.Alpha / 255));
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        _isStale = true;
    }

    private void Update()
    {
        if (!_isStale) return;

        _isStale = false;
        Edition = Interlocked.Increment(ref s_editions);
        _lines.Clear();
        var plain = new TextStyle(_style, _fontSize, null);
        var styles = new List<(int Start, TextStyle Style)>();
        var text = _isRich ? RichText.Read(_text, plain, styles) : _text;
        if (!_isRich) styles.Add((0, plain));
        _writer = FindWriter(text);

        var start = 0;
        while (text.Length > 0 && start <= text.Length)
        {
            var end = text.IndexOf('\n', start);
            if (end < 0) end = text.Length;
            AddParagraph(text, start, end, styles);
            start = end + 1;
        }

        Arrange();
    }

    private void AddParagraph(string text, int start, int end, List<(int Start, TextStyle Style)> styles)
    {
        var fromRight = TextDirection.IsRightToLeft(text.AsSpan(start, end - start));
        var line = new TextLine(fromRight);
        _lines.Add(line);
        var width = 0f;
        foreach (var piece in Cut(text, start, end, styles, fromRight))
        {
            var next = piece;
            if (next.Width < 0) next = TextPiece.Gap(next.Style, ToNextTab(width, next.Style));
            if (_width > 0 && width + next.Width > _width && !next.IsGap && line.Pieces.Count > 0)
            {
                line = new TextLine(fromRight);
                _lines.Add(line);
                width = 0;
            }

            line.Pieces.Add(next);
            width += next.Width;
        }

        if (line.Pieces.Count == 0) line.Pieces.Add(Shape(" ", StyleAt(start, styles), fromRight, isGap: true));
    }

    /// <summary>Words, gaps and single characters of scripts without gaps. A tab comes as a piece of negative width.</summary>
    private IEnumerable<TextPiece> Cut(string text, int start, int end, List<(int Start, TextStyle Style)> styles, bool fromRight)
    {
        var direction = fromRight;
        while (start < end)
        {
            var style = StyleAt(start, styles);
            var first = RuneAt(text, start);
            if (first.Value == '\t')
            {
                yield return TextPiece.Gap(style, -1);
                start++;
                continue;
            }

            var isGap = IsGap(first);
            var font = isGap ? _writer : FontFor(first);
            var stop = start + first.Utf16SequenceLength;
            var own = TextDirection.Of(first);
            while (stop < end && stop - start < LongestWord && StyleAt(stop, styles) == style)
            {
                var next = RuneAt(text, stop);
                if (next.Value == '\t' || IsGap(next) != isGap) break;
                if (!IsJoiner(next))
                {
                    if (StandsAlone(first) || StandsAlone(next)) break;
                    if (TextDirection.Of(next) is { } turn && turn != (own ??= turn)) break;
                    if (!isGap && !ReferenceEquals(FontFor(next), font)) break;
                }

                stop += next.Utf16SequenceLength;
            }

            // A gap belongs to the words around it when they agree, else to the paragraph.
            if (isGap) direction = stop < end && TextDirection.Of(RuneAt(text, stop)) == direction ? direction : fromRight;
            else direction = own ?? fromRight;
            var word = text.AsSpan(start, stop - start);
            if (!isGap && direction != fromRight && TextDirection.TurnsAfter(text.AsSpan(stop, end - stop), direction)) word = TextDirection.MoveLastSigns(word);
            yield return TextPiece.Shape(word, font, style, direction, isGap);
            start = stop;
        }
    }

    /// <summary>A text may be cut off in the middle of an emoji, which is two characters long.</summary>
    private static Rune RuneAt(string text, int place) => Rune.TryGetRuneAt(text, place, out var rune) ? rune : Rune.ReplacementChar;

    private static bool IsGap(Rune rune) => Rune.IsWhiteSpace(rune) && !IsTie(rune);

    /// <summary>Blanks at which no line ends.</summary>
    private static bool IsTie(Rune rune) => rune.Value is 0xA0 or 0x2007 or 0x202F;

    /// <summary>Marks, joiners and ties belong to the character before them, whatever they are.</summary>
    private static bool IsJoiner(Rune rune) =>
        IsTie(rune) || (rune.IsBmp && Closing.Contains((char)rune.Value)) || rune.Value is 0x200D or (>= 0xFE00 and <= 0xFE0F) or (>= 0x1F3FB and <= 0x1F3FF) ||
        Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark;

    /// <summary>Chinese, Japanese and Thai have no gaps; lines may end after any character.</summary>
    private static bool StandsAlone(Rune rune) =>
        rune.Value is >= 0x0E00 and <= 0x0E7F or >= 0x2E80 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFFEF or >= 0x20000 and <= 0x3FFFF;

    private static TextStyle StyleAt(int place, List<(int Start, TextStyle Style)> styles)
    {
        var at = styles.Count - 1;
        while (styles[at].Start > place) at--;
        return styles[at].Style;
    }

    private Font FindWriter(string text)
    {
        var font = _font.OrNull() ?? Font.Default;
        var writer = font.WriterOf(text);
        return ReferenceEquals(writer, font) ? font : _lettering.OrNull()?.WriterOf(text) ?? writer ?? font;
    }

    private Font FontFor(Rune rune) => _writer.Has(rune.Value) ? _writer : (_font.OrNull() ?? Font.Default).For(rune.Value);

    private TextPiece Shape(string text, TextStyle style, bool fromRight, bool isGap) => TextPiece.Shape(text, _writer, style, fromRight, isGap);

    private float ToNextTab(float width, TextStyle style)
    {
        var stop = MathF.Max(Shape(" ", style, false, isGap: true).Width * _tabSize, 0.01f);
        return (MathF.Floor(width / stop) + 1) * stop - width;
    }

    /// <summary>Puts all pieces and lines in their places.</summary>
    private void Arrange()
    {
        TextWidth = 0;
        foreach (var line in _lines)
        {
            line.Arrange();
            TextWidth = MathF.Max(TextWidth, line.Width);
        }

        var width = _width > 0 ? MathF.Max(_width, TextWidth) : TextWidth;
        var y = 0f;
        for (var i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            y += i == 0 ? line.Ascent : (_lines[i - 1].Descent + _lines[i - 1].Gap + line.Ascent) * _lineSpacing;
            line.Baseline = y;
            line.Left = _alignment switch
            {
                TextAlignment.Center => (width - line.Width) / 2,
                TextAlignment.Right => width - line.Width,
                _ => 0,
            };
        }

        _size = _lines.Count == 0 ? Vector2.Zero : new Vector2(width, y + _lines[^1].Descent);
    }

    private sealed class TextLine(bool fromRight)
    {
        public List<TextPiece> Pieces { get; } = [];

        public float Left { get; set; }

        public float Baseline { get; set; }

        public float Width { get; private set; }

        public float Ascent { get; private set; }

        public float Descent { get; private set; }

        /// <summary>To the next one.</summary>
        public float Gap { get; private set; }

        public void Arrange()
        {
            // Blanks at the end of a line that was broken would push right-aligned text off its edge.
            while (Pieces.Count > 1 && Pieces[^1].IsGap) Pieces.RemoveAt(Pieces.Count - 1);

            TextDirection.Arrange(CollectionsMarshal.AsSpan(Pieces), fromRight);
            foreach (var piece in Pieces)
            {
                piece.Left = Width;
                Width += piece.Width;
                Ascent = MathF.Max(Ascent, piece.Ascent);
                Descent = MathF.Max(Descent, piece.Descent);
                Gap = MathF.Max(Gap, piece.LineGap);
            }
        }
    }
}

public enum TextAlignment
{
    Left = 0,
    Center = 1,
    Right = 2,
}
