using SkiaSharp;

namespace Desktop;

/// <summary>
/// A frame drawn in memory. The stage's drawing is only noted down at first; then all cores carry it out together, each
/// on some rows of the frame.
/// </summary>
internal sealed class MemoryFrame : IDisposable
{
    // More than there are cores, since some rows have more to show than others; the same everywhere, so that a frame
    // comes out the same on every machine.
    private const int BandCount = 24;

    private readonly SKPictureRecorder _recorder = new();
    private readonly SKSurface[] _bands;
    private readonly int _bandHeight;

    public MemoryFrame(int width, int height)
    {
        Pixels = new SKBitmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        _bandHeight = (height + BandCount - 1) / BandCount;
        _bands = new SKSurface[(height + _bandHeight - 1) / _bandHeight];
        for (var i = 0; i < _bands.Length; i++)
        {
            var top = i * _bandHeight;
            var info = Pixels.Info.WithSize(width, Math.Min(_bandHeight, height - top));
            _bands[i] = SKSurface.Create(info, Pixels.GetAddress(0, top), Pixels.RowBytes);
            _bands[i].Canvas.Translate(0, -top);
        }
    }

    public SKBitmap Pixels { get; }

    public SKCanvas Begin() => _recorder.BeginRecording(SKRect.Create(Pixels.Width, Pixels.Height));

    public void Finish()
    {
        using var drawing = _recorder.EndRecording();
        Parallel.ForEach(_bands, band => band.Canvas.DrawPicture(drawing));
    }

    public void Dispose()
    {
        foreach (var band in _bands) band.Dispose();
        _recorder.Dispose();
        Pixels.Dispose();
    }
}
