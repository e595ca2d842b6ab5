namespace Platform;

/// <summary>Names for some of the 32 layers. The game gives them once, at its start.</summary>
public static class Layers
{
    private static readonly string?[] s_names = new string?[32];

    /// <summary>The names given so far, in the order of their layers.</summary>
    public static IEnumerable<string> Names => s_names.Where(static name => name is not null)!;

    public static void Name(int layer, string name) => s_names[layer] = name;

    /// <summary>The layer of that name; null for an unknown one.</summary>
    public static int? Find(string name) => Array.IndexOf(s_names, name) is >= 0 and var layer ? layer : null;

    public static string NameOf(int layer) => s_names[layer] ?? "";
}
