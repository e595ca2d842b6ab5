using System.Buffers.Binary;
using SkiaSharp;

namespace Platform;

/// <summary>
/// A large picture in squares that are unpacked one by one, so that a wall takes the memory of what is in view, however
/// wide it is. They follow the whole picture in its file, where other programs do not look: a PNG for each square, row by
/// row from the top, then the length of each (0 for one that is clear), then a sign.
/// </summary>
public sealed class PictureSquares
{
    internal const int Side = 512;

    /// <summary>So far each square reaches into its neighbours: drawing mixes texels, the more the smaller it shows them.</summary>
    private const int Overlap = 8;

    /// <summary>Pictures up to this size on their longer side stay in one piece.</summary>
    private const int LargestWhole = 1024;

    private readonly PictureSquare?[] _squares;

    private PictureSquares(int width, int height)
    {
        (Columns, Rows) = ((width + Side - 1) / Side, (height + Side - 1) / Side);
        _squares = new PictureSquare?[Columns * Rows];
    }

    internal int Columns { get; }

    internal int Rows { get; }

    private static ReadOnlySpan<byte> Sign => "SQUARES1"u8;

    /// <summary>Null where the picture is clear.</summary>
    internal PictureSquare? this[int column, int row] => _squares[row * Columns + column];

    /// <summary>Adds the squares of a picture to its file, if it is a large one.</summary>
    public static void Append(SKBitmap picture, Stream file)
    {
        if (Math.Max(picture.Width, picture.Height) <= LargestWhole) return;

        using var whole = picture.PeekPixels();
        var layout = new PictureSquares(picture.Width, picture.Height);
        var lengths = new byte[layout._squares.Length * sizeof(int)];
        for (var i = 0; i < layout._squares.Length; i++)
        {
            using var square = whole.ExtractSubset(layout.AreaOf(i, picture.Width, picture.Height))!;
            if (IsClear(square)) continue;

            using var png = square.Encode(SKEncodedImageFormat.Png, 100)!;
            png.SaveTo(file);
            BinaryPrimitives.WriteInt32LittleEndian(lengths.AsSpan(i * sizeof(int)), (int)png.Size);
        }

        file.Write(lengths);
        file.Write(Sign);
    }

    /// <summary>The squares in a picture's file; null when it has none, or none that fit into it.</summary>
    internal static PictureSquares? Read(Texture2D picture, ReadOnlySpan<byte> file)
    {
        if (!file.EndsWith(Sign)) return null;

        var squares = new PictureSquares(picture.Width, picture.Height);
        var lengths = file.Length - Sign.Length - squares._squares.Length * sizeof(int);
        if (lengths < 0) return null;

        var end = lengths;
        for (var i = squares._squares.Length - 1; i >= 0; i--)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(file[(lengths + i * sizeof(int))..]);
            if (length < 0 || length > end) return null;

            end -= length;
            if (length > 0) squares._squares[i] = new PictureSquare(picture, squares.AreaOf(i, picture.Width, picture.Height), end..(end + length));
        }

        return squares;
    }

    internal void DropPages()
    {
        foreach (var square in _squares) square?.DropPage();
    }

    private static bool IsClear(SKPixmap square)
    {
        var texels = new Texels(square);
        for (var y = 0; y < texels.Height; y++)
        {
            for (var x = 0; x < texels.Width; x++)
            {
                if (texels[x, y] != 0) return false;
            }
        }

        return true;
    }

    private SKRectI AreaOf(int number, int width, int height) => SKRectI.Intersect(
        SKRectI.Inflate(SKRectI.Create(number % Columns * Side, number / Columns * Side, Side, Side), Overlap, Overlap),
        SKRectI.Create(width, height));
}

/// <param name="picture">What it is a part of.</param>
/// <param name="area">The texels that it holds, from the upper left of the picture.</param>
/// <param name="bytes">Where it stands in the picture's file.</param>
internal sealed class PictureSquare(Texture2D picture, SKRectI area, Range bytes) : IUnpackable
{
    /// <summary>Where the whole picture would begin on its page.</summary>
    public PagePlace Place { get; private set; }

    public void TakeOwnPage() =>
        Place = new PagePlace(new PicturePage(picture.UnpackImage(bytes, area.Width, area.Height), mipmaps: picture.HasMipmaps), -area.Left, -area.Top);

    public void DropPage()
    {
        Place.Page?.Dispose();
        Place = default;
    }
}
