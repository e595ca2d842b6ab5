using SDL;

namespace Desktop;

/// <summary>Turns what the window reports into the game's own input events.</summary>
internal sealed unsafe class WindowInput
{
    private static readonly SDL_EventType[] s_presses =
        [SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_MOUSE_WHEEL, SDL_EventType.SDL_EVENT_FINGER_DOWN, SDL_EventType.SDL_EVENT_KEY_DOWN];

    // Systems number fingers as they like; the game counts them from 0.
    private readonly List<SDL_FingerID?> _fingers = [];

    // A button that was let go while the window was down counts there as pressed, and so the next press is not reported.
    private bool _isFree;
    private bool _missesPress;

    public void Handle(in SDL_Event input, Stage stage, float density)
    {
        var screen = stage.Screen;
        switch (input.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when input.button.Button == SDLButton.SDL_BUTTON_LEFT:
                stage.Input.Post(InputEvent.Down(Touch.Mouse, Mouse(input.button.x, input.button.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when input.button.Button == SDLButton.SDL_BUTTON_LEFT:
                // Shorter than a frame, nobody has seen the press.
                if (_missesPress) stage.Input.Post(InputEvent.Down(Touch.Mouse, Mouse(input.button.x, input.button.y)));
                _missesPress = false;
                stage.Input.Post(InputEvent.Up(Touch.Mouse, Mouse(input.button.x, input.button.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                stage.Input.Post(InputEvent.Move(Touch.Mouse, Mouse(input.motion.x, input.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                stage.Input.Post(InputEvent.Wheel(new Vector2(input.wheel.x, input.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED
                when input.tfinger.touchID == SDL3.SDL_PEN_TOUCHID:
                // A pen has come as a mouse already.
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                stage.Input.Post(InputEvent.Down(NumberOf(input.tfinger.fingerID), Finger(input.tfinger)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                stage.Input.Post(InputEvent.Move(NumberOf(input.tfinger.fingerID), Finger(input.tfinger)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                stage.Input.Post(InputEvent.Up(Release(input.tfinger.fingerID), Finger(input.tfinger)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                stage.Input.Post(InputEvent.Cancel(Release(input.tfinger.fingerID)));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !input.key.repeat && input.key.key is SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK:
                stage.Input.Post(InputEvent.Back);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !input.key.repeat && input.key.key == SDL_Keycode.SDLK_F12:
                stage.Input.Post(InputEvent.Options);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when input.key.key == SDL_Keycode.SDLK_SPACE:
                stage.Input.Post(InputEvent.SpaceDown);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP when input.key.key == SDL_Keycode.SDLK_SPACE:
                stage.Input.Post(InputEvent.SpaceUp);
                break;
        }

        Vector2 Mouse(float x, float y) => PlaceOf(x * density, y * density, screen);
        Vector2 Finger(in SDL_TouchFingerEvent finger) => PlaceOf(finger.x * screen.Width, finger.y * screen.Height, screen);
    }

    /// <summary>What was pressed so far was meant for another picture than the one that comes.</summary>
    public static void DropPresses()
    {
        WaylandLoss.ReadEvents();
        foreach (var press in s_presses) SDL3.SDL_FlushEvent((uint)press);
    }

    /// <summary>Comes before the events of each frame, and looks for a press that none of them will tell of.</summary>
    public void FindLostPress(Stage stage, float density)
    {
        float x, y;
        var isStuck = IsPressed(SDL3.SDL_GetMouseState(&x, &y)) && !stage.Device.IsPaused && stage.Input.Find(Touch.Mouse) is null;
        _isFree = isStuck && !IsPressed(SDL3.SDL_GetGlobalMouseState(null, null));
        if (_missesPress && isStuck && !_isFree) stage.Input.Post(InputEvent.Down(Touch.Mouse, PlaceOf(x * density, y * density, stage.Screen)));
        _missesPress &= _isFree;
    }

    /// <summary>Comes after the events of each frame: the release was not among them.</summary>
    public void NoticeLostRelease() => _missesPress = _isFree && IsPressed(SDL3.SDL_GetMouseState(null, null));

    private static bool IsPressed(SDL_MouseButtonFlags buttons) => buttons.HasFlag(SDL_MouseButtonFlags.SDL_BUTTON_LMASK);

    /// <summary>
    /// The window counts from its upper left corner, the game from the lower left one. Whoever drags on beyond the window's sides
    /// would let go of things where nobody sees them.
    /// </summary>
    private static Vector2 PlaceOf(float x, float y, Screen screen) => new(Math.Clamp(x, 0, screen.Width), screen.Height - y);

    private int NumberOf(SDL_FingerID finger)
    {
        var number = _fingers.IndexOf(finger);
        if (number >= 0) return number;

        number = _fingers.IndexOf(null);
        if (number < 0)
        {
            number = _fingers.Count;
            _fingers.Add(null);
        }

        _fingers[number] = finger;
        return number;
    }

    private int Release(SDL_FingerID finger)
    {
        var number = NumberOf(finger);
        _fingers[number] = null;
        return number;
    }
}
