using System.Globalization;
using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>
/// The colours that the pictures share, by name, and named swaps (skin tones, shirt colours …)
/// that turn some of them into others.
/// </summary>
public sealed class Palette
{
    private readonly Dictionary<string, SKColor> _colours = [];
    private readonly Dictionary<string, Recolour> _swaps = [];

    public IReadOnlyDictionary<string, SKColor> Colours => _colours;

    public static Palette Read(string world)
    {
        var palette = new Palette();
        var path = Path.Combine(world, WorldFiles.Palette);
        if (!File.Exists(path)) return palette;

        var root = WorldNode.Read(path, WorldFiles.Palette);
        root.AllowOnly("colours", "swaps");
        foreach (var (name, value) in root["colours"]?.Members ?? [])
            palette._colours.Add(name, palette.Colour(value));
        foreach (var (name, value) in root["swaps"]?.Members ?? [])
            palette._swaps.Add(name, Recolour.Read(value, palette));
        return palette;
    }

    /// <summary>The colour that a text such as "cream" or "#ffe8cc" stands for.</summary>
    public SKColor Colour(WorldNode node) => Colour(node.AsText(), node);

    public SKColor Colour(string text, WorldNode place)
    {
        if (TryHex(text, out var colour) || _colours.TryGetValue(text, out colour)) return colour;
        throw place.Error($"there is no colour \"{text}\" in the palette.{NearestName.Hint(text, _colours.Keys)}");
    }

    public Recolour Swap(WorldNode node)
    {
        var name = node.AsText();
        if (_swaps.TryGetValue(name, out var swap)) return swap;
        throw node.Error($"there is no swap \"{name}\" in the palette.{NearestName.Hint(name, _swaps.Keys)}");
    }

    /// <summary>Reads #rgb, #rrggbb and #rrggbbaa, as drawings write them.</summary>
    public static bool TryHex(string text, out SKColor colour)
    {
        colour = default;
        if (text.Length == 0 || text[0] != '#') return false;
        var digits = text.Length == 4 ? string.Concat(text[1..].Select(digit => $"{digit}{digit}")) : text[1..];
        if (digits.Length == 6) digits += "ff";
        if (digits.Length != 8) return false;
        if (!uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgba)) return false;
        colour = new SKColor((rgba >> 8) | (rgba << 24));
        return true;
    }
}
