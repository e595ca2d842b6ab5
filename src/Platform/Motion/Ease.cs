namespace Platform;

/// <summary>How a tween gets from its start to its end.</summary>
public enum Ease : byte
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
}

/// <summary>The shapes behind the eases: 0 gives 0 and 1 gives 1, what lies between may overshoot.</summary>
public static class Eases
{
    private const float BackOvershoot = 1.70158f;

    /// <param name="ease">The shape.</param>
    /// <param name="t">How much of the time has passed, 0 to 1.</param>
    /// <param name="strength">
    /// How far the back eases swing over, or how high the elastic ones swing (less than 1 counts as 1); 0 for the usual.
    /// </param>
    public static float At(Ease ease, float t, float strength = 0) => ease switch
    {
        Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
        Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
        Ease.InQuad => t * t,
        Ease.OutQuad => t * (2 - t),
        Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.InCirc => InCirc(t),
        Ease.OutCirc => 1 - InCirc(1 - t),
        Ease.InOutCirc => t < 0.5f ? InCirc(2 * t) / 2 : 1 - InCirc(2 - 2 * t) / 2,
        Ease.InBack => InBack(t, Overshoot(strength)),
        Ease.OutBack => 1 - InBack(1 - t, Overshoot(strength)),
        // Each half has only half the room, so it swings further to look the same.
        Ease.InOutBack when t < 0.5f => InBack(2 * t, Overshoot(strength) * 1.525f) / 2,
        Ease.InOutBack => 1 - InBack(2 - 2 * t, Overshoot(strength) * 1.525f) / 2,
        Ease.InElastic => 1 - OutElastic(1 - t, strength),
        Ease.OutElastic => OutElastic(t, strength),
        Ease.InOutElastic => t < 0.5f ? (1 - OutElastic(1 - 2 * t, strength)) / 2 : (1 + OutElastic(2 * t - 1, strength)) / 2,
        Ease.InBounce => 1 - OutBounce(1 - t),
        Ease.OutBounce => OutBounce(t),
        Ease.InOutBounce => t < 0.5f ? (1 - OutBounce(1 - 2 * t)) / 2 : (1 + OutBounce(2 * t - 1)) / 2,
        _ => t,
    };

    private static float Overshoot(float strength) => strength == 0 ? BackOvershoot : strength;

    private static float InCirc(float t) => 1 - MathF.Sqrt(MathF.Max(0, 1 - t * t));

    private static float InBack(float t, float overshoot) => t * t * ((overshoot + 1) * t - overshoot);

    private static float OutElastic(float t, float height)
    {
        if (t is <= 0 or >= 1) return t;

        const float swing = 0.3f;
        height = MathF.Max(height, 1);
        // Shifted so that a higher swing still leaves from 0.
        var shift = swing / MathF.Tau * MathF.Asin(1 / height);
        return 1 + height * MathF.Pow(2, -10 * t) * MathF.Sin((t - shift) * MathF.Tau / swing);
    }

    /// <summary>Four parabolas, each hop lower and shorter than the one before.</summary>
    private static float OutBounce(float t)
    {
        const float steepness = 7.5625f;
        const float unit = 2.75f;
        var (middle, floor) = t switch
        {
            < 1 / unit => (0f, 0f),
            < 2 / unit => (1.5f / unit, 0.75f),
            < 2.5f / unit => (2.25f / unit, 0.9375f),
            _ => (2.625f / unit, 0.984375f),
        };
        return steepness * (t - middle) * (t - middle) + floor;
    }
}
