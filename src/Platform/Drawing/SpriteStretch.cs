namespace Platform;

/// <summary>Fills a larger or smaller surface with a sprite: its borders keep their width, the middle is stretched or repeated.</summary>
internal static class SpriteStretch
{
    /// <summary>Along one side; a longer row of tiles is stretched instead.</summary>
    private const int MostTiles = 64;

    public static void Draw(DrawBuffer buffer, Sprite sprite, in SpriteShape shape, Vector2 size, bool tiled, Color color)
    {
        if (size.x == 0 || size.y == 0) return;

        Span<Piece> columns = stackalloc Piece[MostTiles + 2];
        Span<Piece> rows = stackalloc Piece[MostTiles + 2];
        var rect = sprite.Rect;
        columns = columns[..Cut(columns, size.x * sprite.PixelsPerUnit, rect.width, sprite.Border.x, sprite.Border.z, tiled)];
        rows = rows[..Cut(rows, size.y * sprite.PixelsPerUnit, rect.height, sprite.Border.y, sprite.Border.w, tiled)];

        foreach (ref readonly var row in rows)
        {
            foreach (ref readonly var column in columns)
            {
                var pixels = new Rect(rect.x + column.Pixel, rect.y + row.Pixel, column.PixelLength, row.PixelLength);
                buffer.AddQuad(
                    shape.At(column.From, row.From), shape.At(column.From, row.To),
                    shape.At(column.To, row.To), shape.At(column.To, row.From),
                    pixels, color);
            }
        }
    }

    /// <summary>Cuts one side into pieces and returns their number.</summary>
    /// <param name="pieces">Takes the pieces.</param>
    /// <param name="length">To be filled, in pixels of the picture.</param>
    /// <param name="pixels">The picture's own length.</param>
    /// <param name="low">Border at the lower or left end, in pixels.</param>
    /// <param name="high">Border at the other end.</param>
    /// <param name="tiled">Whether the middle is repeated.</param>
    private static int Cut(Span<Piece> pieces, float length, float pixels, float low, float high, bool tiled)
    {
        length = MathF.Abs(length);
        var squeeze = low + high > length ? length / (low + high) : 1;
        var lowEnd = low * squeeze;
        var highStart = length - high * squeeze;
        var middle = pixels - low - high;
        var count = 0;

        if (low > 0) pieces[count++] = new Piece(0, lowEnd / length, 0, low);
        if (highStart > lowEnd && middle > 0)
        {
            var tiles = tiled ? (highStart - lowEnd) / middle : 1;
            if (tiles > MostTiles) tiles = 1;
            var step = (highStart - lowEnd) / tiles;
            for (var i = 0; i < tiles; i++)
            {
                // The last tile may be cut.
                var part = MathF.Min(tiles - i, 1);
                var from = lowEnd + i * step;
                pieces[count++] = new Piece(from / length, (from + part * step) / length, low, middle * part);
            }
        }

        if (high > 0) pieces[count++] = new Piece(highStart / length, 1, pixels - high, high);
        return count;
    }

    /// <summary>From and to as fractions of the surface; the part of the picture in pixels.</summary>
    private readonly record struct Piece(float From, float To, float Pixel, float PixelLength);
}
