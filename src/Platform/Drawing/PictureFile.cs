using SkiaSharp;

namespace Platform;

/// <summary>Reads PNG and JPEG files from places that may hold anything.</summary>
internal static class PictureFile
{
    private static ReadOnlySpan<byte> PngSign => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];

    private static ReadOnlySpan<byte> JpegSign => [0xFF, 0xD8, 0xFF];

    /// <summary>How pictures are laid out for drawing: in the order in which screens want them.</summary>
    public static SKImageInfo Unpacked(int width, int height) => new(width, height, SKColorType.Bgra8888, SKAlphaType.Premul);

    /// <summary>The size a file claims to have; false when it is no picture or too large to be one of ours.</summary>
    public static bool ReadHeader(byte[] bytes, out SKImageInfo info, out bool isPng)
    {
        using var codec = Open(bytes);
        info = codec?.Info ?? default;
        isPng = codec?.EncodedFormat == SKEncodedImageFormat.Png;
        return info is { Width: > 0 and <= Texture2D.LargestSide, Height: > 0 and <= Texture2D.LargestSide };
    }

    /// <summary>Unpacks the whole picture to where the target points; its size must fit.</summary>
    public static bool Decode(ReadOnlySpan<byte> bytes, SKPixmap target)
    {
        using var codec = Open(bytes);
        return codec?.GetPixels(target.Info, target.GetPixels(), target.RowBytes, SKCodecOptions.Default) == SKCodecResult.Success;
    }

    /// <summary>A soft grey tile: plainly not the picture, and nothing that frightens a child.</summary>
    public static void DrawStandIn(SKPixmap target)
    {
        // A surface draws premultiplied pixels only; this picture has no half-transparent ones, so both look the same.
        using var pixels = target.WithAlphaType(SKAlphaType.Premul);
        using var surface = SKSurface.Create(pixels);
        using var paint = new SKPaint { Color = new SKColor(0xC9, 0xCE, 0xD6) };
        surface.Canvas.Clear(SKColors.Transparent);
        var radius = Math.Min(target.Width, target.Height) / 5f;
        surface.Canvas.DrawRoundRect(0, 0, target.Width, target.Height, radius, radius, paint);
    }

    /// <summary>The drawing library would unpack a dozen other kinds, too, with whatever holes their readers have.</summary>
    private static SKCodec? Open(ReadOnlySpan<byte> bytes)
    {
        if (!bytes.StartsWith(PngSign) && !bytes.StartsWith(JpegSign)) return null;

        using var data = SKData.CreateCopy(bytes);
        return SKCodec.Create(data);
    }
}
