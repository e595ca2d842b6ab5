using SkiaSharp;

namespace Platform;

/// <summary>All that one stage needs for drawing: its cameras, its unpacked pictures and the buffers that stay.</summary>
internal sealed class StageDrawing : IDisposable
{
    /// <summary>Behind a curtain, no picture is begun later in a frame than this.</summary>
    private static readonly TimeSpan s_timeToUnpack = TimeSpan.FromMilliseconds(18);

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

    /// <summary>Those whose content is nowhere else.</summary>
    public HashSet<RenderTexture> TexturesOnCard { get; } = [];

    /// <summary>How many pieces the last view went to the canvas in.</summary>
    public int BatchCount => _batches.All.Length;

    public void DrawAll(SKCanvas canvas, int width, int height)
    {
        DrawTextures();
        canvas.Clear(SKColors.Black);
        foreach (var camera in _byDepth)
        {
            if (!camera.Target.IsAlive()) Draw(camera, canvas, width, height);
        }

        Pages.EndFrame();
    }

    public void DrawAll(MemoryFrame frame)
    {
        DrawTextures();
        // Whoever waits for loads wants the same in every run.
        var isCovered = Stage.Current is { Screen.IsCovered: true, WaitsForLoads: false };
        frame.Shapes.AddBackground(frame.Pixels.Info.Rect, SKColors.Black);
        foreach (var camera in _byDepth)
        {
            if (!camera.Target.IsAlive()) AddView(camera, frame, isCovered);
        }

        frame.Paint();
        Pages.EndFrame();
    }

    public void Draw(Camera camera, SKCanvas canvas, int width, int height)
    {
        if (Gather(camera, width, height, sharesPages: true) is not { } view) return;

        _batches.Arrange(_buffer.Items.Items, view.Area);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(view.Target);
        canvas.Clear(ToSkia(camera.Background));
        canvas.SetMatrix(view.ToCanvas);
        foreach (ref readonly var batch in _batches.All)
        {
            if (batch.Mask == 0) HandOver(batch, canvas, view);
            else HandOverCut(batch, canvas, view);
        }

        canvas.Restore();
    }

    /// <summary>Adds what a camera sees to what the frame will paint next.</summary>
    public void AddView(Camera camera, MemoryFrame frame, bool isCovered = false)
    {
        if (Gather(camera, frame.Pixels.Width, frame.Pixels.Height, sharesPages: false, isCovered) is { } view) frame.Shapes.AddView(view, _buffer, _order.Masks);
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

    /// <summary>Puts the cameras in order, and lets those with textures draw.</summary>
    private void DrawTextures()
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
            camera.Target.OrNull()?.Show(camera);
        }
    }

    /// <summary>Copies what drawing needs out of the scenes; from here on nothing looks at them. Null for a view of no size.</summary>
    private CameraView? Gather(Camera camera, int width, int height, bool sharesPages, bool isCovered = false)
    {
        var part = camera.PartOf(width, height);
        if (part.Width < 1 || part.Height < 1) return null;

        var view = new CameraView(camera, part);
        Pages.NoticeCard();
        _order.Collect(Stage.Current.Scenes, camera.Unseen);
        _buffer.Begin(view);
        _order.Draw(_buffer, view);
        if (isCovered && Pages.HasRequests) UnpackSome(Stage.Current);

        // New pictures turned up: unpack them all, then start again. Making room for them may send others back once.
        for (var round = 0; round < 2 && Pages.HasRequests; round++)
        {
            if (sharesPages && round == 0) Pages.Share(Stage.Current.Scenes);
            Pages.Unpack();
            _buffer.Begin(view);
            _order.Draw(_buffer, view);
        }

        return view;
    }

    private void UnpackSome(Stage stage) => Pages.UnpackWhile(() => stage.TimeInFrame < s_timeToUnpack);

    private void HandOver(in Batch batch, SKCanvas canvas, in CameraView view)
    {
        ref readonly var first = ref _buffer.Items[batch.FirstItem];
        if (first.Text > 0)
        {
            canvas.Save();
            _buffer.Texts[first.Text - 1].Draw(canvas, view.ToCanvas, _letters);
            canvas.Restore();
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
            canvas.SaveLayer(mask.Mask.CutoffPaint);
            foreach (ref readonly var shape in _buffer.Items.Items[mask.Shape]) VertexDrawing.Draw(canvas, _buffer.Vertices, shape, shape.Paint!);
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
