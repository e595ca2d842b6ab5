namespace WorldBuilder.Sounds;

/// <summary>A gentle filter (12 dB an octave) whose frequency may move while it runs.</summary>
public struct Filter
{
    const double Damping = 1.3;

    double _band;
    double _low;

    public double Low(double input, double frequency)
    {
        Step(input, frequency);
        return _low;
    }

    public double High(double input, double frequency) => Step(input, frequency);

    double Step(double input, double frequency)
    {
        var g = Math.Tan(Math.PI * Math.Clamp(frequency, 10, Sound.Rate * 0.45) / Sound.Rate);
        var high = (input - (Damping + g) * _band - _low) / (1 + g * (Damping + g));
        var band = g * high + _band;
        var low = g * band + _low;
        _band = g * high + band;
        _low = g * band + low;
        return high;
    }
}
