using SkiaSharp;

namespace Platform;

/// <summary>
/// A picture that the stage is painted into without a graphics card. It remembers what each of its cells shows and paints
/// only those that are to show something else; when they are many, all cores help, each on some rows.
/// </summary>
public sealed class MemoryFrame : IDisposable
{
    /// <summary>Waking other cores costs more than painting fewer cells than this.</summary>
    private const int FewestCellsToShare = 64;

    private readonly FrameBand[] _bands;
    private readonly List<SKRectI> _changed = [];
    private readonly Action<int> _paintBand;

    public MemoryFrame(int width, int height)
    {
        Pixels = Texels.MakeBitmap(width, height);
        _bands = new FrameBand[(height + FrameBand.Height - 1) / FrameBand.Height];
        for (var i = 0; i < _bands.Length; i++) _bands[i] = new FrameBand(Pixels, i * FrameBand.Height);
        _paintBand = band => _bands[band].Paint(Shapes);
    }

    public SKBitmap Pixels { get; }

    /// <summary>The parts that the last drawing has painted anew.</summary>
    public IReadOnlyList<SKRectI> Changed => _changed;

    /// <summary>What the next <see cref="Paint"/> is to show.</summary>
    internal ShapeList Shapes { get; } = new();

    /// <summary>Has the next drawing paint everything.</summary>
    public void Forget()
    {
        foreach (var band in _bands) band.Forget();
    }

    public void Dispose()
    {
        foreach (var band in _bands) band.Dispose();
        Pixels.Dispose();
    }

    internal void Paint()
    {
        var shapes = Shapes.All;
        for (var i = 0; i < shapes.Length; i++)
        {
            ref readonly var shape = ref shapes[i];
            if (shape.IsMask) continue;

            for (var band = shape.Box.Top / FrameBand.Height; band <= (shape.Box.Bottom - 1) / FrameBand.Height; band++) _bands[band].Add(shape, i);
        }

        _changed.Clear();
        var cells = 0;
        foreach (var band in _bands) cells += band.FindChanges(_changed);

        if (cells >= FewestCellsToShare) Parallel.For(0, _bands.Length, _paintBand);
        else for (var i = 0; i < _bands.Length; i++) _paintBand(i);

        Shapes.Clear();
    }
}
