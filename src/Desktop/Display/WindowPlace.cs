using System.Text.Json;
using SDL;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Where the window lies on the desktop, in the desktop's own measure.</summary>
internal sealed class WindowPlace
{
    public const int LeastWidth = 320;
    public const int LeastHeight = 180;

    // The inside is as wide and high as this, wherever there is room.
    private const int Width = 16;
    private const int Height = 9;

    // At the sides and below.
    private const int Frame = 2;

    public int x;
    public int y;
    public int width;
    public int height;
    public bool isMaximized;
    public bool isFull;

    /// <summary>As large as the free part of the desktop allows.</summary>
    public static WindowPlace Largest()
    {
        var free = FreePart(SDL_GetPrimaryDisplay());
        var width = Math.Min(free.w, free.h * Width / Height);
        var height = width * Height / Width;
        return new WindowPlace { x = free.x + (free.w - width) / 2, y = free.y + (free.h - height) / 2, width = width, height = height };
    }

    /// <summary>Screens may have gone or shrunk since it was noted.</summary>
    public unsafe void KeepOnDesktop()
    {
        var area = new SDL_Rect { x = x, y = y, w = width, h = height };
        var free = FreePart(SDL_GetDisplayForRect(&area));
        // Smaller, it keeps its shape.
        var scale = Math.Min(1, Math.Min((double)free.w / width, (double)free.h / height));
        width = Math.Min(Math.Max((int)(width * scale), LeastWidth), free.w);
        height = Math.Min(Math.Max((int)(height * scale), LeastHeight), free.h);
        (x, y) = (Math.Clamp(x, free.x, free.x + free.w - width), Math.Clamp(y, free.y, free.y + free.h - height));
    }

    /// <summary>What task lists leave, and a title bar takes.</summary>
    private static unsafe SDL_Rect FreePart(SDL_DisplayID display)
    {
        // Some desktops don't tell of their own bars.
        var bars = SDL_GetCurrentVideoDriver() == "wayland" ? 84 : 40;
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(display, &free) || free.h <= 2 * bars) return new SDL_Rect { w = 1280, h = 720 };

        return new SDL_Rect { x = free.x + Frame, y = free.y + bars, w = free.w - 2 * Frame, h = free.h - bars - Frame };
    }
}

/// <summary>The window opens where the last one on the same folder was.</summary>
/// <param name="root">Of the player's <see cref="Storage"/>; without one nothing is remembered.</param>
internal sealed class WindowMemory(string? root)
{
    private string? File => root is null ? null : Path.Combine(Storage.CachesIn(root), "window.json");

    public WindowPlace Recall()
    {
        try
        {
            if (File is { } file && SafeFile.ReadText(file) is { } text && Json.Read<WindowPlace>(text) is { width: > 0, height: > 0 } place)
            {
                place.KeepOnDesktop();
                return place;
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            // As at the first start.
        }

        return WindowPlace.Largest();
    }

    public void Keep(WindowPlace place)
    {
        if (File is not { } file) return;

        try
        {
            SafeFile.Write(file, Json.Write(place));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The window's place is not remembered: {error.Message}");
        }
    }
}
