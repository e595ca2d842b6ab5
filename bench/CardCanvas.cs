using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Bench;

/// <summary>A canvas on the graphics card, behind a hidden window. Machines without a screen need a virtual one (Xvfb).</summary>
internal sealed unsafe class CardCanvas : IDisposable
{
    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _state;
    private readonly SKSurface _surface;

    public CardCanvas(int width, int height)
    {
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        _window = SDL_CreateWindow("Benchmark", 64, 64, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        _state = _window == null ? null : SDL_GL_CreateContext(_window);
        if (_state == null) throw new InvalidOperationException($"There is no graphics card to draw with: {SDL_GetError()}");

        using var glInterface = GRGlInterface.Create();
        Card = GRContext.CreateGl(glInterface);
        _surface = SKSurface.Create(Card, budgeted: true, new SKImageInfo(width, height, SKColorType.Rgba8888));
    }

    public GRContext Card { get; }

    public SKCanvas Canvas => _surface.Canvas;

    /// <summary>Waits until the card has done all it was told.</summary>
    public void Finish()
    {
        _surface.Flush();
        Card.Submit(synchronous: true);
    }

    public void Dispose()
    {
        _surface.Dispose();
        Card.AbandonContext(releaseResources: true);
        Card.Dispose();
        SDL_GL_DestroyContext(_state);
        SDL_DestroyWindow(_window);
        SDL_Quit();
    }
}
