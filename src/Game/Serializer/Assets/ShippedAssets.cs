namespace FastSerializer;

/// <summary>
/// All assets that come with this program, by the hash of the name under which saves know them: "pictures/apple" is a
/// sprite, "pictures/apple.png" its picture, "templates/cup" a template and "templates/cup:Game.Mug" a component of it.
/// </summary>
public sealed class ShippedAssets(Resources resources)
{
    private const string PictureEnding = ".png";

    private Dictionary<int, string>? _names;

    /// <summary>The names of what lies at a path, but for the components of a template.</summary>
    public static string[] NamesAt(string path) => path.StartsWith("pictures/", StringComparison.Ordinal) ? [path + PictureEnding, path] : [path];

    public static string NameOfPart(string template, Type kind) => $"{template}:{kind.FullName}";

    public static bool IsTemplate(string path) => path.StartsWith("templates/", StringComparison.Ordinal);

    /// <summary>Null for what is not shipped, or has no name of its own.</summary>
    public int? HashOf(Object asset) => NameOf(asset) is { } name ? NameHash.Of32(name) : null;

    /// <summary>The asset of that hash, read if need be; null when this program has none.</summary>
    /// <param name="hash">As the asset file has it.</param>
    /// <param name="kind">Its exact type, without which no component is found.</param>
    public Object? Find(int hash, Type? kind)
    {
        if (kind is not null && typeof(Component).IsAssignableFrom(kind))
        {
            string? template = resources.Paths.FirstOrDefault(path => IsTemplate(path) && NameHash.Of32(NameOfPart(path, kind)) == hash);
            return template is null ? null : resources.Get(template, kind);
        }

        _names ??= resources.Paths.SelectMany(NamesAt).DistinctBy(NameHash.Of32).ToDictionary(NameHash.Of32);
        return _names.TryGetValue(hash, out string? name) ? resources.Get<Object>(name) : null;
    }

    private string? NameOf(Object asset) => asset switch
    {
        // Of several components of one kind the name means the first.
        Component part => ReferenceEquals(part.GameObject.Get(part.GetType()), part) && resources.PathOf(part.GameObject) is { } template
            ? NameOfPart(template, part.GetType())
            : null,
        Texture2D => resources.PathOf(asset) is { } picture ? picture + PictureEnding : null,
        _ => resources.PathOf(asset),
    };
}
