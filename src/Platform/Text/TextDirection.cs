using System.Globalization;
using System.Text;

namespace Platform;

/// <summary>Which way text runs. Enough for labels and short messages, where one script is written within another.</summary>
internal static class TextDirection
{
    /// <summary>True from right to left, false from left to right, null when the character goes along with its neighbours.</summary>
    public static bool? Of(Rune rune)
    {
        // Hebrew, Arabic with its neighbours, and their presentation forms.
        if (rune.Value is >= 0x0590 and <= 0x08FF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFF) return !Rune.IsDigit(rune);
        return Rune.IsLetterOrDigit(rune) || Rune.GetUnicodeCategory(rune) == UnicodeCategory.NonSpacingMark ? false : null;
    }

    /// <summary>The direction of the first character that has one: that of the whole paragraph.</summary>
    public static bool IsRightToLeft(ReadOnlySpan<char> text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            if (Rune.IsLetter(rune) && Of(rune) is { } direction) return direction;
        }

        return false;
    }

    /// <summary>Whether what follows runs the other way, or ends the paragraph.</summary>
    public static bool TurnsAfter(ReadOnlySpan<char> rest, bool fromRight)
    {
        foreach (var rune in rest.EnumerateRunes())
        {
            if (Of(rune) is { } direction) return direction != fromRight;
        }

        return true;
    }

    /// <summary>
    /// The full stop behind a foreign word belongs to the sentence around it, and so lies on the word's other side. Written
    /// first it gets there, and no line breaks between them.
    /// </summary>
    public static ReadOnlySpan<char> MoveLastSigns(ReadOnlySpan<char> word)
    {
        var letters = word.TrimEnd(".,:;!?…");
        if (letters.Length == word.Length) return word;

        var signs = word[letters.Length..].ToArray();
        Array.Reverse(signs);
        return string.Concat(signs, letters);
    }

    /// <summary>Puts the pieces of a line from the order of reading into that from left to right.</summary>
    public static void Arrange(Span<TextPiece> line, bool fromRight)
    {
        if (fromRight) line.Reverse();
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i].IsFromRight == fromRight) continue;

            var end = i + 1;
            while (end < line.Length && line[end].IsFromRight != fromRight) end++;
            line[i..end].Reverse();
            i = end;
        }
    }
}
