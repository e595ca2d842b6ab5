using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>
/// A change of a drawing's colours: single colours replaced, then all others turned around
/// the colour circle or mixed with one colour (brown for baked, pale blue for frozen), or tinted as the game tints.
/// </summary>
public sealed class Recolour
{
    private static readonly string[] s_fields = ["hue", "mix", "amount", "tint"];

    private readonly Dictionary<SKColor, SKColor> _replaced = [];
    private float _hue;
    private SKColor _mix;
    private float _amount;
    private SKColor _tint = SKColors.White;

    /// <summary>Reads { "red": "blue", "#ffcc00": "cream", "hue": 40, "mix": "brown", "amount": 0.5 }.</summary>
    public static Recolour Read(WorldNode node, Palette palette)
    {
        var recolour = new Recolour
        {
            _hue = (float)node.NumberOr("hue", 0),
            _amount = (float)node.NumberOr("amount", node["mix"] is null ? 0 : 0.5),
        };
        if (node["mix"] is { } mix) recolour._mix = palette.Colour(mix);
        if (node["tint"] is { } tint) recolour._tint = palette.Colour(tint);
        foreach (var (from, to) in node.Members)
            if (!s_fields.Contains(from))
                recolour._replaced[palette.Colour(from, to)] = palette.Colour(to);
        return recolour;
    }

    public bool Changes(SKColor colour) => Apply(colour) != colour;

    public SKColor Apply(SKColor colour)
    {
        if (_replaced.TryGetValue(colour.WithAlpha(255), out var other)) return other.WithAlpha(colour.Alpha);
        if (_hue != 0)
        {
            colour.ToHsl(out var hue, out var saturation, out var lightness);
            colour = SKColor.FromHsl((hue + _hue % 360 + 360) % 360, saturation, lightness, colour.Alpha);
        }
        colour = new SKColor(Times(colour.Red, _tint.Red), Times(colour.Green, _tint.Green), Times(colour.Blue, _tint.Blue), colour.Alpha);
        if (_amount == 0) return colour;
        return new SKColor(Mix(colour.Red, _mix.Red), Mix(colour.Green, _mix.Green), Mix(colour.Blue, _mix.Blue), colour.Alpha);
    }

    private static byte Times(byte value, byte tint) => (byte)(value * tint / 255);

    private byte Mix(byte from, byte to) => (byte)MathF.Round(from + (to - from) * _amount);
}
