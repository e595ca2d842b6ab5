/*
 * Photographs the room in shots 480 pixels wide with a camera of its own, and pastes them side by
 * side, row below row, into one bitmap that becomes a PNG. One render texture and one texture
 * serve all shots, so each must be pasted before the next is rendered.
 */
using System.Runtime.InteropServices;
using Framework.Core.Managers;
using SkiaSharp;

namespace Desktop;

/// <summary>The present room from end to end in one picture. A wide room is broken into rows, as a long line of text is.</summary>
internal static class Overview
{
    private const int PixelsPerUnit = 64;
    private const int LongestRow = 1920;
    private const int Gap = 12;

    // All that one shot sees is unpacked at once.
    private const int ShotWidth = 480;

    public static byte[] TakePng()
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room || Camera.Main is not { } main) throw new ScriptFailure("There is no room to take a picture of.");

        var length = (room.RightLimit - room.LeftLimit) * PixelsPerUnit;
        // A room 50 units long makes 3200 pixels, hence 2 rows of 1600 each.
        var rows = (int)MathF.Ceiling(length / LongestRow);
        var (width, height) = ((int)(length / rows), (int)((room.UpperLimit - room.LowerLimit) * PixelsPerUnit));

        using var shot = new RenderTexture(ShotWidth, height);
        var texels = new Texture2D(ShotWidth, height, mipmaps: false);

        // Too large to be left to the collector: a bitmap's memory goes back at once.
        using var whole = new SKBitmap(width, rows * (height + Gap) - Gap, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        whole.Erase(SKColors.Empty);
        // Half the height in units, as an orthographic camera counts it, keeps the scale at 64
        // pixels per unit.
        var camera = new GameObject(nameof(Overview)).Add<Camera>();
        (camera.Target, camera.OrthographicSize) = (shot, height / 2f / PixelsPerUnit);
        (camera.Background, camera.NearPlane, camera.FarPlane) = (main.Background, main.NearPlane, main.FarPlane);
        for (var i = 0; i < rows; i++)
        {
            // The last shot may reach past the row: at a width of 1600 it starts at 1440, and
            // Paste keeps 160 of its columns.
            for (var x = 0; x < width; x += ShotWidth)
            {
                // The camera looks at the middle of a shot: the first lies 240 pixels, or 3.75
                // units, right of the room's left limit.
                var middle = room.LeftLimit + (i * width + x + ShotWidth / 2f) / PixelsPerUnit;
                camera.Transform.Position = new Vector3(middle, room.LowerLimit + camera.OrthographicSize, main.Transform.Position.z);
                camera.Render();
                shot.CopyTo(texels, 0, 0);
                Paste(texels, whole, x, i * (height + Gap));
            }
        }

        Object.DestroyNow(camera.GameObject);
        Object.DestroyNow(texels);
        using var pixels = whole.PeekPixels();
        using var png = pixels.Encode(SKEncodedImageFormat.Png, 100)!;
        return png.ToArray();
    }

    private static void Paste(Texture2D shot, SKBitmap whole, int left, int top)
    {
        var target = MemoryMarshal.Cast<byte, Color32>(whole.GetPixelSpan());
        var columns = Math.Min(shot.Width, whole.Width - left);
        for (var y = 0; y < shot.Height; y++)
        {
            // The texture's rows run from the bottom up and the bitmap's from the top down, so y =
            // 0 takes the texture's last row.
            shot.Pixels.Slice((shot.Height - 1 - y) * shot.Width, columns).CopyTo(target[((top + y) * whole.Width + left)..]);
        }
    }
}
