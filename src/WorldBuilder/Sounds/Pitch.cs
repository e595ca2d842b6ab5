/*
 * Turns a note or a plain number from a world file into a frequency, counting half steps from A4
 * at 440.
 */
namespace WorldBuilder.Sounds;

/// <summary>Notes ("C5", "F#4", "Bb3") and frequencies.</summary>
public static class Pitch
{
    /// <summary>
    /// A letter's index is its half steps above C; the blanks hold the black keys' places.
    /// </summary>
    private const string Steps = "C D EF G A B";

    public static double Read(WorldNode node) => node.IsNumber ? node.AsNumber() : Read(node.AsText(), node);

    public static double Read(string note, WorldNode place)
    {
        var step = note.Length < 2 ? -1 : Steps.IndexOf(note[0]);
        // IndexOf finds a blank too, so it is refused here.
        if (step < 0 || note[0] == ' ' || !int.TryParse(note[^1..], out var octave))
            throw place.Error($"\"{note}\" is no note: write a letter, perhaps # or b, and an octave, such as C5 or F#4");
        step += note[1..^1] switch
        {
            "" => 0, "#" => 1, "b" => -1,
            _ => throw place.Error($"\"{note}\" is no note: only # or b stands between letter and octave"),
        };
        // C5 gives 12 + 0 - 9 = 3 half steps, about 523.25.
        return Shift(440, (octave - 4) * 12 + step - 9);
    }

    public static double Shift(double frequency, double halfSteps) => frequency * Math.Pow(2, halfSteps / 12);
}
