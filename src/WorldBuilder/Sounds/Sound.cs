namespace WorldBuilder.Sounds;

/// <summary>A sound to be made, as its recipe describes it.</summary>
/// <param name="Room">0 to 1: how much of a small room is heard around it.</param>
/// <param name="Loop">For a loop, its length in seconds; it starts again without a seam.</param>
public sealed record Sound(string Name, string Group, string Recipe, Voice[] Voices, double Volume, double Room, double? Loop)
{
    public const int Rate = 44100;

    public string File => $"sounds/{Name}.wav";
    public int Channels => Voices.Any(voice => voice.Pan != 0) ? 2 : 1;
}
