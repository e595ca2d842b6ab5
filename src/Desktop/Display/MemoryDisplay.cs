/*
 * Draws the stage into one MemoryFrame, which the first DrawFrame makes and later ones reuse until
 * Resize or Dispose lets it go.
 */
using SkiaSharp;

namespace Desktop;

/// <summary>A display that nobody sees: for tests, and for machines without a screen.</summary>
internal sealed class MemoryDisplay : IDisplay
{
    private MemoryFrame? _frame;

    public int MostFrames => int.MaxValue;

    public void Follow(Stage stage)
    {
    }

    public void ReadEvents(Stage stage)
    {
    }

    public void WaitForEvents()
    {
    }

    public bool DrawFrame(Stage stage)
    {
        // With height 0 the frame's bands would be (0 + 23) / 24 = 0 rows high, and its
        // constructor divides by that.
        if (stage.Screen.Width <= 0 || stage.Screen.Height <= 0) return false;

        StageRenderer.Draw(_frame ??= new MemoryFrame(stage.Screen.Width, stage.Screen.Height));
        return true;
    }

    /// <summary>
    /// Needs a DrawFrame that returned true since the last Resize; before that there is no frame.
    /// </summary>
    public SKImage TakePicture() => SKImage.FromBitmap(_frame!.Pixels);

    public void ShowFrame()
    {
    }

    public void Resize(Stage stage, int width, int height)
    {
        stage.Screen.Resize(width, height);
        // A frame's bitmap and bands are cut for one size, so the next DrawFrame makes another.
        Dispose();
    }

    public void Dispose()
    {
        _frame?.Dispose();
        _frame = null;
    }
}
