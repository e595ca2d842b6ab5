namespace Framework.Core;

/// <summary>What zones and sockets hear about a dragged item.</summary>
public sealed class DraggableEventData
{
    public Draggable draggable = null!;
    public Vector2 worldPointerPosition;

    /// <summary>Since the last step in which the pointer moved; zero when touched and let go.</summary>
    public Vector2 worldPointerDelta;
}
