/*
 * Checks how text is measured, broken into lines, ordered by script and drawn. Some tests ask a
 * TextLayout for its sizes, others put a TextMesh on the stage with Write and read it back with
 * Look or Profile. The block fonts make widths easy to reckon: at size 10 a letter of the first
 * font takes 5 and one of the fallback 10, or 0.5 and 1 world units once drawn.
 */
namespace Platform.Tests.Drawing;

public sealed class TextTests : IDisposable
{
    private readonly DrawnRoom _room = new();
    private readonly Font _font = BlockFont.Make(500, 700, 'A', 'z');

    public TextTests() => _font.Fallbacks = [BlockFont.Make(1000, 300, 'א', 'ת')];

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData("", 0, 0, 0)]
    [InlineData("abcd", 20, 1, 10)]
    [InlineData("ab\nabcd\n", 20, 3, 30)]
    [InlineData("ab \u05d0\u05d1", 35, 1, 10)] // The second font is twice as wide.
    [InlineData("<b>ab</b> <size=20>cd</size>", 35, 1, 20)]
    [InlineData("<x>", 15, 1, 10)] // No mark, so it shows; only the letter is in the font.
    public void Text_takes_the_room_of_its_letters(string text, float width, int lines, float height)
    {
        // The font is its own bold, so marked letters keep their width. In the row with marks, ab
        // and the blank take 15 and cd at size 20 takes 20, together 35.
        _font.Bold = _font;
        var layout = new TextLayout { Font = _font, FontSize = 10, IsRich = true, Text = text };

        Assert.Equal(lines, layout.LineCount);
        Assert.Equal(width, layout.Size.x, 0.01f);
        Assert.Equal(height, layout.Size.y, 0.01f);
    }

    [Fact]
    public void Long_lines_break_between_words()
    {
        // "aa bbb" takes 30 and fits into 32. The ten letters after it take 50, have no place to
        // break and stay whole on a line that is too wide, which makes 50 the widest.
        var layout = new TextLayout { Font = _font, FontSize = 10, Width = 32, Text = "aa bbb cccccccccc d" };

        Assert.Equal(3, layout.LineCount);
        Assert.Equal(50, layout.TextWidth, 0.01f);

        layout.Text = "aa bb\u00a0bb";
        Assert.Equal(25, layout.TextWidth, 0.01f);

        // Japanese lines may end anywhere, but none begins with a full stop.
        (layout.Font, layout.Width, layout.Text) = (BlockFont.Make(1000, 700, '、', 'ん'), 40, "ああああ。");
        Assert.Equal(30, layout.TextWidth, 0.01f);
    }

    [Theory]
    [InlineData("ab", 10)]
    [InlineData("ab \u05d0", 30)]
    public void What_is_beyond_the_font_is_written_whole_in_that_of_its_language(string text, float width)
    {
        // A single letter missing from the font moves the whole text to the other lettering: 4
        // characters of 7.5 make 30. Taking only that letter from the fallback would give 25.
        var layout = new TextLayout { Font = _font, Lettering = BlockFont.Make(750, 700, 'A', 'ת'), FontSize = 10, Text = text };

        Assert.Equal(width, layout.TextWidth, 0.01f);
    }

    [Fact]
    public void Text_may_be_cut_off_in_the_middle_of_an_emoji()
    {
        // Half of a surrogate pair is no character, yet it must not throw; it takes the width of
        // one letter.
        var layout = new TextLayout { Font = _font, FontSize = 10, Text = "ab\ud83d" };

        Assert.Equal(15, layout.TextWidth, 0.01f);
    }

    [Theory]
    [InlineData("ab \u05d0", "TT ss")]
    [InlineData("\u05d0 ab", "TT ss")]
    [InlineData("\u05d0\u05d1 \u05d2", "ss  ssss")] // With the blank of the second font, which is wide, too.
    [InlineData("a \u05d0\u05d1 \u05d2 b", "T ss ssss T")]
    [InlineData("\u05d0\u05d1 ab c \u05d2", "ss TT T ssss")]
    [InlineData("\u05d0 ab.", " TT ss")] // The stop, which the fonts lack, ends the sentence on its left.
    [InlineData("\u05d0 ab. c", "TT  T ss")]
    public void Scripts_run_their_own_way_within_one_line(string text, string shown)
    {
        // The text starts at the left edge of the view, so the first sample of Profile falls into
        // the middle of its first letter.
        Write(text, TextAnchor.LowerLeft).Transform.Position = new Vector3(-5, 0);

        Assert.Equal(shown, Profile(0));
    }

    /// <summary>
    /// The text is 1 by 1 units and the object stands at the origin. Blanks in front count half
    /// units from x = -5: ten mean that it starts at 0, nine at -0.5 and eight at -1.
    /// </summary>
    [Theory]
    [InlineData(TextAnchor.UpperLeft, -1, "          TT")]
    [InlineData(TextAnchor.MiddleCenter, -0.5f, "         TT")]
    [InlineData(TextAnchor.LowerRight, 0, "        TT")]
    public void The_anchor_lies_on_the_object(TextAnchor anchor, float bottom, string shown)
    {
        Write("ab", anchor);

        Assert.Equal(shown, Profile(bottom));
    }

    [Fact]
    public void Marks_colour_parts_of_a_text()
    {
        var text = Write("a<color=#00ff00>b</color>c", TextAnchor.LowerLeft);
        // The mark replaces this colour instead of mixing with it: red times green would be black
        // and show as a dot.
        text.Color = Color.Red;

        Assert.Equal("rgr", _room.Look((0.25f, 0.4f), (0.75f, 0.4f), (1.25f, 0.4f)));
    }

    [Fact]
    public void Without_its_font_a_word_shows_as_a_bar()
    {
        Complaints.Expect("The font broken is broken");
        var text = Write("ab", TextAnchor.LowerLeft);
        text.Font = Font.FromFile("broken", [1, 2, 3]);

        Assert.Equal("w.", _room.Look((0.5f, 0.4f), (1.5f, 0.4f)));
    }

    private TextMesh Write(string text, TextAnchor anchor)
    {
        var mesh = new GameObject("text").Add<TextMesh>();
        (mesh.Text, mesh.Font, mesh.FontSize, mesh.Anchor) = (text, _font, 10, anchor);
        return mesh;
    }

    /// <summary>What stands in a line, letter by letter: T for the first font's, ss for the second's wide and low ones.</summary>
    private string Profile(float bottom)
    {
        _room.Draw();
        var shown = "";
        for (var x = -4.75f; x < 5; x += 0.5f)
        {
            // The high letters also fill the lower point, so the upper one has to be asked first.
            // Blanks in front are kept, as they tell the position.
            var isHigh = _room.Peek(x, bottom + 0.6f) == "w";
            shown += isHigh ? 'T' : _room.Peek(x, bottom + 0.35f) == "w" ? 's' : ' ';
        }

        return shown.TrimEnd();
    }
}
