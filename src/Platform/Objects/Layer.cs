namespace Platform;

/// <summary>The names of the 32 layers that queries and collisions select by. The game names them once at its start.</summary>
public static class Layer
{
    public const int Count = 32;

    private static readonly string[] s_names = new string[Count];

    public static void Name(int layer, string name) => s_names[layer] = name;

    /// <summary>The number of a layer, or -1 when none has that name.</summary>
    public static int Find(string name) => Array.IndexOf(s_names, name);

    public static string NameOf(int layer) => s_names[layer] ?? "";

    /// <summary>A mask of named layers; unknown names are left out, with a line in the log.</summary>
    public static LayerMask MaskOf(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            if (Find(name) is var layer and >= 0) mask |= 1 << layer;
            else Log.WarningOnce($"There is no layer {name}.");
        }

        return mask;
    }
}
