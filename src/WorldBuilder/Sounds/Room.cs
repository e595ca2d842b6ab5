/*
 * Adds an echo to one channel's samples in place. Four delays each listen to the dry samples and
 * sum into one echo, which two more delays then blur, one after the other, before it is mixed
 * back.
 */
namespace WorldBuilder.Sounds;

/// <summary>The soft echo of a small room with carpets: a few delays that feed themselves.</summary>
public static class Room
{
    /// <summary>Seconds it is heard after the sound.</summary>
    public const double Tail = 0.7;

    private static readonly int[] s_walls = [1116, 1277, 1422, 1617];
    private static readonly int[] s_corners = [556, 225];

    public static void Add(double[] samples, double amount, int channel)
    {
        var echo = new double[samples.Length];
        // The second channel's delays are 23 samples longer, so that its echo differs from the
        // first's.
        foreach (var wall in s_walls) AddWall(samples, echo, wall + channel * 23);
        foreach (var corner in s_corners) Scatter(echo, corner + channel * 23);
        for (var i = 0; i < samples.Length; i++) samples[i] += echo[i] * amount * 0.3;
    }

    private static void AddWall(double[] samples, double[] echo, int delay)
    {
        var line = new double[delay];
        var muffled = 0.0;
        for (var i = 0; i < samples.Length; i++)
        {
            var heard = line[i % delay];
            // The weights add up to 1 and 0.74 of the result goes back, so each round is weaker
            // and duller and the echo dies.
            muffled = heard * 0.65 + muffled * 0.35;
            line[i % delay] = samples[i] + muffled * 0.74;
            echo[i] += heard;
        }
    }

    private static void Scatter(double[] echo, int delay)
    {
        var line = new double[delay];
        for (var i = 0; i < echo.Length; i++)
        {
            var heard = line[i % delay];
            line[i % delay] = echo[i] + heard * 0.5;
            echo[i] = heard - echo[i] * 0.5;
        }
    }
}
