using SDL;

namespace Desktop.Tests;

public sealed unsafe class WindowTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-window-").FullName;
    private readonly Ending _ending = new();
    private readonly Stage _stage = new();

    public WindowTests()
    {
        Assert.SkipUnless(ProgramTests.HasScreen, "There is no screen.");
        _stage.Resources.Open(WorldFolder.Find());
        _stage.Scenes.StartGame("roomfolk");
    }

    private (int, int) Size => (_stage.Screen.Width, _stage.Screen.Height);

    public void Dispose()
    {
        _stage.Dispose();
        _ending.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_window_takes_the_place_of_the_last_one_and_always_fits_the_desktop()
    {
        int wide, high;
        using (Open())
        {
            SDL_Rect desktop;
            SDL3.SDL_GetDisplayBounds(SDL3.SDL_GetPrimaryDisplay(), &desktop);
            (wide, high) = (desktop.w, desktop.h);
            Assert.InRange(_stage.Screen.Width, wide * 0.7f, wide);
            Assert.InRange(_stage.Screen.Height, high * 0.7f, high);
        }

        using (var smaller = Open()) smaller.Resize(_stage, 640, 400);
        using (Open()) Assert.Equal((640, 400), Size);

        foreach (var note in new[] { "{\"x\":9000,\"y\":-9000,\"width\":16000,\"height\":9000}", "{\"width\":-1}", "no note" })
        {
            File.WriteAllText(Path.Combine(_folder, "cache", "window.json"), note);
            using (Open())
            {
                Assert.InRange(_stage.Screen.Width, wide * 0.7f, wide);
                Assert.InRange(_stage.Screen.Height, high * 0.7f, high);
            }
        }

        File.WriteAllText(Path.Combine(_folder, "cache", "window.json"), "{\"x\":9000,\"y\":9000,\"width\":1,\"height\":1}");
        using (Open())
        {
            using var windows = SDL3.SDL_GetWindows()!;
            int x, y;
            SDL3.SDL_GetWindowPosition(windows[0], &x, &y);
            Assert.InRange(x + _stage.Screen.Width, 0, wide);
            Assert.InRange(y + _stage.Screen.Height, 0, high);
        }
    }

    [Fact]
    public void A_window_that_is_down_is_paused_whatever_it_hears_and_lets_the_screen_go_dark()
    {
        using var window = Open();
        using var windows = SDL3.SDL_GetWindows()!;
        window.ReadEvents(_stage);
        SDL3.SDL_HideWindow(windows[0]);
        window.ReadEvents(_stage);
        Assert.True(_stage.Device.IsPaused);

        foreach (var type in new[] { SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED, SDL_EventType.SDL_EVENT_WINDOW_RESTORED, SDL_EventType.SDL_EVENT_WINDOW_EXPOSED })
        {
            var news = new SDL_Event { window = new SDL_WindowEvent { type = type } };
            SDL3.SDL_PushEvent(&news);
        }

        window.ReadEvents(_stage);
        Assert.True(_stage.Device.IsPaused);
        Assert.True(SDL3.SDL_ScreenSaverEnabled(), "The screen may not go dark.");

        SDL3.SDL_ShowWindow(windows[0]);
        window.ReadEvents(_stage);
        Assert.False(_stage.Device.IsPaused);
        window.ReadEvents(_stage);
        Assert.False(SDL3.SDL_ScreenSaverEnabled(), "The screen goes dark during play.");
    }

    private Window Open()
    {
        var window = new Window((1280, 720), new WindowMemory(_folder), insistsOnCard: false, _ending);
        window.Follow(_stage);
        return window;
    }
}
