using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Draws with the graphics card.</summary>
internal sealed unsafe class CardPainter : IWindowPainter
{
    private const uint Rgba8 = 0x8058;

    /// <summary>So long the card keeps the memory of a picture that was let go.</summary>
    private const int UnusedMilliseconds = 3000;

    // What the graphics library calls itself when the processor does the work. Drawing in memory is quicker then.
    private static readonly string[] s_noCards = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "GDI Generic", "Basic Render"];

    private static readonly string[] s_devices = ["/dev/dri", "/dev/nvidiactl", "/dev/dxg"];

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _state;
    private readonly GRContext _context;
    private SKSurface? _surface;
    private (int Width, int Height) _size;

    private CardPainter(SDL_Window* window, SDL_GLContextState* state, GRContext context)
    {
        _window = window;
        _state = state;
        _context = context;
        StageRenderer.GraphicsCard = context;
        // Tearing is worse than waiting for the screen.
        if (!SDL_GL_SetSwapInterval(1)) SDL_GL_SetSwapInterval(0);
    }

    /// <summary>False when it is plain without a try, which takes a while, that there is no card.</summary>
    public static bool MayExist() => !OperatingSystem.IsLinux() || s_devices.Any(Path.Exists);

    /// <summary>What the window must bring along; asked for before it is made.</summary>
    public static void Prepare()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
    }

    /// <param name="insists">Also when there is only a stand-in for a card.</param>
    public static CardPainter? TryCreate(SDL_Window* window, bool insists)
    {
        var state = SDL_GL_CreateContext(window);
        if (state == null) return null;

        if (insists || IsRealCard())
        {
            // It is only asked for where the card can draw aside, and the drawing library falls over one that cannot.
            var drawsAside = false;
            using var glInterface = GRGlInterface.Create(name =>
            {
                drawsAside |= name.StartsWith("glGenFramebuffers", StringComparison.Ordinal);
                return FindOperation(name);
            });
            var context = drawsAside && glInterface is not null ? GRContext.CreateGl(glInterface) : null;
            if (context is not null && KeepsPromises(context)) return new CardPainter(window, state, context);

            context?.Dispose();
        }

        SDL_GL_DestroyContext(state);
        return null;
    }

    public bool Draw(int width, int height)
    {
        if (Begin(width, height) is not { } canvas) return false;

        StageRenderer.Draw(canvas, width, height);
        _context.Flush();
        _context.PurgeUnusedResources(UnusedMilliseconds);
        return StageRenderer.GraphicsCard is not null;
    }

    public SKImage TakePicture() => _surface!.Snapshot();

    public void Show(bool isLost)
    {
        WaylandSight.Ask(_window);
        WaylandLoss.Swap(_window);
    }

    public void Dispose()
    {
        StageRenderer.GraphicsCard = null;
        _surface?.Dispose();
        // Pictures that outlive the card must not call on it.
        _context.AbandonContext(releaseResources: true);
        _context.Dispose();
        SDL_GL_DestroyContext(_state);
    }

    /// <summary>Old cards and spoilt drivers say that they can do all, and then show something else. A small picture brings it to light.</summary>
    private static bool KeepsPromises(GRContext context)
    {
        using var pixel = new SKBitmap(new SKImageInfo(1, 1, SKColorType.Rgba8888));
        pixel.Erase(SKColors.Tomato);
        using var picture = SKImage.FromBitmap(pixel);
        using var onCard = picture.ToTextureImage(context);
        using var surface = SKSurface.Create(context, budgeted: false, pixel.Info);
        if (onCard is null || surface is null) return false;

        surface.Canvas.DrawImage(onCard, 0, 0, SKSamplingOptions.Default);
        pixel.Erase(SKColors.Empty);
        return surface.ReadPixels(pixel.Info, pixel.GetPixels(), pixel.RowBytes, 0, 0) && pixel.GetPixel(0, 0) == SKColors.Tomato;
    }

    private SKCanvas? Begin(int width, int height)
    {
        if (_context.IsAbandoned || !SDL_GL_MakeCurrent(_window, _state)) return null;
        if (_surface is not null && _size == (width, height)) return _surface.Canvas;

        _surface?.Dispose();
        _size = (width, height);
        // 0 is the window itself.
        using var target = new GRBackendRenderTarget(width, height, sampleCount: 0, stencilBits: 8, new GRGlFramebufferInfo(0, Rgba8));
        _surface = SKSurface.Create(_context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        return _surface?.Canvas;
    }

    /// <summary>
    /// Some systems answer with a trap when asked for operations of another window system, so they are not asked.
    /// </summary>
    private static IntPtr FindOperation(string name) => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name);

    private static bool IsRealCard()
    {
        const uint renderer = 0x1F01;
        var getString = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString"u8);
        var name = getString == null ? null : Marshal.PtrToStringUTF8((IntPtr)getString(renderer));
        return name is not null && !s_noCards.Any(no => name.Contains(no, StringComparison.OrdinalIgnoreCase));
    }
}
