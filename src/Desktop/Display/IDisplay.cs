using SkiaSharp;

namespace Desktop;

/// <summary>Where the player sees the stage, and where the stage hears of the player: a window, or memory alone.</summary>
internal interface IDisplay : IDisposable
{
    /// <summary>How many frames a second it can show at an ease.</summary>
    int MostFrames { get; }

    /// <summary>The next game has it from now on, in the size that it has. Its last picture stays until the first one of that game.</summary>
    void Follow(Stage stage);

    /// <summary>Hands on what the player did since the last call.</summary>
    void ReadEvents(Stage stage);

    /// <summary>Rests until something happens, or for a moment.</summary>
    void WaitForEvents();

    /// <summary>Draws the stage, so that it can be looked at but is not on the screen yet. False when nobody can see it.</summary>
    bool DrawFrame(Stage stage);

    /// <summary>What the finished frame shows.</summary>
    SKImage TakePicture();

    void ShowFrame();

    /// <summary>As if the player had pulled at the window's edge.</summary>
    void Resize(Stage stage, int width, int height);
}
