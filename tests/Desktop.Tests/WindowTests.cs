/*
 * Opens real windows on the desktop and checks their size and place, their pause while hidden, and
 * what becomes of pictures when the graphics card loses them or is given up. Open ties each window
 * to the one stage and to a memory in the test's folder, which is how a later window learns of an
 * earlier one. The card tests put up a known scene with PutUpBoard and judge it by the colour that
 * Look finds in the middle of the frame. StageRenderer.GraphicsCard is static, so the tests act on
 * the same card that the window draws with.
 */
using SDL;
using SkiaSharp;

namespace Desktop.Tests;

public sealed unsafe class WindowTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-window-").FullName;
    private readonly Ending _ending = new();
    private readonly Stage _stage = new();

    public WindowTests()
    {
        // Comes before anything is opened, so a machine without a screen skips these tests.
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

        // This window has to be closed before the next one opens, which must then take over its
        // size.
        using (var smaller = Open()) smaller.Resize(_stage, 640, 400);
        using (Open()) Assert.Equal((640, 400), Size);

        // Too large, negative, and not even JSON: each must lead back to a size that fits the
        // desktop, as if there were no note.
        foreach (var note in new[] { "{\"x\":9000,\"y\":-9000,\"width\":16000,\"height\":9000}", "{\"width\":-1}", "no note" })
        {
            File.WriteAllText(Path.Combine(_folder, "cache", "window.json"), note);
            using (Open())
            {
                Assert.InRange(_stage.Screen.Width, wide * 0.7f, wide);
                Assert.InRange(_stage.Screen.Height, high * 0.7f, high);
            }
        }

        // The place lies far off the desktop. The window's right and lower edges must still end up
        // within it.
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
        // Takes in the news of the opening first, so that what follows comes from the hiding.
        window.ReadEvents(_stage);
        SDL3.SDL_HideWindow(windows[0]);
        window.ReadEvents(_stage);
        Assert.True(_stage.Device.IsPaused);

        // These sound as if the window were up again, though it is still hidden. Pushed by hand,
        // they must not wake the game.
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
        // The screen saver is asked about only after one more reading, once the game is running
        // again.
        window.ReadEvents(_stage);
        Assert.False(SDL3.SDL_ScreenSaverEnabled(), "The screen goes dark during play.");
    }

    [Fact]
    public void After_a_sleep_lost_pictures_are_back_and_drawings_that_the_card_still_has_stay()
    {
        using var window = Open(insistsOnCard: true);
        using var board = PutUpBoard(window);
        Sleep();
        // Here the card still has everything: the red picture shows, and the white dot on the
        // board has come through the change of card.
        Assert.Equal(SKColors.Red, Look(window));
        Assert.Equal(new Color32(255, 255, 255), board.ToTexture().GetPixel(2, 2));

        ForgetPictures();
        // Proves that the pictures are really lost, or the return of red below would mean nothing.
        Assert.NotEqual(SKColors.Red, Look(window));
        Sleep();
        Assert.Equal(SKColors.Red, Look(window));
        // The picture can be made anew, but the dot was only on the card. The board falls back to
        // the blue it was cleared with.
        Assert.Equal(new Color32(0, 0, 255), board.ToTexture().GetPixel(2, 2));

        void Sleep()
        {
            var card = StageRenderer.GraphicsCard;
            // As if the clock on the wall had shown something else until now.
            window.Sleep.MayHaveEnded(TimeSpan.Zero);
            window.ReadEvents(_stage);
            Assert.NotSame(card, StageRenderer.GraphicsCard);
            Assert.NotNull(StageRenderer.GraphicsCard);
        }
    }

    [Fact]
    public void When_the_card_is_full_frames_go_to_the_screen_without_it_and_drawings_stay()
    {
        Complaints.Expect("The graphics card is gone, or full.");
        using var window = Open(insistsOnCard: true);
        using var board = PutUpBoard(window);
        // So it is given up when it takes no more pictures.
        StageRenderer.GraphicsCard = null;

        Assert.Equal(SKColors.Red, Look(window));
        Assert.Equal(new Color32(255, 255, 255), board.ToTexture().GetPixel(2, 2));
        using var windows = SDL3.SDL_GetWindows()!;
        // The frame must go through the window's plain surface. A renderer of SDL's own could
        // bring the card back in by another way.
        Assert.True(SDL3.SDL_WindowHasSurface(windows[0]));
        Assert.True(SDL3.SDL_GetRenderer(windows[0]) == null, "The window library asks the card for help.");
    }

    /// <summary>A full card would have none, and leave the stroke out.</summary>
    [Fact]
    public void A_stroke_on_a_board_that_has_been_shown_needs_no_more_room_on_the_card()
    {
        using var window = Open(insistsOnCard: true);
        Assert.SkipUnless(StageRenderer.GraphicsCard is not null, "Nothing here can stand in for a graphics card.");
        using var board = new RenderTexture(1024, 1024);
        using var view = new RenderTexture(8, 8);
        board.Clear(Color.Black);
        // Drawing the board into another texture is what counts as showing it; the stroke comes
        // only after that.
        view.Draw(board);
        var before = CountBytes();
        using (var painting = board.StartPainting()) painting.AddQuad(Vector2.Zero, Vector2.Up, Vector2.One, Vector2.Right, Color.White);
        // At four bytes a pixel, a second copy of the board would take 4 MiB, well above this
        // limit of 1 MiB.
        Assert.InRange(CountBytes() - before, 0, 1024 * 1024);
        Assert.Equal(new Color32(255, 255, 255), board.ToTexture().GetPixel(2, 2));

        static long CountBytes()
        {
            // Sends off the waiting work first, so that the count includes what it needs.
            StageRenderer.GraphicsCard!.Flush();
            StageRenderer.GraphicsCard.GetResourceCacheUsage(out _, out var bytes);
            return bytes;
        }
    }

    /// <summary>A red picture fills the view, and on a blue board there is a white dot.</summary>
    private RenderTexture PutUpBoard(Window window)
    {
        Assert.SkipUnless(StageRenderer.GraphicsCard is not null, "Nothing here can stand in for a graphics card.");
        new GameObject("camera").Add<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var picture = new Texture2D(8, 8);
        picture.Clear(new Color32(255, 0, 0));
        picture.Apply();
        // 8 pixels at 0.1 per unit make a picture 80 units wide, so the middle of the view is
        // surely red.
        new GameObject("picture").Add<SpriteRenderer>().Sprite = Sprite.Create(picture, pixelsPerUnit: 0.1f);

        var board = new RenderTexture(8, 8);
        board.Clear(new Color(0, 0, 1));
        // The square covers a quarter of the board, from its corner to the middle: pixels 0 to 3
        // each way. Pixel 2, 2, which the tests read, lies inside it.
        using (var painting = board.StartPainting()) painting.AddQuad(Vector2.Zero, Vector2.Up / 2, Vector2.One / 2, Vector2.Right / 2, Color.White);
        Assert.Equal(SKColors.Red, Look(window));
        return board;
    }

    private SKColor Look(Window window)
    {
        Assert.True(window.DrawFrame(_stage));
        // Taken before the frame is shown, because what a drawing buffer holds after the swap is
        // not certain.
        using var image = window.TakePicture();
        using var picture = SKBitmap.FromImage(image);
        window.ShowFrame();
        return picture.GetPixel(picture.Width / 2, picture.Height / 2);
    }

    /// <summary>All that the card has, as some drivers do when the computer sleeps.</summary>
    private static void ForgetPictures()
    {
        const uint rgba = 0x1908;
        const uint bytes = 0x1401;
        // Looked up while running, as not every driver has it; it is null then and the test is
        // skipped. It needs the window's card context to be current on this thread.
        var clear = (delegate* unmanaged<uint, int, uint, uint, IntPtr, void>)SDL3.SDL_GL_GetProcAddress("glClearTexImage"u8);
        var takeError = (delegate* unmanaged<uint>)SDL3.SDL_GL_GetProcAddress("glGetError"u8);
        Assert.SkipWhen(clear == null, "This card cannot be made to forget its pictures.");
        // Goes through the names 1 to 99 with four sizes of each, without knowing which exist.
        // With no data given, the call fills a picture with zeros.
        for (var picture = 1u; picture < 100; picture++)
        {
            for (var halvings = 0; halvings < 4; halvings++) clear(picture, halvings, rgba, bytes, IntPtr.Zero);
        }

        // Names or sizes that do not exist leave errors behind. They are emptied out here, one per
        // call, so that later drawing does not take them for its own.
        while (takeError() != 0)
        {
        }
    }

    private Window Open(bool insistsOnCard = false)
    {
        // The caller disposes the window. The memory is made anew each time, so only what lies in
        // the folder passes from one window to the next.
        var window = new Window((1280, 720), new WindowMemory(_folder), insistsOnCard, _ending);
        window.Follow(_stage);
        return window;
    }
}
