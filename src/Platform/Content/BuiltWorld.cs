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

    public static IEnumerable<Resource> ReadPictures(string folder) =>
        Members(folder, Pictures).Select(entry => BuiltPicture.Read(entry.Value)).Select(
            picture => new PictureResource(WithoutEnding(picture.File), Path.Combine(folder, picture.File), picture));

    public static IEnumerable<Resource> ReadSounds(string folder) =>
        Members(folder, Sounds).Select(static entry => entry.Value["file"]!.AsText()).Select(
            file => new FileResource<AudioClip>(WithoutEnding(file), Path.Combine(folder, file), static (name, path) => AudioClip.FromWav(name, Resource.ReadFile(path))));

    /// <summary>In order of choice: a letter is taken from the first font that has it.</summary>
    public static IReadOnlyList<FileResource<Font>> ReadFonts(string folder) =>
        [.. Items(folder, Fonts).Select(static entry => entry.AsText()).Select(
            file => new FileResource<Font>(WithoutEnding(file), Path.Combine(folder, file), Font.Open))];

    public static IEnumerable<Resource> ReadTexts(string folder, Resources resources) =>
        Members(folder, Texts).Select(entry => BuiltText.Read(entry.Value).MakeResource(
            entry.Key, () => WorldNode.Read(Path.Combine(folder, entry.Key + ".json"), entry.Key), resources));

    public static IReadOnlyList<GameFile> ReadGames(string folder) =>
        [.. Items(folder, Games).Select(static game => new GameFile
        {
            Name = game["name"]!.AsText(),
            Title = game["title"]!.AsText(),
            Information = game["information"]?.AsText() ?? "",
            Scenes = [.. game["scenes"]!.Items.Select(static scene => scene.AsText())],
        })];

    public static IEnumerable<(string Name, string Code)> ReadColors(string folder) =>
        Members(folder, Colors).Select(static entry => (entry.Key, entry.Value.AsText()));

    private static IEnumerable<KeyValuePair<string, WorldNode>> Members(string folder, string list) => Read(folder, list)?.Members ?? [];

    private static IEnumerable<WorldNode> Items(string folder, string list) => Read(folder, list)?.Items ?? [];

    private static WorldNode? Read(string folder, string list)
    {
        var path = Path.Combine(folder, list);
        return File.Exists(path) ? WorldNode.Read(path, list) : null;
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

    public static BuiltText Read(WorldNode node) =>
        new(node["kind"]!.AsText(), [.. node["needs"]!.Items.Select(static need => need.AsText())]);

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
internal sealed record BuiltPicture(string File, Vector2 Pivot, float PixelsPerUnit, Vector4 Border, Vector2? Place)
{
    public static BuiltPicture Read(WorldNode node) => new(
        node["file"]!.AsText(),
        ReadPoint(node["pivot"]!),
        (float)node["pixelsPerUnit"]!.AsNumber(),
        node["border"]?.AsNumbers(4) is { } border ? new Vector4((float)border[0], (float)border[1], (float)border[2], (float)border[3]) : default,
        node["place"] is { } place ? ReadPoint(place) : null);

    private static Vector2 ReadPoint(WorldNode node) => node.AsNumbers(2) is var point ? new Vector2((float)point[0], (float)point[1]) : default;
}
