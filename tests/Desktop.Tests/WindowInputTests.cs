/*
 * Feeds hand-made SDL events to WindowInput and reads back the touches and the back key from a
 * stage. The helpers at the end build one event each and hand it over with a density of 2. A test
 * has to run a frame after the events before it looks at the stage's input.
 */
using SDL;

namespace Desktop.Tests;

public sealed class WindowInputTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly WindowInput _input = new();

    /// <summary>
    /// In pixels. With the density of 2, the window is 500 by 250 in its own measure.
    /// </summary>
    public WindowInputTests() => _stage.Screen.Resize(1000, 500);

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Ten_fingers_are_counted_from_0_whatever_the_system_calls_them()
    {
        // Large ids with gaps, so the numbers 0 to 9 cannot simply be the system's. Finger 3 lies
        // at 0.3 of 1000, so 300, and a quarter down from the top, which is 375 from the bottom of
        // 500.
        for (var finger = 0ul; finger < 10; finger++) Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger * 1_000_000_007, 0.1f * finger, 0.25f);
        _stage.RunFrame(0.1f);
        Assert.Equal(Enumerable.Range(0, 10), _stage.Input.Touches.Select(touch => touch.Id));
        Assert.Equal(new Vector2(300, 375), _stage.Input.Touches[3].Position);

        // A new finger takes the number of the one that left.
        Finger(SDL_EventType.SDL_EVENT_FINGER_UP, 3 * 1_000_000_007ul, 0, 0);
        // The frame between lets the touch end before its number is given out again.
        _stage.RunFrame(0.1f);
        Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 5, 0, 0);
        _stage.RunFrame(0.1f);
        Assert.Equal((3, TouchPhase.Began), (_stage.Input.Touches[^1].Id, _stage.Input.Touches[^1].Phase));
    }

    [Fact]
    public void The_left_button_is_a_touch_and_dense_screens_count_in_pixels()
    {
        Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDLButton.SDL_BUTTON_RIGHT, 10, 20);
        _stage.RunFrame(0.1f);
        Assert.Empty(_stage.Input.Touches);

        Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDLButton.SDL_BUTTON_LEFT, 10, 20);
        _stage.RunFrame(0.1f);
        // Mouse places are doubled: 10 and 20 become 20 and 40, and 40 from the top is 460 from
        // the bottom.
        Assert.Equal(new Touch(Touch.Mouse, new Vector2(20, 460), TouchPhase.Began), Assert.Single(_stage.Input.Touches));
    }

    /// <summary>The window is 500 wide in its own measure. A pen tells of itself twice.</summary>
    [Theory]
    [InlineData("mouse", 300, 600)]
    [InlineData("mouse", -80, 0)]
    [InlineData("mouse", 700, 1000)]
    [InlineData("finger", 300, 600)]
    [InlineData("finger", -80, 0)]
    [InlineData("finger", 700, 1000)]
    [InlineData("pen", 300, 600)]
    [InlineData("pen", -80, 0)]
    public void Whatever_is_pressed_with_counts_once_and_lets_go_within_the_sides_of_the_window(string tool, float x, float place)
    {
        Use(tool, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_FINGER_DOWN, 250);
        _stage.RunFrame(0.1f);
        // 250 of 500 is the middle, pixel 500, for each tool. Fingers give y as 0.08 of the
        // height, which is the same 40 pixels from the top as the mouse's 20.
        Assert.Equal((new Vector2(500, 460), TouchPhase.Began), Only());

        Use(tool, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, SDL_EventType.SDL_EVENT_FINGER_UP, x);
        _stage.RunFrame(0.1f);
        // Outside places are pulled to the edge: -80 becomes 0, and 700, which would be pixel
        // 1400, becomes 1000.
        Assert.Equal((new Vector2(place, 460), TouchPhase.Ended), Only());

        (Vector2, TouchPhase) Only()
        {
            // Single fails if a pen's two events count as two touches.
            var touch = Assert.Single(_stage.Input.Touches);
            return (touch.Position, touch.Phase);
        }
    }

    [Fact]
    public void Escape_is_the_back_key_and_counts_once_while_held()
    {
        Key(SDL_Keycode.SDLK_ESCAPE, repeats: false);
        _stage.RunFrame(0.1f);
        Assert.True(_stage.Input.BackPressed);

        Key(SDL_Keycode.SDLK_ESCAPE, repeats: true);
        // The press lasts for one frame, and an event marked as a repeat does not renew it.
        _stage.RunFrame(0.1f);
        Assert.False(_stage.Input.BackPressed);
    }

    private void Use(string tool, SDL_EventType asMouse, SDL_EventType asFinger, float x)
    {
        // A pen sends both events, the mouse one first. Its finger event carries the pen's own
        // touch id, which sets it apart from a real finger.
        if (tool != "finger") Button(asMouse, SDLButton.SDL_BUTTON_LEFT, x, 20);
        if (tool != "mouse") Finger(asFinger, 1, x / 500, 0.08f, tool == "pen" ? SDL3.SDL_PEN_TOUCHID : default);
    }

    private void Finger(SDL_EventType type, ulong finger, float x, float y, SDL_TouchID device = default) => _input.Handle(
        new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = type, touchID = device, fingerID = (SDL_FingerID)finger, x = x, y = y } }, _stage, density: 2);

    private void Button(SDL_EventType type, SDLButton button, float x, float y) => _input.Handle(
        new SDL_Event { button = new SDL_MouseButtonEvent { type = type, button = (byte)button, x = x, y = y } }, _stage, density: 2);

    private void Key(SDL_Keycode key, bool repeats) => _input.Handle(
        new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, repeat = repeats } }, _stage, density: 2);
}
