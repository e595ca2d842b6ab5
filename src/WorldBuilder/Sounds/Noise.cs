namespace WorldBuilder.Sounds;

/// <summary>Noise that is the same in every build, and in a loop the same in every round.</summary>
public sealed class Noise(int seed, double? loop)
{
    private readonly int _round = loop is { } seconds ? (int)(seconds * Sound.Rate) : int.MaxValue;
    private double _rumble;

    public double Hiss(int index)
    {
        var bits = (uint)(index % _round) * 2654435761u + (uint)seed * 40503u + 12345u;
        bits = (bits ^ (bits >> 16)) * 2246822519u;
        bits = (bits ^ (bits >> 13)) * 3266489917u;
        return (bits ^ (bits >> 16)) / (double)uint.MaxValue * 2 - 1;
    }

    public double Rumble(int index) => (_rumble = _rumble * 0.985 + Hiss(index) * 0.12);
}
