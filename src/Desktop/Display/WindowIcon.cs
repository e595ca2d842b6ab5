using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>The game's picture in the title bar and the task list: the one that stands for it on the page of games.</summary>
internal static unsafe class WindowIcon
{
    private const int Size = 64;

    public static void Set(SDL_Window* window, Stage stage)
    {
        using var picture = SKBitmap.Decode(Path.Combine(stage.Resources.Folder!, ShippedCatalogue.FolderName, PictureStore.FolderName, $"{stage.Device.PackageId}-icon.png"));
        using var pixels = picture?.Resize(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        if (pixels is null) return;

        var icon = SDL_CreateSurfaceFrom(Size, Size, SDL_PIXELFORMAT_RGBA32, pixels.GetPixels(), pixels.RowBytes);
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }
}
