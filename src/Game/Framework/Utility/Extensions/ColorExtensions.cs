namespace Framework.Utility;

public static class ColorExtensions
{
    public static Color Clamp(this Color color) => new(
        Math.Clamp(color.r, 0, 1),
        Math.Clamp(color.g, 0, 1),
        Math.Clamp(color.b, 0, 1),
        Math.Clamp(color.a, 0, 1));

    /// <summary>Equal as far as anybody could see: to two decimals in every channel.</summary>
    public static bool Compare(this Color a, Color b) =>
        a.r.Simplify() == b.r.Simplify() &&
        a.g.Simplify() == b.g.Simplify() &&
        a.b.Simplify() == b.b.Simplify() &&
        a.a.Simplify() == b.a.Simplify();
}
