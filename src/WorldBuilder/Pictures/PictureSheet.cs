/*
 * Lays built pictures out in rows on one PNG, each at its size in the game with its name below.
 * Draw takes sizes and image files from pictures.json in the output folder, so the pictures must
 * have been built there first. Arrange works out all places before anything is drawn, because the
 * bitmap needs its full height when it is made.
 */
using System.Text.Json;
using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>Draws finished pictures side by side, at playing size and with their names, for people to look at.</summary>
public static class PictureSheet
{
    private const int Width = 1500;
    private const int Gap = 24;
    private const int LabelHeight = 18;
    private const int LargestSide = 700;

    public static void Draw(string output, string file, IEnumerable<Picture> pictures)
    {
        var entries = JsonSerializer.Deserialize<SortedDictionary<string, PictureEntry>>(
            File.ReadAllBytes(Path.Combine(output, "pictures.json")))!;
        // Ordinal order does not depend on the culture. A name without an entry in pictures.json
        // throws here, before the file is created.
        var (places, height) = Arrange(pictures.Select(picture => picture.Name).Order(StringComparer.Ordinal).Select(name => (name, entries[name])));

        using var bitmap = new SKBitmap(Width, height);
        using (var canvas = new SKCanvas(bitmap))
        using (var typeface = ReadFont(output))
        using (var font = new SKFont(typeface, 13))
        using (var ink = new SKPaint { Color = new SKColor(0xff6b5a4d), IsAntialias = true })
        {
            canvas.Clear(new SKColor(0xfffbe7cf));
            foreach (var (name, entry, place) in places)
            {
                using var picture = SKImage.FromEncodedData(Path.Combine(output, entry.File));
                canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                canvas.DrawText(name, place.Left, place.Bottom + LabelHeight - 4, SKTextAlign.Left, font, ink);
            }
        }
        using var stream = File.Create(file);
        bitmap.Encode(stream, SKEncodedImageFormat.Png, 100);
    }

    private static SKTypeface ReadFont(string output)
    {
        var fonts = JsonSerializer.Deserialize<string[]>(File.ReadAllBytes(Path.Combine(output, "fonts.json")))!;
        return fonts.Length > 0 ? SKTypeface.FromFile(Path.Combine(output, fonts[0])) : SKTypeface.CreateDefault();
    }

    /// <summary>Fills rows from left to right, each picture standing on its row's ground.</summary>
    private static (List<(string, PictureEntry, SKRect)> Places, int Height) Arrange(IEnumerable<(string Name, PictureEntry Entry)> pictures)
    {
        var places = new List<(string, PictureEntry, SKRect)>();
        var row = new List<(string Name, PictureEntry Entry, SKSize Size)>();
        float x = Gap, y = Gap;
        foreach (var (name, entry) in pictures)
        {
            // The longer side is capped at 700: 400 x 200 at 200 pixels per unit gives 0.5, so 200
            // x 100, but 1000 x 500 at 100 gives 0.7, so 700 x 350.
            var scale = Math.Min(Piece.PixelsPerUnit / entry.PixelsPerUnit, (float)LargestSide / Math.Max(entry.Width, entry.Height));
            var size = new SKSize(entry.Width * scale, entry.Height * scale);
            // Seven pixels a letter is an estimate that leaves room for a long name under a narrow
            // picture. EndRow must step by the same width.
            var room = Math.Max(size.Width, name.Length * 7) + Gap;
            // The count check keeps a first item that is too wide from ending an empty row.
            if (x + room > Width && row.Count > 0) EndRow();
            row.Add((name, entry, size));
            x += room;
        }
        EndRow();
        return (places, (int)y + Gap);

        void EndRow()
        {
            // With no pictures the tallest counts as 0, where Max alone would throw: y goes from
            // 24 to 66 and the sheet is 90 high.
            var ground = y + row.Select(item => item.Size.Height).DefaultIfEmpty().Max();
            x = Gap;
            foreach (var (name, entry, size) in row)
            {
                places.Add((name, entry, SKRect.Create(x, ground - size.Height, size.Width, size.Height)));
                x += Math.Max(size.Width, name.Length * 7) + Gap;
            }
            y = ground + LabelHeight + Gap;
            x = Gap;
            row.Clear();
        }
    }
}
