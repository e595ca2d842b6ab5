namespace Platform;

/// <summary>What <see cref="MathF"/> lacks.</summary>
public static class Maths
{
    /// <summary>Between two numbers; <paramref name="t"/> is clamped to 0 to 1.</summary>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>How far a number is on the way from <paramref name="a"/> to <paramref name="b"/>, from 0 to 1.</summary>
    public static float InverseLerp(float a, float b, float value) => a == b ? 0 : Math.Clamp((value - a) / (b - a), 0, 1);

    /// <summary>Keeps a number between two others, also where those have been mixed up: the lower bound is asked first.</summary>
    public static float Limit(float value, float min, float max) => value < min ? min : MathF.Min(value, max);

    /// <summary>Equal but for the last digits that single precision cannot keep.</summary>
    public static bool NearlyEqual(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
