using SkiaSharp;

namespace Desktop;

/// <summary>Gives a window something to draw on and brings it to the screen.</summary>
internal interface IWindowPainter : IDisposable
{
    /// <summary>Draws the stage; false when drawing this way no longer works.</summary>
    bool Draw(int width, int height);

    SKImage TakePicture();

    /// <param name="isLost">The window no longer holds what it showed last.</param>
    void Show(bool isLost);
}
