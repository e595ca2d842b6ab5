namespace Platform;

/// <summary>What the screen controls of a stage make of the touches.</summary>
public sealed class UiInput
{
    private readonly HashSet<int> _over = [];

    internal UiInput()
    {
    }

    /// <summary>Whether a touch lies on a screen control that takes it, so that the room behind leaves it alone.</summary>
    public bool IsPointerOver(int pointerId) => _over.Contains(pointerId);

    internal void SetOver(int pointerId, bool over)
    {
        if (over) _over.Add(pointerId);
        else _over.Remove(pointerId);
    }
}
