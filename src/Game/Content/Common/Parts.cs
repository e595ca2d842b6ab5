namespace Content.Common;

internal static class Parts
{
    /// <summary>Shows all of them, or hides them.</summary>
    public static void SetActive(this GameObject[] parts, bool active)
    {
        foreach (var part in parts) part.SetActive(active);
    }
}
