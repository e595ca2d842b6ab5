/*
 * Keeps one strip of the frame up to date by repainting only cells whose look has changed. For
 * each frame, Add folds a shape's mark into the cells it touches, FindChanges compares the outcome
 * with the marks of the frame before and collects the differing runs, and Paint draws the added
 * shapes again within those runs. The calls must come in that order, since FindChanges resets the
 * wanted marks and Paint empties both lists. Shapes with masks are painted on a spare sheet and
 * blended in by the masks' coverage.
 */
using System.Numerics;
using SkiaSharp;

namespace Platform;

/// <summary>One row of cells of a <see cref="MemoryFrame"/>. A cell knows what it shows by the marks of all shapes on it.</summary>
internal sealed class FrameBand : IDisposable
{
    public const int Height = 24;

    private const int CellWidth = 64;

    private readonly SKRectI _area;
    private readonly BandSheet _frame;
    private readonly SKPaint _letters = new() { IsAntialias = true };
    private readonly List<int> _shapes = [];
    private readonly List<SKRectI> _changed = [];
    private readonly ulong[] _shown;
    private readonly ulong[] _wanted;

    // What is cut by masks is painted aside first, and so are the masks.
    private BandSheet? _layer;
    private BandSheet? _stencil;
    private byte[]? _inside;

    public FrameBand(SKBitmap frame, int top)
    {
        _area = new SKRectI(0, top, frame.Width, Math.Min(top + Height, frame.Height));
        _frame = new BandSheet(_area, frame);
        _shown = new ulong[(frame.Width + CellWidth - 1) / CellWidth];
        _wanted = new ulong[_shown.Length];
    }

    /// <summary>
    /// Zero also marks a cell without shapes, so cells that shapes touch next will differ, while
    /// one left empty will not.
    /// </summary>
    public void Forget() => Array.Clear(_shown);

    /// <summary>Takes a shape that reaches into this band, hindmost first.</summary>
    public void Add(in FrameShape shape, int number)
    {
        _shapes.Add(number);
        // Right is exclusive: a box from 60 to 128 touches cells 0 and 1, as 127 / 64 is 1. The
        // box must lie within the frame's width, or the index leaves the array. Joining depends on
        // order, so shapes that swap depth change the mark too.
        for (var cell = shape.Box.Left / CellWidth; cell <= (shape.Box.Right - 1) / CellWidth; cell++) _wanted[cell] = Mark.Join(_wanted[cell], shape.Mark);
    }

    /// <summary>Settles which cells the added shapes change, tells them as rectangles and returns their number.</summary>
    public int FindChanges(List<SKRectI> all)
    {
        var count = 0;
        for (var cell = 0; cell < _shown.Length; cell++)
        {
            if (_shown[cell] == _wanted[cell]) continue;

            // Neighbouring changes become one rectangle. The cell that ends the run is known to be
            // equal, so the outer loop may step past it.
            var first = cell;
            while (cell < _shown.Length && _shown[cell] != _wanted[cell]) cell++;
            _changed.Add(new SKRectI(first * CellWidth, _area.Top, Math.Min(cell * CellWidth, _area.Right), _area.Bottom));
            count += cell - first;
        }

        _wanted.CopyTo(_shown, 0);
        Array.Clear(_wanted);
        all.AddRange(_changed);
        return count;
    }

    public void Paint(ShapeList shapes)
    {
        foreach (var changed in _changed)
        {
            foreach (var number in _shapes)
            {
                ref readonly var shape = ref shapes.All[number];
                var part = SKRectI.Intersect(shape.Box, changed);
                if (part.Width <= 0) continue;

                if (shape.MaskCount == 0) Paint(shape, shapes, _frame, part);
                else PaintCut(shape, shapes, part);
            }
        }

        _changed.Clear();
        _shapes.Clear();
    }

    public void Dispose()
    {
        _frame.Dispose();
        _layer?.Dispose();
        _stencil?.Dispose();
        _letters.Dispose();
    }

    private void Paint(in FrameShape shape, ShapeList shapes, BandSheet sheet, SKRectI part)
    {
        if (shape.Text == 0)
        {
            ShapePainter.Paint(shape, sheet, part);
            return;
        }

        var (text, toCanvas) = shapes.Texts[shape.Text - 1];
        sheet.Canvas.Save();
        sheet.Canvas.ClipRect(SKRect.Create(part.Left, part.Top - _area.Top, part.Width, part.Height));
        // The canvas begins at the band's first row, so places in the frame move up by the band's
        // top, as the clip does.
        text.Draw(sheet.Canvas, toCanvas.PostConcat(SKMatrix.CreateTranslation(0, -_area.Top)), _letters);
        sheet.Canvas.Restore();
    }

    private void PaintCut(in FrameShape shape, ShapeList shapes, SKRectI part)
    {
        var inside = FindInside(shape, shapes, part);
        _layer ??= new BandSheet(_area);
        _layer.Clear(part);
        Paint(shape, shapes, _layer, part);
        for (var y = part.Top; y < part.Bottom; y++)
        {
            var painted = _layer.Row(y, part);
            var shown = _frame.Row(y, part);
            var row = inside.Slice((y - part.Top) * part.Width, part.Width);
            for (var x = 0; x < row.Length; x++)
            {
                var pixel = Weaken(painted[x], shape.KeepsInside ? row[x] : 255u - row[x]);
                // Colours are premultiplied: the frame keeps the share that the pixel's alpha
                // leaves over, none of it at 255 and all at 0.
                shown[x] = pixel + Weaken(shown[x], 255 - (pixel >> 24));
            }
        }
    }

    /// <summary>For each pixel of the part, row by row, how far it lies inside any of the shape's masks.</summary>
    private Span<byte> FindInside(in FrameShape shape, ShapeList shapes, SKRectI part)
    {
        _stencil ??= new BandSheet(_area);
        // One buffer serves all calls, packed to the part's width, so a result holds only until
        // the next call.
        var inside = (_inside ??= new byte[_area.Width * _area.Height]).AsSpan(0, part.Width * part.Height);
        inside.Clear();
        foreach (ref readonly var mask in shapes.All.Slice(shape.FirstMask, shape.MaskCount))
        {
            var common = SKRectI.Intersect(mask.Box, part);
            if (common.Width <= 0 || common.Height <= 0) continue;

            _stencil.Clear(common);
            ShapePainter.Paint(mask, _stencil, common);
            for (var y = common.Top; y < common.Bottom; y++)
            {
                var drawn = _stencil.Row(y, common);
                var row = inside[((y - part.Top) * part.Width + common.Left - part.Left)..];
                // Each mask adds its share of what is still uncovered. With 128 there and 128 from
                // the mask, 128 * 127 / 255 adds 63, which makes 191, so overlapping masks cannot
                // overflow the byte.
                for (var x = 0; x < drawn.Length; x++) row[x] += (byte)(mask.Cutoff![drawn[x] >> 24] * (255 - row[x]) / 255);
            }
        }

        return inside;
    }

    /// <summary>All four parts of a pixel times a share of 255.</summary>
    private static uint Weaken(uint pixel, uint share)
    {
        const uint everyOther = 0x00FF00FF;
        // Stretches 0 to 255 into 0 to 256, so that a full share leaves the pixel unchanged when
        // the products are divided by 256.
        share += share >> 7;
        return ((pixel & everyOther) * share >> 8 & everyOther) | ((pixel >> 8 & everyOther) * share & ~everyOther);
    }
}

/// <summary>Numbers that stand for a look: equal ones mean the same pixels.</summary>
internal static class Mark
{
    /// <summary>
    /// The added 1 lets a shape with mark 0 still change an empty cell's 0.
    /// </summary>
    public static ulong Join(ulong mark, ulong next) => BitOperations.RotateLeft((mark ^ next) * 0x9E3779B97F4A7C15, 29) + 1;

    public static ulong Join(ulong mark, float a, float b) => Join(mark, (ulong)BitConverter.SingleToUInt32Bits(a) << 32 | BitConverter.SingleToUInt32Bits(b));
}
