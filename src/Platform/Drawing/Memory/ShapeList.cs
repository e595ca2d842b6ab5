/*
 * Turns the items of each camera view into FrameShapes in canvas pixels, each with a box clipped
 * to the view and a mark made from what decides its look. AddView sets the matrix and the view
 * that the other methods rely on, adds the background and then goes through the items in order,
 * sending them to AddText or AddSurfaces; both start a shape with TryStart and fill in the last
 * one of the list. The shapes of masks go into the same list, ahead of the first shape they cut.
 * MemoryFrame reads the list when it paints and then calls Clear.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Platform;

/// <summary>Lays what cameras have gathered out on a frame in memory, hindmost first.</summary>
internal sealed class ShapeList
{
    /// <summary>Corners are rounded to such parts of a pixel, so that neighbours agree on the edge between them.</summary>
    private const float Grid = 64;

    /// <summary>Pixels by which a corner may lie beside the place where a parallelogram would have it.</summary>
    private const float Tolerance = 0.05f;

    private readonly GrowingList<FrameShape> _shapes = new();
    /// <summary>
    /// Holds the cuts of the current view by mask number, so that the shapes of their masks are
    /// added only once.
    /// </summary>
    private readonly Dictionary<int, FrameShape> _cuts = [];
    private SKMatrix _toCanvas;
    private SKRectI _view;

    public Span<FrameShape> All => _shapes.Items;

    /// <summary>
    /// A shape's Text is one above the index here, so this list and the shapes must be cleared
    /// together.
    /// </summary>
    public List<(DrawnText Text, SKMatrix ToCanvas)> Texts { get; } = [];

    public void Clear()
    {
        _shapes.Clear();
        Texts.Clear();
    }

    /// <summary>
    /// The box is not clipped here, so it must already lie inside the frame.
    /// </summary>
    public void AddBackground(SKRectI box, SKColor color)
    {
        if (box.Width <= 0 || box.Height <= 0) return;

        _shapes.Add() = new FrameShape { Box = box, Color = Parts((uint)color), Replaces = true, Mark = Mark.Join(MarkOf(box), (uint)color) };
    }

    public void AddView(in CameraView view, DrawBuffer buffer, MaskStack masks)
    {
        _toCanvas = view.ToCanvas;
        _view = SKRectI.Round(view.Target);
        // Cuts point to mask shapes laid out with the former view's matrix, so they cannot be used
        // again.
        _cuts.Clear();
        AddBackground(_view, StageDrawing.ToSkia(view.Camera.Background));
        foreach (ref readonly var item in buffer.Items.Items)
        {
            // Such an item is not shown itself, but CutOf can still add it as part of a mask's
            // shape.
            if (item.Mask < 0) continue;

            var cut = item.Mask == 0 ? new FrameShape { Mark = MarkOf(_view) } : CutOf(item.Mask, buffer, masks);
            if (item.Text > 0) AddText(item, buffer.Texts[item.Text - 1], cut);
            else AddSurfaces(item, buffer.Vertices, cut);
        }
    }

    /// <summary>What all shapes with this cut have in common. The shapes of its masks are added when it is first met.</summary>
    private FrameShape CutOf(int number, DrawBuffer buffer, MaskStack masks)
    {
        if (_cuts.TryGetValue(number, out var known)) return known;

        var cut = masks.Cut(number);
        var first = _shapes.Count;
        // Takes the set bits from the lowest up, clearing one each time: 10 gives masks 1 and 3.
        for (var left = cut.Masks; left != 0; left &= left - 1)
        {
            ref readonly var held = ref masks[BitOperations.TrailingZeroCount(left)];
            var common = new FrameShape { Cutoff = held.Mask.CutoffTable, Mark = Mark.Join(0, held.Mask.AlphaCutoff, 0) };
            foreach (ref readonly var item in buffer.Items.Items[held.Shape]) AddSurfaces(item, buffer.Vertices, common);
        }

        var mark = Mark.Join(MarkOf(_view), cut.KeepsInside ? 1u : 2u);
        // Joining the marks of its masks makes a shape's mark change when a mask moves, even if
        // the shape itself stays.
        foreach (ref readonly var mask in All[first..]) mark = Mark.Join(mark, mask.Mark);
        // The mask shapes lie in one unbroken stretch, since nothing else is added meanwhile. A
        // count of 0 means that none is in view; TryStart then refuses shapes that show only
        // inside.
        return _cuts[number] = new FrameShape { FirstMask = first, MaskCount = _shapes.Count - first, KeepsInside = cut.KeepsInside, Mark = mark };
    }

    private void AddText(in DrawItem item, in DrawnText text, in FrameShape common)
    {
        var place = text.Place;
        var reach = _toCanvas.MapRect(new SKRect(item.Left, item.Bottom, item.Right, item.Top));
        // Accents and slanted letters stick out of their lines.
        var spare = MathF.Min(reach.Width, reach.Height) / 2 + 2;
        reach.Inflate(spare, spare);
        if (!TryStart(common, reach)) return;

        // The matrix is stored with the text because the next view replaces it.
        Texts.Add((text, _toCanvas));
        ref var shape = ref _shapes.Last;
        shape.Text = Texts.Count;
        var clip = text.Clip ?? default;
        foreach (var (a, b) in (ReadOnlySpan<(float, float)>)
        [
            (place.M11, place.M12), (place.M21, place.M22), (place.M41, place.M42), (clip.x, clip.y), (clip.width, clip.height),
            (_toCanvas.ScaleX, _toCanvas.SkewX), (_toCanvas.TransX, _toCanvas.TransY),
        ]) shape.Mark = Mark.Join(shape.Mark, a, b);
        // Changed letters reach the mark only through the layout's Edition.
        shape.Mark = Mark.Join(Mark.Join(shape.Mark, text.Argb), text.Layout.Edition);
    }

    private void AddSurfaces(in DrawItem item, VertexList vertices, in FrameShape common)
    {
        var indices = vertices.Indices.AsSpan(item.FirstIndex, item.IndexCount);
        for (var i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (item.FirstVertex + indices[i], item.FirstVertex + indices[i + 1], item.FirstVertex + indices[i + 2]);
            // The four corners of a quad must follow each other from a. If they form a
            // parallelogram, one shape stands for both triangles and the second three indices are
            // skipped; otherwise each triangle is added by itself.
            var isWhole = item.HasOnlyQuads && i % 6 == 0 && IsParallelogram(vertices.Points.AsSpan(a, 4));
            AddSurface(item, vertices, a, b, c, isWhole ? c + 1 : c, common);
            if (isWhole) i += 3;
        }
    }

    /// <summary>
    /// In a parallelogram both diagonals share their middle, so the sum is zero. A corner that is
    /// off by 0.001 at a scale of 100 lies 0.1 pixels away, which is too much.
    /// </summary>
    private bool IsParallelogram(ReadOnlySpan<SKPoint> corners) =>
        (corners[0] + corners[2] - corners[1] - corners[3]).Length * (MathF.Abs(_toCanvas.ScaleX) + MathF.Abs(_toCanvas.SkewX)) < Tolerance;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddSurface(in DrawItem item, VertexList vertices, int a, int b, int c, int d, in FrameShape common)
    {
        var points = vertices.Points;
        var worldX = Vector128.Create(points[a].X, points[b].X, points[c].X, points[d].X);
        var worldY = Vector128.Create(points[a].Y, points[b].Y, points[c].Y, points[d].Y);
        var x = Vector128.Round((worldX * _toCanvas.ScaleX + worldY * _toCanvas.SkewX + Vector128.Create(_toCanvas.TransX)) * Grid) / Grid;
        var y = Vector128.Round((worldX * _toCanvas.SkewY + worldY * _toCanvas.ScaleY + Vector128.Create(_toCanvas.TransY)) * Grid) / Grid;
        var (toB, toC) = (new SKPoint(x[1] - x[0], y[1] - y[0]), new SKPoint(x[2] - x[0], y[2] - y[0]));
        // Twice the area of the triangle, negative for one turning the other way. It is divided by
        // below, so zero, infinite and undefined values are turned away.
        var area = toB.X * toC.Y - toB.Y * toC.X;
        if (!float.IsNormal(area) || !TryStart(common, new SKRect(Lanes.Least(x), Lanes.Least(y), Lanes.Most(x), Lanes.Most(y)))) return;

        // How the differences from a to b and to c count in a step to the right and in one down.
        var (right, down) = (new SKPoint(toC.Y / area, -toB.Y / area), new SKPoint(-toC.X / area, toB.X / area));
        var (pixels, colors) = (vertices.Pixels, vertices.Colors);
        ref var shape = ref _shapes.Last;
        shape.X = x;
        shape.Y = y;
        shape.Blending = item.Blending;
        shape.Color = Parts(colors[a]);
        var (colorB, colorC) = (Parts(colors[b]) - shape.Color, Parts(colors[c]) - shape.Color);
        // With b 10 pixels to the right of a and c 20 below it, right is (0.1, 0) and down is (0,
        // 0.05); a blue 255 higher at b thus grows by 25.5 with each pixel across.
        shape.ColorRight = colorB * right.X + colorC * right.Y;
        shape.ColorDown = colorB * down.X + colorC * down.Y;

        var (pixelB, pixelC) = (pixels[b] - pixels[a], pixels[c] - pixels[a]);
        shape.U = new Slope(pixels[a].X, pixelB.X * right.X + pixelC.X * right.Y, pixelB.X * down.X + pixelC.X * down.Y);
        shape.V = new Slope(pixels[a].Y, pixelB.Y * right.X + pixelC.Y * right.Y, pixelB.Y * down.X + pixelC.Y * down.Y);
        // Must come after the slopes, which it reads and then scales to the chosen version.
        ChoosePicture(ref shape, item.Page!);

        // Starts from the mark of the cut, which TryStart copied in. The shift leaves the lowest
        // bit to the blending.
        var mark = Mark.Join(shape.Mark, item.Page!.Edition << 1 | (ulong)item.Blending);
        foreach (var corner in (ReadOnlySpan<int>)[a, b, c]) mark = Mark.Join(Mark.Join(mark, pixels[corner].X, pixels[corner].Y), colors[corner]);
        for (var i = 0; i < 4; i++) mark = Mark.Join(mark, x[i], y[i]);
        shape.Mark = mark;
    }

    /// <summary>Takes the largest version of the picture of which no texels are lost between the pixels.</summary>
    private static void ChoosePicture(ref FrameShape shape, PicturePage page)
    {
        // The picture stays empty, which the painter takes as plain colour.
        if (page == PicturePage.White) return;

        var (u, v) = (shape.U, shape.V);
        var step = MathF.Sqrt(MathF.Max(u.Right * u.Right + v.Right * v.Right, u.Down * u.Down + v.Down * v.Down));
        var halvings = 0;
        // If the product starts at 3, it goes to 1.5 and 0.75, so two halvings are made and the
        // slopes shrink to a quarter, starts included.
        for (; halvings < page.MostHalvings && step * DrawBuffer.ReducedScale > 1; step /= 2) halvings++;

        shape.Picture = page.Texels(halvings);
        shape.U = u * (1f / (1 << halvings));
        shape.V = v * (1f / (1 << halvings));
        (shape.WrapU, shape.WrapV) = (page.WrapU, page.WrapV);
    }

    /// <summary>Adds a shape unless nothing of it can show.</summary>
    private bool TryStart(in FrameShape common, SKRect reach)
    {
        // Rounds outwards to whole pixels, so that partly covered ones count: 3.7 to 9.2 becomes 3
        // to 10.
        var (left, right) = ((int)MathF.Max(reach.Left, _view.Left), (int)MathF.Ceiling(MathF.Min(reach.Right, _view.Right)));
        var (top, bottom) = ((int)MathF.Max(reach.Top, _view.Top), (int)MathF.Ceiling(MathF.Min(reach.Bottom, _view.Bottom)));
        if (left >= right || top >= bottom || common is { KeepsInside: true, MaskCount: 0 }) return false;

        ref var shape = ref _shapes.Add();
        // Copying comes first, as it overwrites the whole shape, box included.
        shape = common;
        shape.Box = new SKRectI(left, top, right, bottom);
        return true;
    }

    private static ulong MarkOf(SKRectI box) => Mark.Join(Mark.Join(0, box.Left, box.Top), box.Right, box.Bottom);

    /// <summary>
    /// The order is that of FrameShape.Color: 0x80FF4020 gives 32, 64, 255 and 128.
    /// </summary>
    private static Vector128<float> Parts(uint argb) => Vector128.Create((float)(byte)argb, (byte)(argb >> 8), (byte)(argb >> 16), argb >> 24);
}
