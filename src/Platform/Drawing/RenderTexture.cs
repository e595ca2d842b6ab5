using SkiaSharp;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// A picture that cameras and code draw into while the game runs. Whoever makes one disposes of it; its content stays
/// when the graphics card changes, unless that has lost it.
/// </summary>
public sealed class RenderTexture : Texture, IDisposable
{
    private SKSurface? _surface;
    private MemoryFrame? _frame;
    private GRContext? _card;
    private PicturePage? _page;

    // Shows where the card has lost what was drawn.
    private SKColor _ground;

    /// <param name="width">In pixels.</param>
    /// <param name="height">In pixels.</param>
    /// <param name="depthBits">Stored only: what is drawn last is in front.</param>
    public RenderTexture(int width, int height, int depthBits = 0)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        Width = width;
        Height = height;
        DepthBits = depthBits;
    }

    public override int Width { get; }

    public override int Height { get; }

    public int DepthBits { get; }

    internal SKCanvas Canvas
    {
        get
        {
            ThrowIfDestroyed();
            if (_surface is not null && ReferenceEquals(_card, StageRenderer.GraphicsCard)) return _surface.Canvas;

            using var drawn = ReadDrawn();
            Release();
            _card = StageRenderer.GraphicsCard;
            var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
            _surface = _card is null ? null : SKSurface.Create(_card, budgeted: true, info);
            if (_surface is null)
            {
                _frame = new MemoryFrame(Width, Height);
                _surface = SKSurface.Create(_frame.Pixels.Info, _frame.Pixels.GetPixels(), _frame.Pixels.RowBytes);
            }

            _surface.Canvas.Clear(_ground);
            if (drawn is not null) _surface.Canvas.DrawBitmap(drawn, 0, 0, SKSamplingOptions.Default);
            if (_card is not null) Stage.Current.Drawing.TexturesOnCard.Add(this);
            return _surface.Canvas;
        }
    }

    internal override PagePlace Place
    {
        get
        {
            _ = Canvas;
            _page ??= new PicturePage(_frame is null ? _surface!.Snapshot() : SKImage.FromBitmap(_frame.Pixels), WrapU, WrapV, mipmaps: false);
            return new PagePlace(_page, 0, 0);
        }
    }

    public void Clear(Color color)
    {
        var filling = StageDrawing.ToSkia(color);
        Canvas.Clear(filling);
        _ground = filling.Alpha == byte.MaxValue ? filling : SKColors.Transparent;
        NoticeChange();
    }

    /// <summary>Draws another texture over the whole of this one.</summary>
    public void Draw(Texture texture)
    {
        using var painting = StartPainting();
        painting.Use(texture);
        painting.AddQuad(Vector2.Zero, Vector2.Up, Vector2.One, Vector2.Right, Color.White);
    }

    /// <summary>Begins drawing by hand; what is added shows when the result is disposed.</summary>
    /// <param name="material">Its first pass draws; null draws plainly.</param>
    public Painting StartPainting(Material? material = null)
    {
        // While a picture of it is held, the card copies all of it before the first stroke, and a full one has no room for that.
        DropPage();
        return new Painting(this, material);
    }

    /// <summary>The present content as a picture that can be read and written.</summary>
    public Texture2D ToTexture(bool mipmaps = false)
    {
        var texture = new Texture2D(Width, Height, mipmaps) { Name = Name };
        CopyTo(texture, 0, 0);
        texture.Apply();
        return texture;
    }

    /// <summary>Copies the whole content to a place on a picture, from the lower left; it shows after <see cref="Texture2D.Apply()"/>.</summary>
    public void CopyTo(Texture2D texture, int x, int y)
    {
        _ = Canvas;
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        _surface!.ReadPixels(info, bitmap.GetPixels(), info.RowBytes, 0, 0);

        var from = MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan());
        var columns = Math.Min(Width, texture.Width - x);
        var rows = Math.Min(Height, texture.Height - y);
        for (var row = 0; row < rows; row++)
        {
            from.Slice((Height - 1 - row) * Width, columns).CopyTo(texture.Pixels[((y + row) * texture.Width + x)..]);
        }
    }

    public void Dispose() => DestroyNow(this);

    /// <summary>Takes the picture that a camera sees.</summary>
    internal void Show(Camera camera)
    {
        var canvas = Canvas;
        if (_frame is null)
        {
            Stage.Current.Drawing.Draw(camera, canvas, Width, Height);
        }
        else
        {
            Stage.Current.Drawing.AddView(camera, _frame);
            _frame.Paint();
            if (_frame.Changed.Count == 0) return;
        }

        DropPage();
    }

    /// <summary>Somebody has drawn on the canvas.</summary>
    internal void NoticeChange()
    {
        _frame?.Forget();
        DropPage();
    }

    private protected override void WhenWrapChanged() => _page?.SetWrap(WrapU, WrapV);

    private protected override void Dismantle()
    {
        Release();
        base.Dismantle();
    }

    private void DropPage()
    {
        _page?.Dispose();
        _page = null;
    }

    /// <summary>Null where nothing was drawn yet, or the card has gone with it.</summary>
    private SKBitmap? ReadDrawn()
    {
        if (_surface is null || _card is { Handle: 0 } or { IsAbandoned: true }) return null;

        var drawn = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        if (_surface.ReadPixels(drawn.Info, drawn.GetPixels(), drawn.RowBytes, 0, 0)) return drawn;

        drawn.Dispose();
        return null;
    }

    private void Release()
    {
        if (_card is not null) Stage.Current.Drawing.TexturesOnCard.Remove(this);
        DropPage();
        _surface?.Dispose();
        _surface = null;
        _frame?.Dispose();
        _frame = null;
    }
}

/// <summary>How a render texture holds its colours. There is one way: eight bits each, with alpha.</summary>
public enum RenderTextureFormat
{
    Default = 0,
}
