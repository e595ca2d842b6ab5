namespace Framework.Utility;

public static class MathfExtensions
{
    /// <summary>Rounds to so many decimals, exact halves to the even neighbour; all in single precision.</summary>
    public static float Simplify(this float f, int decimals = 2)
    {
        var power = MathF.Pow(10, decimals);
        return MathF.Round(power * f, MidpointRounding.ToEven) / power;
    }

    public static Vector2 Simplify(this Vector2 v, int decimals = 2) => new(v.x.Simplify(decimals), v.y.Simplify(decimals));

    public static Vector3 Simplify(this Vector3 v, int decimals = 2) =>
        new(v.x.Simplify(decimals), v.y.Simplify(decimals), v.z.Simplify(decimals));
}
