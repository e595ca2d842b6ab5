using System.Text.Json;
using WorldBuilder.Cache;

namespace WorldBuilder.Pictures;

/// <summary>The fetched set of flat pictures: SVG fragments by name, each on a grid of 32 x 32.</summary>
public sealed class PictureSet
{
    public const string Package = "@iconify-json/fluent-emoji-flat";

    private readonly Dictionary<string, string> _bodies = [];

    /// <summary>It was not fetched: plain tiles stand in for its pictures.</summary>
    public bool IsMissing => _bodies.Count == 0;

    public static PictureSet Read(WorldPackages packages)
    {
        var set = new PictureSet();
        if (packages.Find(Package, "icons.json") is not { } file) return set;
        using var json = JsonDocument.Parse(File.ReadAllBytes(file));
        foreach (var icon in json.RootElement.GetProperty("icons").EnumerateObject())
            set._bodies.Add(icon.Name, icon.Value.GetProperty("body").GetString()!);
        return set;
    }

    public SvgDrawing Draw(WorldNode name)
    {
        if (_bodies.TryGetValue(name.AsText(), out var body)) return SvgDrawing.Parse(Frame(body));
        if (IsMissing) return StandIn(name.AsText());
        throw name.Error($"the picture set has no \"{name.AsText()}\".{NearestName.Hint(name.AsText(), _bodies.Keys)}");
    }

    /// <summary>A pastel tile, so that a game without the set can still be played.</summary>
    private static SvgDrawing StandIn(string name)
    {
        var hue = name.Aggregate(0, (sum, letter) => (sum * 31 + letter) % 360);
        var colour = SkiaSharp.SKColor.FromHsl(hue, 70, 72).ToString()[3..];
        return SvgDrawing.Parse(Frame($"<rect x=\"3\" y=\"3\" width=\"26\" height=\"26\" rx=\"7\" fill=\"#{colour}\"/>"));
    }

    private static string Frame(string body)
        => $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 32 32\">{body}</svg>";
}
