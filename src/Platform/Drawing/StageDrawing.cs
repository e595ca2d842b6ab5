using SkiaSharp;

namespace Platform;

/// <summary>All that one stage needs for drawing: its cameras, its unpacked pictures and the buffers that stay.</summary>
internal sealed class StageDrawing : IDisposable
{
    private static readonly SKPaint s_keepInside = new() { BlendMode = SKBlendMode.DstIn };
    private static readonly SKPaint s_keepOutside = new() { BlendMode = SKBlendMode.DstOut };

    private readonly DrawOrder _order = new();
    private readonly Batches _batches = new();
    private readonly VertexList _joined = new();
    private readonly List<Camera> _byDepth = [];
    private readonly SKPaint _letters = new() { IsAntialias = true };
    private readonly DrawBuffer _buffer;

    public StageDrawing() => _buffer = new DrawBuffer(Pages);

    public List<Camera> Cameras { get; } = [];

    public PicturePages Pages { get; } = new();

    /// <summary>How many pieces the last view went to the canvas in.</summary>
    public int BatchCount => _batches.All.Length;

    public void DrawAll(SKCanvas canvas, int width, int height)
    {
        _byDepth.Clear();
        foreach (var camera in Cameras)
        {
            if (!camera.IsActiveAndEnabled) continue;

            // Few cameras: placing each one keeps their order among equals.
            var place = _byDepth.Count;
            while (place > 0 && _byDepth[place - 1].Depth > camera.Depth) place--;
            _byDepth.Insert(place, camera);
        }

        foreach (var camera in _byDepth)
        {
            if (camera.Target.IsAlive()) camera.Render();
        }

        canvas.Clear(SKColors.Black);
        foreach (var camera in _byDepth)
        {
            if (!camera.Target.IsAlive()) Draw(camera, canvas, width, height);
        }
    }

    public void Draw(Camera camera, SKCanvas canvas, int width, int height)
    {
        var part = camera.PartOf(width, height);
        if (part.Width < 1 || part.Height < 1) return;

        var view = new CameraView(camera, part);
        Gather(view);

        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(part);
        canvas.Clear(ToSkia(camera.Background));
        canvas.SetMatrix(view.ToCanvas);
        foreach (ref readonly var batch in _batches.All)
        {
            if (batch.Mask == 0) HandOver(batch, canvas, view);
            else HandOverCut(batch, canvas, view);
        }

        canvas.Restore();
    }

    public void Dispose()
    {
        Pages.Clear();
        _letters.Dispose();
    }

    internal static SKColor ToSkia(Color color)
    {
        Color32 bytes = color;
        return new SKColor(bytes.r, bytes.g, bytes.b, bytes.a);
    }

    /// <summary>Copies what drawing needs out of the scenes; from here on nothing looks at them.</summary>
    private void Gather(in CameraView view)
    {
        _order.Collect(Stage.Current.Scenes);
        _buffer.Begin(view);
        _order.Draw(_buffer, view);
        if (Pages.HasRequests)
        {
            // New pictures turned up: unpack them all, then start again.
            Pages.Unpack(Stage.Current.Scenes);
            _buffer.Begin(view);
            _order.Draw(_buffer, view);
        }

        _batches.Arrange(_buffer.Items.Items, view.Area);
    }

    private void HandOver(in Batch batch, SKCanvas canvas, in CameraView view)
    {
        ref readonly var first = ref _buffer.Items[batch.FirstItem];
        if (first.Text > 0)
        {
            ref readonly var text = ref _buffer.Texts[first.Text - 1];
            canvas.Save();
            if (text.Clip is { } clip) canvas.ClipRect(new SKRect(clip.x, clip.y, clip.Max.x, clip.Max.y));
            text.Layout.Draw(canvas, text.Place, view.ToCanvas, text.Argb, _letters);
            canvas.Restore();
            return;
        }

        if (StageRenderer.GraphicsCard is null)
        {
            HandOverSingly(batch, canvas, view);
            return;
        }

        if (batch.FirstItem == batch.LastItem)
        {
            VertexDrawing.Draw(canvas, _buffer.Vertices, first, batch.Paint!);
            return;
        }

        _joined.Clear();
        for (var i = batch.FirstItem; i >= 0; i = _batches.Next(i)) _joined.Append(_buffer.Vertices, _buffer.Items[i]);
        VertexDrawing.Draw(canvas, _joined, new DrawItem { VertexCount = _joined.Count, IndexCount = _joined.IndexCount }, batch.Paint!);
    }

    /// <summary>In memory nothing is gained by large pieces.</summary>
    private void HandOverSingly(in Batch batch, SKCanvas canvas, in CameraView view)
    {
        for (var i = batch.FirstItem; i >= 0; i = _batches.Next(i))
        {
            ref readonly var item = ref _buffer.Items[i];
            if (PlainPictures.TryDraw(canvas, _buffer.Vertices, item, view.ToCanvas)) canvas.SetMatrix(view.ToCanvas);
            else VertexDrawing.Draw(canvas, _buffer.Vertices, item, batch.Paint!);
        }
    }

    /// <summary>Draws to a layer of its own, and takes away from it what the masks hide.</summary>
    private void HandOverCut(in Batch batch, SKCanvas canvas, in CameraView view)
    {
        var cut = _order.Masks.Cut(batch.Mask);
        canvas.SaveLayer();
        HandOver(batch, canvas, view);
        canvas.SaveLayer(cut.KeepsInside ? s_keepInside : s_keepOutside);
        for (var masks = cut.Masks; masks != 0; masks &= masks - 1)
        {
            ref readonly var mask = ref _order.Masks[System.Numerics.BitOperations.TrailingZeroCount(masks)];
            ref readonly var shape = ref _buffer.Items[mask.Shape];
            canvas.SaveLayer(mask.Mask.CutoffPaint);
            VertexDrawing.Draw(canvas, _buffer.Vertices, shape, shape.Paint!);
            canvas.Restore();
        }

        canvas.Restore();
        canvas.Restore();
    }
}

public sealed partial class Stage
{
    internal StageDrawing Drawing { get; } = new();
}
