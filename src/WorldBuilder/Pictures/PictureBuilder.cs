/*
 * Draws pictures in parallel and writes an index of their measures. Build passes each picture to
 * the cache, which calls Draw only if the file has to be made; the entry that Draw returns is
 * remembered there as JSON, so a kept picture reaches the index without being drawn. The threads
 * share only the cache and a concurrent dictionary, and the index is written once all of them are
 * done.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using SkiaSharp;
using WorldBuilder.Cache;

namespace WorldBuilder.Pictures;

/// <summary>Draws each picture into a PNG and lists them all, by name, in pictures.json.</summary>
public static class PictureBuilder
{
    /// <summary>PNG pixels per world pixel: sharp on screens with many pixels, and when a room is shown larger.</summary>
    private const int Detail = 2;

    /// <summary>The longest side of a picture, in units.</summary>
    public const float LargestSide = Platform.Texture2D.LargestSide / (Detail * Piece.PixelsPerUnit);

    // Clear pixels around a trimmed picture keep its edges smooth when it turns.
    private const int Margin = 2;

    /// <summary>
    /// Leaves Border and Place out of an entry when they are null.
    /// </summary>
    private static readonly JsonSerializerOptions s_json = new()
    {
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
    };

    public static BuildCache Build(IReadOnlyCollection<Picture> pictures, string output)
    {
        var cache = new BuildCache(output, "pictures", BuildCache.Makers);
        var entries = new ConcurrentDictionary<string, JsonElement>();
        // Large pictures first, so that no core is left alone with a wall at the end.
        Parallel.ForEach(pictures.OrderByDescending(picture => picture.Piece.Art.HasFixedEdges), picture =>
        {
            var entry = cache.Make(picture.File, picture.Fingerprint, path => JsonSerializer.Serialize(Draw(picture, path), s_json));
            entries[picture.Name] = JsonSerializer.Deserialize<JsonElement>(entry);
        });
        // This has to follow the loop, as it deletes the files of an earlier build that were not
        // asked for in this one.
        cache.Finish();
        // Threads finish in any order; sorting gives the same index for the same pictures.
        var index = new SortedDictionary<string, JsonElement>(entries, StringComparer.Ordinal);
        File.WriteAllText(Path.Combine(output, "pictures.json"), JsonSerializer.Serialize(index, new JsonSerializerOptions { WriteIndented = true }));
        return cache;
    }

    private static PictureEntry Draw(Picture picture, string path)
    {
        var art = picture.Piece.Art;
        var bounds = art.Bounds;
        var scale = picture.Piece.Scale * Detail;
        var margin = art.HasFixedEdges ? 0 : Margin;
        // The 0.01 takes up rounding errors of floats: 100.004 becomes 100 pixels, not 101.
        var width = (int)MathF.Ceiling(bounds.Width * scale - 0.01f) + 2 * margin;
        var height = (int)MathF.Ceiling(bounds.Height * scale - 0.01f) + 2 * margin;

        using (var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)))
        {
            using (var canvas = new SKCanvas(bitmap))
            {
                // The margin is moved before scaling, so it counts in PNG pixels; the last move is
                // in the art's own units and brings its upper left corner to the margin.
                canvas.Translate(margin, margin);
                canvas.Scale(scale);
                canvas.Translate(-bounds.Left, -bounds.Top);
                art.Draw(canvas);
            }
            // The file is closed before this method returns, as the cache then moves it into
            // place.
            using var file = File.Create(path);
            bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
            Platform.PictureSquares.Append(bitmap, file);
        }

        // A joint is already in drawing units; a fraction counts from the lower edge, hence the
        // subtraction from Bottom.
        var pivot = picture.Joint ?? new SKPoint(
            bounds.Left + bounds.Width * picture.Pivot.X, bounds.Bottom - bounds.Height * picture.Pivot.Y);
        // The margin counts in the fractions: art 100 wide at scale 2 gives 204 pixels, so a pivot
        // at its left edge is 2 / 204 = 0.0098, not 0. A border side of 5 becomes 5 * 2 + 2 = 12.
        return new PictureEntry
        {
            File = picture.File,
            Width = width,
            Height = height,
            Pivot =
            [
                MathF.Round(((pivot.X - bounds.Left) * scale + margin) / width, 4),
                MathF.Round(1 - ((pivot.Y - bounds.Top) * scale + margin) / height, 4),
            ],
            PixelsPerUnit = Piece.PixelsPerUnit * Detail,
            Border = picture.Border.Length == 0 ? null : [.. picture.Border.Select(side => side * Detail + margin)],
            Place = picture.Origin is { } origin ? Place(pivot - origin, picture.Piece.Scale) : null,
        };
    }

    /// <summary>
    /// Detail plays no part here, so places stay the same if the PNGs get finer. The minus turns y
    /// upwards.
    /// </summary>
    private static float[] Place(SKPoint fromOrigin, float scale)
        => [MathF.Round(fromOrigin.X * scale / Piece.PixelsPerUnit, 4), MathF.Round(-fromOrigin.Y * scale / Piece.PixelsPerUnit, 4)];
}
