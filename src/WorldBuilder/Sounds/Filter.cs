namespace WorldBuilder.Sounds;

/// <summary>A filter (12 dB an octave) whose frequency may move while it runs.</summary>
/// <param name="damping">Above 1 it is gentle; near 0 it rings at its frequency.</param>
public struct Filter(double damping)
{
    private const double Gentle = 1.3;

    private double _band;
    private double _low;

    public Filter() : this(Gentle) { }

    public double Low(double input, double frequency)
    {
        Step(input, frequency);
        return _low;
    }

    public double High(double input, double frequency) => Step(input, frequency).High;

    /// <summary>What is near the frequency, as loud as it came in.</summary>
    public double Near(double input, double frequency) => Step(input, frequency).Band * damping;

    private (double High, double Band) Step(double input, double frequency)
    {
        var g = Math.Tan(Math.PI * Math.Clamp(frequency, 10, Sound.Rate * 0.45) / Sound.Rate);
        var high = (input - (damping + g) * _band - _low) / (1 + g * (damping + g));
        var band = g * high + _band;
        var low = g * band + _low;
        _band = g * high + band;
        _low = g * band + low;
        return (high, band);
    }
}
