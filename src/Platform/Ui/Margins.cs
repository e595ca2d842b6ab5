namespace Platform;

/// <summary>What stays free at the four edges of a rectangle.</summary>
[Serializable]
public struct Margins(float left, float right, float top, float bottom)
{
    public float left = left;
    public float right = right;
    public float top = top;
    public float bottom = bottom;
}
