using SkiaSharp;

namespace Desktop;

/// <summary>Where the player sees the stage, and where the stage hears of the player: a window, or memory alone.</summary>
internal interface IDisplay : IDisposable
{
    /// <summary>Hands on what the player did since the last call.</summary>
    void ReadEvents(Stage stage);

    /// <summary>Rests until something happens, or for a moment.</summary>
    void WaitForEvents();

    /// <summary>The canvas of the next frame, of the size that <see cref="Stage.Screen"/> has; null when nobody can see it.</summary>
    SKCanvas? BeginFrame(Stage stage);

    /// <summary>The frame has been drawn; it can be looked at, but is not on the screen yet.</summary>
    void FinishFrame();

    /// <summary>What the finished frame shows.</summary>
    SKImage TakePicture();

    void ShowFrame();

    /// <summary>As if the player had pulled at the window's edge.</summary>
    void Resize(Stage stage, int width, int height);
}
