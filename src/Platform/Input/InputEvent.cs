namespace Platform;

/// <summary>
/// One thing a device reported. Windows, touch scripts and tests all speak to the game through these, and only these.
/// </summary>
public readonly record struct InputEvent
{
    private InputEvent(InputKind kind, int touch = 0, Vector2 position = default)
    {
        Kind = kind;
        Touch = touch;
        Position = position;
    }

    internal enum InputKind : byte
    {
        Down,
        Move,
        Up,
        Cancel,
        Back,
        SpaceDown,
        SpaceUp,
        Options,
        Wheel,
    }

    /// <summary>The back key of a phone: Escape.</summary>
    public static InputEvent Back => new(InputKind.Back);

    public static InputEvent SpaceDown => new(InputKind.SpaceDown);

    public static InputEvent SpaceUp => new(InputKind.SpaceUp);

    /// <summary>The developers' key: F12.</summary>
    public static InputEvent Options => new(InputKind.Options);

    /// <summary>In notches: up and to the right count more than 0.</summary>
    public static InputEvent Wheel(Vector2 notches) => new(InputKind.Wheel, position: notches);

    public int Touch { get; }

    public Vector2 Position { get; }

    internal InputKind Kind { get; }

    /// <summary>The frame after which it was posted, in seconds of the stage's clock.</summary>
    internal double Since { get; init; }

    internal bool ConcernsTouch => Kind <= InputKind.Cancel;

    public static InputEvent Down(int touch, Vector2 position) => new(InputKind.Down, touch, position);

    /// <summary>Also for a mouse that moves without its button.</summary>
    public static InputEvent Move(int touch, Vector2 position) => new(InputKind.Move, touch, position);

    public static InputEvent Up(int touch, Vector2 position) => new(InputKind.Up, touch, position);

    public static InputEvent Cancel(int touch) => new(InputKind.Cancel, touch);
}
