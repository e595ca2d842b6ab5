namespace Platform;

/// <summary>
/// The named layers that everything drawn belongs to. The game names them once at its start, back to front; a layer's
/// number is its place in that list.
/// </summary>
public static class SortingLayer
{
    private static string[] s_names = ["Default"];

    /// <summary>All layers, the hindmost first.</summary>
    public static IReadOnlyList<string> Names
    {
        get => s_names;
        set => s_names = value.Count > 0 ? [.. value] : throw new ArgumentException("There is at least one layer.", nameof(value));
    }

    /// <summary>The number of a layer; an unknown one counts as the hindmost, with a line in the log.</summary>
    public static int Find(string name)
    {
        var layer = Array.IndexOf(s_names, name);
        if (layer >= 0) return layer;

        Log.WarningOnce($"There is no sorting layer {name}.");
        return 0;
    }

    public static string NameOf(int layer) => (uint)layer < (uint)s_names.Length ? s_names[layer] : "";
}
