/*
 * Checks what the device and its window pass on to the game: pause and focus, the release of
 * touches, and changes of size. Tests call the stage's Device, Input and Screen directly; Listener
 * writes down what it hears, so order and repetition can be compared as one text.
 */
namespace Platform.Tests.Device;

public sealed class DeviceTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_pause_is_told_once_and_resumed_only_after_it()
    {
        var listener = new GameObject("runner").Add<Listener>();
        var device = _stage.Device;

        // Nothing was paused yet, so this must stay unheard.
        device.Resume();
        device.SetFocus(false); // Another window in front is no pause.
        device.SetFocus(true);
        device.Pause();
        device.Pause();
        device.Resume();
        device.Resume();
        // Quitting is heard as a last pause, the final word expected below; the two calls after it
        // add nothing.
        device.Quit();
        device.Pause();
        device.Resume(); // Nobody comes back from the end.

        Assert.Equal("unfocus focus pause resume pause", string.Join(' ', listener.Heard));
    }

    [Fact]
    public void Who_is_switched_off_hears_nothing()
    {
        var off = new GameObject("off").Add<Listener>();
        // One listener is disabled itself, the other sits on an inactive object; either is enough
        // to hear nothing.
        off.Enabled = false;
        var hidden = new GameObject("hidden") { IsActive = false }.Add<Listener>();

        _stage.Device.Pause();

        Assert.Empty(off.Heard);
        Assert.Empty(hidden.Heard);
    }

    [Fact]
    public void Leaving_the_game_lets_go_of_everything()
    {
        _stage.Input.Post(InputEvent.Down(0, default));
        _stage.RunFrame(0.1f);
        // This second touch is still waiting when the pause comes, while the first has already
        // been through a frame. Neither may remain.
        _stage.Input.Post(InputEvent.Down(1, default));

        _stage.Device.Pause();

        _stage.RunFrame(0.1f);
        _stage.RunFrame(0.1f);
        _stage.RunFrame(0.1f);
        Assert.Empty(_stage.Input.Touches);
    }

    [Fact]
    public void A_window_of_no_size_changes_nothing()
    {
        var resized = 0;
        _stage.Screen.OnResized += () => resized++;

        _stage.Screen.Resize(640, 480, dpi: float.NaN);
        _stage.Screen.Resize(0, 0);
        _stage.Screen.Resize(640, 480, dpi: 96);

        // Three calls lead to a single report, and the size of zero leaves 640 by 480 in place.
        Assert.Equal((640, 480, 96f, 1), (_stage.Screen.Width, _stage.Screen.Height, _stage.Screen.Dpi, resized));
    }

    private sealed class Listener : Behaviour
    {
        public List<string> Heard { get; } = [];

        protected override void WhenPaused(bool paused) => Heard.Add(paused ? "pause" : "resume");

        protected override void WhenFocused(bool focused) => Heard.Add(focused ? "focus" : "unfocus");
    }
}
