namespace Platform;

public enum TouchPhase : byte
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>The pointer was lost: nobody let go on purpose.</summary>
    Cancelled,
}

/// <summary>One finger, or the left mouse button, as it is in this frame.</summary>
/// <param name="Id">The same from the first frame to the last; <see cref="Mouse"/> for the mouse.</param>
/// <param name="Position">In pixels of the window, from its lower left corner. It may lie outside.</param>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase)
{
    public const int Mouse = -1;

    /// <summary>This is its last frame.</summary>
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Cancelled;
}
