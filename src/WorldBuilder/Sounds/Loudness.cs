namespace WorldBuilder.Sounds;

/// <summary>
/// How loud ears find a sound, which its loudest sample does not tell: they hear little of what is low or over at once.
/// It is the momentary loudness of ITU-R BS.1770, at the sound's loudest moment.
/// </summary>
public static class Loudness
{
    private const double Moment = 0.4;
    private const int StepsInMoment = 20;

    /// <summary>In LUFS: -23 is a quiet conversation on television, and 10 more are heard as twice as loud.</summary>
    /// <param name="channels">A single one is heard from both sides.</param>
    public static double Measure(double[][] channels)
    {
        var length = channels[0].Length;
        var step = (int)(Moment / StepsInMoment * Sound.Rate);
        var steps = new double[length / step + StepsInMoment];
        foreach (var samples in channels)
        {
            var ear = new Ear();
            for (var i = 0; i < length; i++)
            {
                var heard = ear.Hear(samples[i]);
                steps[i / step] += heard * heard * 2 / channels.Length;
            }
        }

        // A short sound is measured with the silence behind it.
        double energy = 0, most = 0;
        for (var i = 0; i < steps.Length; i++)
        {
            energy += steps[i] - (i < StepsInMoment ? 0 : steps[i - StepsInMoment]);
            most = Math.Max(most, energy);
        }
        return 10 * Math.Log10(most / (step * StepsInMoment)) - 0.691;
    }

    /// <summary>The head lets more of what is high through to the ear, and hardly anything of what is very low.</summary>
    private sealed class Ear
    {
        private readonly Stage _head = Head();
        private readonly Stage _low = Low();

        public double Hear(double sample) => _low.Pass(_head.Pass(sample));

        private static Stage Head()
        {
            var (k, q) = (Math.Tan(Math.PI * 1681.974 / Sound.Rate), 0.7071752);
            var high = Math.Pow(10, 3.999844 / 20);
            var band = Math.Pow(high, 0.4996668);
            var all = 1 + k / q + k * k;
            return new Stage((high + band * k / q + k * k) / all, 2 * (k * k - high) / all, (high - band * k / q + k * k) / all,
                2 * (k * k - 1) / all, (1 - k / q + k * k) / all);
        }

        private static Stage Low()
        {
            var (k, q) = (Math.Tan(Math.PI * 38.13547 / Sound.Rate), 0.5003270);
            var all = 1 + k / q + k * k;
            return new Stage(1, -2, 1, 2 * (k * k - 1) / all, (1 - k / q + k * k) / all);
        }
    }

    private sealed class Stage(double b0, double b1, double b2, double a1, double a2)
    {
        private double _first;
        private double _second;

        public double Pass(double sample)
        {
            var result = b0 * sample + _first;
            _first = b1 * sample - a1 * result + _second;
            _second = b2 * sample - a2 * result;
            return result;
        }
    }
}
