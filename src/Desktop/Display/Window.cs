using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>The game's window. It is drawn by the graphics card or, without one, in memory: the pictures are the same.</summary>
internal sealed unsafe class Window : IDisplay
{
    private const string Title = "Roomfolk";
    private const int MostFramesWithoutCard = 30;

    private readonly WindowInput _input = new();
    private readonly WindowMemory? _memory;
    private readonly bool _insistsOnCard;
    private WindowPlace _place = new();
    private SDL_Window* _window;
    private IWindowPainter _painter;
    private bool _isLost;
    private bool _wasCovered;
    private bool _showsLastGame;
    private bool _isOutOfSight;
    private bool? _staysAwake;

    /// <param name="size">Of its inside, unless that is remembered.</param>
    /// <param name="memory">Of where the window was; null for one that is always alike.</param>
    /// <param name="insistsOnCard">Draws as if there were a graphics card, also where the processor stands in for it.</param>
    /// <param name="ending">Hears when the screen or the session goes.</param>
    /// <exception cref="DisplayException">There is no screen to open a window on.</exception>
    public Window((int Width, int Height) size, WindowMemory? memory, bool insistsOnCard, Ending ending)
    {
        // Fingers are touches of their own here, not a second mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8);
        // A click that brings the window to the front is meant for what lies under it.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // The game ends its own way on a signal.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        // Frames from memory go to the screen as they are, not through a card that is missing or full. Wayland and macOS know no other way.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        // Asking for a system that is not there would only bring complaints.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        SDL_SetAppMetadata(Title, null, "roomfolk");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new DisplayException($"there is no screen to show it on ({SDL_GetError()}).");

        _memory = memory;
        _insistsOnCard = insistsOnCard;
        ScreenLoss.Forgive();
        _painter = Open(size.Width, size.Height, insistsOnCard);
        ScreenLoss.Watch(ending);
        WaylandLoss.Watch(ending);
        SessionEnd.Watch(_window, ending);
        SDL_SetWindowMinimumSize(_window, WindowPlace.LeastWidth, WindowPlace.LeastHeight);
        if (memory is not null) MoveTo(memory.Recall());
        SDL_ShowWindow(_window);
        // What was just asked for takes the system a moment.
        if (memory is not null) SDL_SyncWindow(_window);
    }

    internal ComputerSleep Sleep { get; } = new();

    public int MostFrames => _painter is MemoryPainter ? MostFramesWithoutCard : int.MaxValue;

    public void Follow(Stage stage)
    {
        SDL_SetWindowTitle(_window, stage.Scenes.Game!.Title);
        WindowIcon.Set(_window, stage);
        NoticeSize(stage);
        _showsLastGame = true;
    }

    public void ReadEvents(Stage stage)
    {
        KeepAwake(stage.Device is { StaysAwake: true, IsPaused: false });
        _input.FindLostPress(stage, Density);
        WaylandLoss.ReadEvents();
        SDL_Event input;
        while (SDL_PeepEvents(&input, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) > 0) Handle(input, stage);
        _input.NoticeLostRelease();
        NoticeSight(stage);
        // Some drivers have lost all pictures then, and say nothing.
        if (Sleep.MayHaveEnded() && _painter is CardPainter && !_isLost) ChangePainter(mayUseCard: true);
    }

    public void WaitForEvents() => WaylandLoss.ReadEvents(patience: 100);

    public bool DrawFrame(Stage stage)
    {
        if (_isLost) return false;

        NoticeSize(stage);
        if (_painter.Draw(stage.Screen.Width, stage.Screen.Height)) return true;
        if (_painter is MemoryPainter) return false;

        ChangePainter(mayUseCard: false);
        return _painter.Draw(stage.Screen.Width, stage.Screen.Height);
    }

    public SKImage TakePicture() => _painter.TakePicture();

    public void ShowFrame()
    {
        _painter.Show(_wasCovered);
        _wasCovered = false;
        if (_showsLastGame) WindowInput.DropPresses();
        _showsLastGame = false;
    }

    public void Resize(Stage stage, int width, int height)
    {
        var density = Density;
        SDL_SetWindowSize(_window, (int)(width / density), (int)(height / density));
        SDL_SyncWindow(_window);
        NoticeSize(stage);
    }

    public void Dispose()
    {
        if (!_isLost)
        {
            NoticePlace();
            _memory?.Keep(_place);
        }

        WaylandSight.Forget();
        _painter.Dispose();
        if (_window != null) SDL_DestroyWindow(_window);
        _window = null;
        // Not all of the library: a sound device that hangs would hold up the end.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private bool IsDown => (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) != 0;

    private float Density => SDL_GetWindowPixelDensity(_window) is var density && density > 0 ? density : 1;

    private IWindowPainter Open(int width, int height, bool insistsOnCard)
    {
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (insistsOnCard || CardPainter.MayExist())
        {
            CardPainter.Prepare();
            _window = SDL_CreateWindow(Title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            if (_window != null && CardPainter.TryCreate(_window, insistsOnCard) is { } painter) return painter;

            SDL_DestroyWindow(_window);
            // Its end is no news for the one that follows.
            SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST);
        }

        _window = SDL_CreateWindow(Title, width, height, flags);
        return _window != null ? new MemoryPainter(_window) : throw new DisplayException(SDL_GetError());
    }

    /// <summary>What was drawn on the card comes along, unless the card has lost it.</summary>
    private void ChangePainter(bool mayUseCard)
    {
        StageRenderer.LeaveCard();
        _painter.Dispose();
        if (mayUseCard && CardPainter.TryCreate(_window, _insistsOnCard) is { } painter)
        {
            _painter = painter;
            return;
        }

        Log.Warning("The graphics card is gone, or full. The game draws in memory from now on.");
        _painter = new MemoryPainter(_window);
    }

    private void Handle(in SDL_Event input, Stage stage)
    {
        switch (input.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_TERMINATING:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                stage.Device.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DESTROYED:
                _isLost = true;
                stage.Device.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
            case SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                stage.Device.Pause();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
            case SDL_EventType.SDL_EVENT_DID_ENTER_FOREGROUND:
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                // Some desktops give the focus to a window that is down.
                if (IsDown) break;

                stage.Device.Resume();
                if (Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS)) stage.Device.SetFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                _wasCovered = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                NoticePlace();
                stage.Device.SetFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !input.key.repeat && IsForFullScreen(input.key):
                NoticePlace();
                SDL_SetWindowFullscreen(_window, !Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));
                break;
            default:
                _input.Handle(input, stage, Density);
                break;
        }
    }

    /// <summary>
    /// Whoever plays has the focus, and is not held up by a desktop that is slow to show frames. A script, whose window remembers nothing,
    /// plays on unseen.
    /// </summary>
    private void NoticeSight(Stage stage)
    {
        var isUnattended = _memory is not null && !Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);
        // In a room where nothing moves, no other frame would bring it to light.
        _wasCovered |= isUnattended && WaylandSight.IsUnsure;
        var isOutOfSight = isUnattended && WaylandSight.IsLost;
        if (isOutOfSight == _isOutOfSight) return;

        _isOutOfSight = isOutOfSight;
        if (isOutOfSight) stage.Device.Pause();
        else if (!IsDown) stage.Device.Resume();
    }

    private static bool IsForFullScreen(in SDL_KeyboardEvent press) =>
        press.key == SDL_Keycode.SDLK_F11 || (press.key == SDL_Keycode.SDLK_RETURN && (press.mod & SDL_Keymod.SDL_KMOD_ALT) != 0);

    private bool Is(SDL_WindowFlags flag) => SDL_GetWindowFlags(_window).HasFlag(flag);

    private void MoveTo(WindowPlace place)
    {
        _place = place;
        SDL_SetWindowSize(_window, place.width, place.height);
        // Also tells which screen it is to fill.
        SDL_SetWindowPosition(_window, place.x, place.y);
        if (place.isMaximized) SDL_MaximizeWindow(_window);
        if (place.isFull) SDL_SetWindowFullscreen(_window, true);
    }

    /// <summary>One that fills the screen, or is down, has its place from before.</summary>
    private void NoticePlace()
    {
        if (IsDown) return;

        _place.isFull = Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        if (_place.isFull) return;

        _place.isMaximized = Is(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED);
        if (_place.isMaximized) return;

        int x, y, width, height;
        if (!SDL_GetWindowPosition(_window, &x, &y) || !SDL_GetWindowSize(_window, &width, &height)) return;

        (_place.x, _place.y, _place.width, _place.height) = (x, y, width, height);
    }

    private void NoticeSize(Stage stage)
    {
        int width, height;
        if (!SDL_GetWindowSizeInPixels(_window, &width, &height)) return;

        // A screen of plain size has 96 dots per inch by agreement.
        stage.Screen.Resize(width, height, SDL_GetWindowDisplayScale(_window) * 96);
    }

    private void KeepAwake(bool awake)
    {
        if (_staysAwake == awake) return;

        _staysAwake = awake;
        if (awake) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }
}

/// <summary>There is no place to show the game; the message says why.</summary>
internal sealed class DisplayException(string? reason) : Exception(reason);
