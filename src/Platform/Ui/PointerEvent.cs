namespace Platform;

/// <summary>What a finger or the mouse does on a control.</summary>
/// <param name="Id">That of the touch; the mouse is <see cref="Touch.Mouse"/>.</param>
/// <param name="Position">On the screen, in pixels.</param>
/// <param name="IsCancelled">
/// The finger did not let go of it: the control was hidden, the window lost, or the finger has begun to drag something
/// around it.
/// </param>
public readonly record struct PointerEvent(int Id, Vector2 Position, bool IsCancelled = false);

/// <summary>
/// A component that hears when fingers come down on the graphics of its object or below it. Each press ends with a
/// release, whatever happens.
/// </summary>
public interface IPointerPress
{
    void WhenPointerDown(in PointerEvent pointer);

    void WhenPointerUp(in PointerEvent pointer);
}

/// <summary>A component that hears when a finger was put down on and lifted off the same control.</summary>
public interface IPointerClick
{
    void WhenPointerClicked(in PointerEvent pointer);
}

/// <summary>A component that hears of fingers that move along after coming down on its graphics.</summary>
public interface IPointerDrag
{
    /// <summary>What of a finger's way counts as pulling it.</summary>
    Vector2 PullOf(Vector2 way) => way;

    /// <summary>The position is where the finger came down, so that nothing of its way is lost.</summary>
    void WhenDragBegan(in PointerEvent pointer);

    void WhenDragged(in PointerEvent pointer);

    void WhenDragEnded(in PointerEvent pointer);
}
