namespace Framework.Core;

/// <summary>Something a touch can take hold of. Positions are in the world.</summary>
public interface IInput
{
    /// <summary>Told of the smallest movement, as whoever draws wants to be. To others a finger that hardly moves seems to rest.</summary>
    bool HeedsTremble => false;

    void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex);

    /// <summary>The touch is over; discarded when the game ended it and not the finger.</summary>
    void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded);

    void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex);

    /// <summary>Whether it takes the hold itself; else the hold slides the view.</summary>
    bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex);

    /// <summary>The finger has gone farther than a tap slips, so it is none. Told once for each touch.</summary>
    void PointerSlid(int pointerID)
    {
    }
}
