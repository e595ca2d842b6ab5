using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace WorldBuilder.Pictures;

/// <summary>An SVG document that can give away parts, lose shapes and change colours. Each change is a new drawing.</summary>
public sealed class SvgDrawing : IArtwork
{
    private static readonly XNamespace s_svg = "http://www.w3.org/2000/svg";
    private static readonly string[] s_shapes = ["path", "rect", "circle", "ellipse", "polygon", "polyline", "line", "use", "text"];
    private static readonly string[] s_colours = ["fill", "stroke", "stop-color", "flood-color"];

    private readonly XElement _root;
    private readonly Lazy<SKRect> _bounds;

    private SvgDrawing(XElement root, bool isWhole)
    {
        _root = root;
        HasFixedEdges = isWhole;
        Box = ReadBox(root);
        _bounds = new Lazy<SKRect>(() => Artwork.VisibleBounds(this, Box));
    }

    /// <summary>The drawing's whole area, in its own units.</summary>
    public SKRect Box { get; }

    public SKRect Bounds => HasFixedEdges ? Box : _bounds.Value;
    public bool HasFixedEdges { get; }

    public string Fingerprint => _root.ToString(SaveOptions.DisableFormatting) + HasFixedEdges;

    /// <summary>Reads a drawing that counts with what is to be seen of it.</summary>
    public static SvgDrawing Parse(string svg) => new(XElement.Parse(svg), isWhole: false);

    /// <summary>Reads a drawing whose edges matter, such as a wall or a panel.</summary>
    public static SvgDrawing ParseWhole(string svg) => new(XElement.Parse(svg), isWhole: true);

    /// <summary>The groups with an id directly below the root: what moves on its own in the game.</summary>
    public IEnumerable<string> Parts => Groups.Select(group => (string)group.Attribute("id")!);

    private IEnumerable<XElement> Groups => _root.Elements(s_svg + "g").Where(group => group.Attribute("id") is not null);

    public SvgDrawing Part(string id)
    {
        var group = Groups.First(group => (string?)group.Attribute("id") == id);
        var kept = _root.Elements().Where(element => element == group || element.Name == s_svg + "defs");
        return new(new XElement(_root.Name, _root.Attributes(), kept), isWhole: false);
    }

    /// <summary>Where a part turns, in drawing units: its attribute data-pivot="x y".</summary>
    public SKPoint? PivotOf(string id)
    {
        var text = (string?)Groups.First(group => (string?)group.Attribute("id") == id).Attribute("data-pivot");
        return text is null ? null : ReadNumbers(text) is [var x, var y] ? new SKPoint(x, y)
            : throw new FormatException($"data-pivot of \"{id}\" needs two numbers");
    }

    public int ShapeCount => Shapes(_root).Count();

    /// <summary>Keeps only the shapes whose number, in drawing order, passes.</summary>
    public SvgDrawing KeepShapes(Func<int, bool> keep)
    {
        var root = new XElement(_root);
        var dropped = Shapes(root).Where((_, number) => !keep(number)).ToList();
        dropped.ForEach(shape => shape.Remove());
        return new(root, HasFixedEdges);
    }

    public IArtwork With(Recolour recolour)
    {
        var root = new XElement(_root);
        foreach (var attribute in Colours(root))
            if (Palette.TryHex(attribute.Value, out var colour))
                attribute.Value = Hex(recolour.Apply(colour));
        return new SvgDrawing(root, HasFixedEdges);
    }

    public bool IsChangedBy(Recolour recolour)
        => Colours(_root).Any(attribute => Palette.TryHex(attribute.Value, out var colour) && recolour.Changes(colour));

    public void Draw(SKCanvas canvas)
    {
        using var svg = new SKSvg();
        if (svg.FromSvg(Sized()) is { } picture) canvas.DrawPicture(picture, Box.Left, Box.Top);
    }

    /// <summary>One drawing unit must be one canvas unit, whatever size the document asks for.</summary>
    private string Sized()
    {
        var root = new XElement(_root);
        root.SetAttributeValue("width", Box.Width.ToString(CultureInfo.InvariantCulture));
        root.SetAttributeValue("height", Box.Height.ToString(CultureInfo.InvariantCulture));
        return root.ToString(SaveOptions.DisableFormatting);
    }

    private static IEnumerable<XElement> Shapes(XElement root) => root.Descendants().Where(element
        => s_shapes.Contains(element.Name.LocalName)
            && !element.Ancestors().Any(ancestor => ancestor.Name.LocalName is "defs" or "clipPath" or "mask"));

    private static IEnumerable<XAttribute> Colours(XElement root)
        => root.DescendantsAndSelf().Attributes().Where(attribute => s_colours.Contains(attribute.Name.LocalName));

    private static string Hex(SKColor colour)
        => $"#{colour.Red:x2}{colour.Green:x2}{colour.Blue:x2}" + (colour.Alpha == 255 ? "" : $"{colour.Alpha:x2}");

    private static SKRect ReadBox(XElement root)
    {
        if ((string?)root.Attribute("viewBox") is not { } text) throw new XmlException("the drawing needs a viewBox");
        return ReadNumbers(text) is [var x, var y, var width, var height] ? SKRect.Create(x, y, width, height)
            : throw new XmlException("the viewBox needs four numbers");
    }

    private static float[] ReadNumbers(string text)
        => [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
}
