using SkiaSharp;

namespace Desktop;

/// <summary>A display that nobody sees: for tests, and for machines without a screen.</summary>
internal sealed class MemoryDisplay : IDisplay
{
    private SKSurface? _surface;

    public void ReadEvents(Stage stage)
    {
    }

    public void WaitForEvents()
    {
    }

    public SKSurface BeginFrame(Stage stage) =>
        _surface ??= SKSurface.Create(new SKImageInfo(stage.Screen.Width, stage.Screen.Height, SKColorType.Rgba8888, SKAlphaType.Premul));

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
        _surface?.Dispose();
        _surface = null;
    }
}
