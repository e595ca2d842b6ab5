using SkiaSharp;

namespace Desktop;

/// <summary>A display that nobody sees: for tests, and for machines without a screen.</summary>
internal sealed class MemoryDisplay : IDisplay
{
    private MemoryFrame? _frame;

    public void ReadEvents(Stage stage)
    {
    }

    public void WaitForEvents()
    {
    }

    public SKCanvas BeginFrame(Stage stage) => (_frame ??= new MemoryFrame(stage.Screen.Width, stage.Screen.Height)).Begin();

    public void FinishFrame() => _frame!.Finish();

    public SKImage TakePicture() => SKImage.FromBitmap(_frame!.Pixels);

    public void ShowFrame()
    {
    }

    public void Resize(Stage stage, int width, int height)
    {
        stage.Screen.Resize(width, height);
        Dispose();
    }

    public void Dispose()
    {
        _frame?.Dispose();
        _frame = null;
    }
}
