using SkiaSharp;

namespace Desktop;

/// <summary>Gives a window something to draw on and brings it to the screen.</summary>
internal interface IWindowPainter : IDisposable
{
    /// <summary>Null when drawing this way no longer works.</summary>
    SKCanvas? Begin(int width, int height);

    void Finish();

    SKImage TakePicture();

    void Show();
}
