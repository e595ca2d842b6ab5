namespace WorldBuilder.Sounds;

/// <summary>Reads the "sounds" files of a world: each is a group of recipes, each recipe one sound.</summary>
public static class SoundRecipes
{
    /// <summary>Every sound of a world, but for those with a mistake.</summary>
    public static IReadOnlyCollection<Sound> Read(string world, List<WorldError> mistakes)
    {
        var sounds = new Dictionary<string, Sound>();
        foreach (var file in WorldFiles.Read(world, "sounds", mistakes))
        {
            foreach (var (name, recipe) in file.Node.Members)
            {
                try
                {
                    if (!sounds.TryAdd(name, recipe["from"] is null ? Read(name, file.Group, recipe) : ReadShifted(name, file, recipe)))
                        throw recipe.Error($"the sound \"{name}\" stands in the group {sounds[name].Group} as well");
                }
                catch (WorldError mistake)
                {
                    mistakes.Add(mistake);
                }
            }
        }
        return sounds.Values;
    }

    /// <summary>Another sound of the same file, some half steps higher or lower: as a smaller or larger one would make it.</summary>
    private static Sound ReadShifted(string name, WorldFile file, WorldNode recipe)
    {
        recipe.AllowOnly("from", "rise");
        var from = recipe["from"]!;
        var known = file.Node.Members.Where(static other => other.Value["from"] is null).ToDictionary();
        if (!known.TryGetValue(from.AsText(), out var start))
            throw from.Error($"this file has no sound \"{from.AsText()}\" with voices of its own.{NearestName.Hint(from.AsText(), known.Keys)}");

        var sound = Read(name, file.Group, start);
        var rise = recipe.NumberOr("rise", 0);
        // Mouths differ far less than voices: a fourth as much.
        var voices = Array.ConvertAll(sound.Voices, voice => voice with { Pitch = voice.Pitch.Shifted(rise), MouthSize = Math.Pow(2, -rise / 48) });
        return sound with { Recipe = sound.Recipe + recipe, Voices = voices };
    }

    private static Sound Read(string name, string group, WorldNode recipe)
    {
        recipe.AllowOnly("voices", "volume", "room", "loop");
        // The same numbers in every build, or each would sound a little different.
        var random = new Random(name.Aggregate(17, (sum, letter) => sum * 31 + letter));
        Voice[] voices = [.. (recipe["voices"] ?? throw recipe.Error("\"voices\" is missing")).Items.SelectMany(voice => Voice.Read(voice, random))];
        if (voices.Length == 0) throw recipe.Error("a sound needs at least one voice");
        return new Sound(name, group, recipe.ToString(), voices,
            Math.Clamp(recipe.NumberOr("volume", 1), 0, 1), Math.Clamp(recipe.NumberOr("room", 0), 0, 1), recipe["loop"]?.AsNumber());
    }
}
