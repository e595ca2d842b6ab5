using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Platform;

/// <summary>
/// A set of letters. Characters it lacks are taken from the fonts that stand in for it, in their order: that is how one
/// style covers many scripts.
/// </summary>
public sealed class Font : Object
{
    /// <summary>By file, for all games that this program plays: the drawing library keeps the letters of each one that was opened.</summary>
    private static readonly ConcurrentDictionary<string, SKTypeface?> s_typefaces = new();

    private static readonly ConditionalWeakTable<SKTypeface, SKShaper> s_shapers = [];
    private static Font? s_default;
    private readonly SKFont? _letters;

    private Font(SKTypeface? typeface)
    {
        Typeface = typeface;
        if (typeface is not null) _letters = new SKFont(typeface);
    }

    /// <summary>What text without a font of its own is written in. The game names it once, at its start.</summary>
    public static Font Default
    {
        get => s_default ??= new Font(null) { Name = "Stand-in" };
        set => s_default = value;
    }

    /// <summary>Fonts to ask for characters that this one lacks.</summary>
    public Font[] Fallbacks { get; set; } = [];

    /// <summary>Its bold letters; without them the plain ones are drawn thicker.</summary>
    public Font? Bold { get; set; }

    /// <summary>Null when the file was broken: each word then shows as a bar.</summary>
    internal SKTypeface? Typeface { get; }

    internal SKShaper Shaper => s_shapers.GetValue(Typeface!, static typeface => new SKShaper(typeface));

    /// <summary>A font from the bytes of a TTF or OTF file. Broken bytes give a plain stand-in.</summary>
    public static Font FromFile(string name, byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        return From(name, SKTypeface.FromData(data));
    }

    /// <summary>A font that stays in its file: only the letters that are written come into memory.</summary>
    internal static Font Open(string name, string file) => From(name, s_typefaces.GetOrAdd(file, static file => SKTypeface.FromFile(file)));

    /// <summary>
    /// The first among this font and its stand-ins that has all letters of a text, which then looks as if written by one hand. Null when
    /// none has. Digits and signs do not count.
    /// </summary>
    public Font? WriterOf(string text) => HasLetters(text) ? this : Array.Find(Fallbacks, font => font.HasLetters(text));

    /// <summary>The first among this font, its stand-ins and the default one that can write the character.</summary>
    internal Font For(int character)
    {
        if (Has(character)) return this;

        foreach (var fallback in Fallbacks)
        {
            if (fallback.Has(character)) return fallback;
        }

        if (!ReferenceEquals(this, Default) && Default.For(character) is var standard && standard.Has(character)) return standard;
        return Typeface is null && Default.Typeface is not null ? Default : this;
    }

    internal bool Has(int character) => _letters?.ContainsGlyph(character) == true;

    private protected override void Dismantle()
    {
        _letters?.Dispose();
        base.Dismantle();
    }

    private static Font From(string name, SKTypeface? typeface)
    {
        if (typeface is null || typeface.GlyphCount == 0)
        {
            Log.Warning($"The font {name} is broken.");
            typeface = null;
        }

        return new Font(typeface) { Name = name };
    }

    private bool HasLetters(string text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            if (Rune.IsLetter(rune) && !Has(rune.Value)) return false;
        }

        return true;
    }
}

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = 3,
}
