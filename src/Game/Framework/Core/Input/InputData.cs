/*
 * Carries one touch at one moment as plain values, with a struct for each stage from taking hold
 * to release; constructors copy their arguments unchecked into public fields.
 */
namespace Framework.Core;

/// <summary>A touch took hold of something.</summary>
public struct DownInputData(Vector2 worldPosition, int pointerIndex, IInput target)
{
    public Vector2 worldPosition = worldPosition;
    /// <summary>
    /// InputManager passes the place in the frame's touch list, or 0 for a dropped touch, and keys
    /// its captures by pointer ID instead.
    /// </summary>
    public int pointerIndex = pointerIndex;
    public IInput target = target;
}

/// <summary>The touch is still there.</summary>
public struct HoldInputData(Vector2 worldPosition, int pointerIndex, IInput target)
{
    public Vector2 worldPosition = worldPosition;
    public int pointerIndex = pointerIndex;
    public IInput target = target;
}

/// <summary>The touch has moved.</summary>
public struct DragInputData(Vector2 worldPosition, Vector2 worldDelta, int pointerIndex, IInput target)
{
    public Vector2 worldPosition = worldPosition;
    /// <summary>
    /// Taken as given, not worked out from worldPosition.
    /// </summary>
    public Vector2 worldDelta = worldDelta;
    public int pointerIndex = pointerIndex;
    public IInput target = target;
}

/// <summary>The touch is over.</summary>
public struct UpInputData(Vector2 worldPosition, int pointerIndex, bool isTap, bool discarded, IInput target)
{
    public Vector2 worldPosition = worldPosition;
    public int pointerIndex = pointerIndex;
    /// <summary>
    /// Set independently of discarded; nothing here keeps both from being true.
    /// </summary>
    public bool isTap = isTap;
    public bool discarded = discarded;
    public IInput target = target;
}
