using System.Text.Json.Serialization;
using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>One picture to be made, as its recipe describes it.</summary>
/// <param name="Group">The recipe file it stands in, without its kind: "food", "things/toys".</param>
/// <param name="Pivot">The point it turns around and stands by: a fraction of what is to be seen, from the lower left.</param>
/// <param name="Joint">Or, for a part of a drawing, that point in drawing units.</param>
/// <param name="Origin">Where the drawing of a part has its middle of the lower edge, in drawing units.</param>
/// <param name="Border">World pixels that stay unstretched: left, bottom, right, top.</param>
public sealed record Picture(
    string Name, string Group, Piece Piece, SKPoint Pivot, SKPoint? Joint, SKPoint? Origin, float[] Border)
{
    public string File => $"pictures/{Name}.png";

    public string Fingerprint => $"{Piece.Fingerprint}|{Pivot}|{Joint}|{Origin}|{string.Join(',', Border)}";
}

/// <summary>What pictures.json says of a picture. Sizes and borders are in pixels of the PNG.</summary>
public sealed record PictureEntry
{
    [JsonPropertyName("file")] public required string File { get; init; }
    [JsonPropertyName("width")] public required int Width { get; init; }
    [JsonPropertyName("height")] public required int Height { get; init; }

    /// <summary>A fraction of the size, from the lower left.</summary>
    [JsonPropertyName("pivot")] public required float[] Pivot { get; init; }

    [JsonPropertyName("pixelsPerUnit")] public required float PixelsPerUnit { get; init; }

    /// <summary>Left, bottom, right, top; left out when the picture is not stretched.</summary>
    [JsonPropertyName("border")] public float[]? Border { get; init; }

    /// <summary>For a part: where its pivot stands in the whole drawing, in units from the middle of its lower edge.</summary>
    [JsonPropertyName("place")] public float[]? Place { get; init; }
}
