using System.Text.Json;

namespace Platform;

/// <summary>Reads the lists that the build step leaves in its folder. A missing list is an empty one.</summary>
internal static class BuiltWorld
{
    public const string Pictures = "pictures.json";
    public const string Sounds = "sounds.json";
    public const string Fonts = "fonts.json";
    public const string Texts = "world.json";
    public const string Games = "games.json";
    public const string Colors = "colors.json";

    public static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web) { WriteIndented = true };

    public static T Read<T>(string folder, string list) where T : new()
    {
        var path = Path.Combine(folder, list);
        return File.Exists(path) ? JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Json) ?? new T() : new T();
    }

    public static IEnumerable<Resource> ReadPictures(string folder)
    {
        foreach (var picture in Read<Dictionary<string, BuiltPicture>>(folder, Pictures).Values)
        {
            yield return new PictureResource(WithoutEnding(picture.File), Path.Combine(folder, picture.File), picture);
        }
    }

    public static IEnumerable<Resource> ReadSounds(string folder)
    {
        foreach (var sound in Read<Dictionary<string, BuiltSound>>(folder, Sounds).Values)
        {
            yield return new SoundResource(WithoutEnding(sound.File), Path.Combine(folder, sound.File));
        }
    }

    /// <summary>In order of choice: a letter is taken from the first font that has it.</summary>
    public static IReadOnlyList<Resource> ReadFonts(string folder) =>
        [.. Read<List<string>>(folder, Fonts).Select(file => new FontResource(WithoutEnding(file), Path.Combine(folder, file)))];

    public static IEnumerable<Resource> ReadTexts(string folder, Resources resources)
    {
        foreach (var (path, text) in Read<Dictionary<string, BuiltText>>(folder, Texts))
        {
            yield return text.MakeResource(path, () => WorldNode.Read(Path.Combine(folder, path + ".json"), path), resources);
        }
    }

    private static string WithoutEnding(string file) => file[..file.LastIndexOf('.')];
}

/// <summary>A template, a piece of data or a scene, as listed in a built world.</summary>
/// <param name="Kind">"template", "scene", "text", or the full name of a data asset's class.</param>
/// <param name="Needs">Paths of all that it refers to.</param>
internal sealed record BuiltText(string Kind, string[] Needs)
{
    public const string Template = "template";
    public const string Scene = "scene";
    public const string Text = "text";

    public Resource MakeResource(string path, Func<WorldNode> read, Resources resources) => Kind switch
    {
        Template => new TemplateResource(path, read, resources) { Needs = Needs },
        Scene => new SceneResource(path, read) { Needs = Needs },
        Text => new TextAssetResource(path, read) { Needs = Needs },
        _ => new DataResource(path, Kind, read, resources) { Needs = Needs },
    };
}

/// <summary>A picture, as listed in a built world; sizes are in pixels of its file.</summary>
/// <param name="File">From the folder of the built world.</param>
/// <param name="Pivot">As a fraction of the size, from the lower left.</param>
/// <param name="PixelsPerUnit">How many pixels make one world unit.</param>
/// <param name="Border">What keeps its size when the picture is stretched: left, bottom, right, top.</param>
/// <param name="Place">For a part of a drawing: where it belongs in the whole, in world units.</param>
internal sealed record BuiltPicture(string File, float[] Pivot, float PixelsPerUnit, float[]? Border, float[]? Place);

internal sealed record BuiltSound(string File);
