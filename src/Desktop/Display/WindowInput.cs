using SDL;

namespace Desktop;

/// <summary>Turns what the window reports into the game's own input events.</summary>
internal sealed class WindowInput
{
    // Systems number fingers as they like; the game counts them from 0.
    private readonly List<SDL_FingerID?> _fingers = [];

    public void Handle(in SDL_Event input, Stage stage, float density)
    {
        // While a sister opens her window, this one still shows its last picture. What is pressed there is not meant for later.
        if (stage.Device.IsPaused && input.Type is (SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_KEY_DOWN)) return;

        var screen = stage.Screen;
        switch (input.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when input.button.Button == SDLButton.SDL_BUTTON_LEFT:
                stage.Input.Post(InputEvent.Down(Touch.Mouse, Mouse(input.button.x, input.button.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when input.button.Button == SDLButton.SDL_BUTTON_LEFT:
                stage.Input.Post(InputEvent.Up(Touch.Mouse, Mouse(input.button.x, input.button.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                stage.Input.Post(InputEvent.Move(Touch.Mouse, Mouse(input.motion.x, input.motion.y)));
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

        // The window counts from its upper left corner, the game from the lower left one. A mouse that is dragged on beyond the
        // window's sides would let go of things where nobody sees them.
        Vector2 Mouse(float x, float y) => new(Math.Clamp(x * density, 0, screen.Width), screen.Height - y * density);
        Vector2 Finger(in SDL_TouchFingerEvent finger) => new(finger.x * screen.Width, (1 - finger.y) * screen.Height);
    }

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
