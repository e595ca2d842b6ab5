namespace Platform;

/// <summary>Something that is read from text: a template, a piece of data, a scene.</summary>
internal abstract class TextResource(string path, Func<WorldNode> read) : Resource(path)
{
    private readonly Lock _lock = new();
    private WorldNode? _node;

    /// <summary>What the file says; read on whichever thread needs it first.</summary>
    public WorldNode Node
    {
        get
        {
            lock (_lock) return _node ??= read();
        }
    }

    public override void Prepare() => _ = Node;

    public override void Release()
    {
        lock (_lock) _node = null;
    }
}

internal sealed class SceneResource(string path, Func<WorldNode> read) : TextResource(path, read)
{
    public override bool Gives(Type type) => false;

    public override Object? Get(Type type) => null;

    public override bool Holds(Object asset) => false;
}

internal sealed class TemplateResource(string path, Func<WorldNode> read, Resources resources) : TextResource(path, read)
{
    private GameObject? _template;
    private bool _isHandedOut;

    public override bool Gives(Type type) => type == typeof(GameObject) || typeof(Component).IsAssignableFrom(type) || type == typeof(Object);

    public override bool Holds(Object asset) => ReferenceEquals(asset, _template);

    public override Object? Get(Type type)
    {
        _isHandedOut = true;
        var template = GetPattern();
        return type.IsInstanceOfType(template) ? template : template.Get(type);
    }

    /// <summary>For those who copy it and keep nothing of it.</summary>
    public GameObject GetPattern()
    {
        if (_template.IsGone()) SceneReader.ReadTemplate(Name, Node, resources, template => _template = template);
        return _template!;
    }

    /// <summary>Most templates serve only to furnish a room. One that somebody may hold has to stay the same thing.</summary>
    public override void Release()
    {
        base.Release();
        if (!_isHandedOut) _template = null;
    }
}

internal sealed class DataResource(string path, string kind, Func<WorldNode> read, Resources resources) : TextResource(path, read)
{
    private Object? _asset;

    private Type? Kind => field ??= TypeCatalog.Current.Find(kind);

    public override bool Gives(Type type) => Kind is not null && type.IsAssignableFrom(Kind);

    public override bool Holds(Object asset) => ReferenceEquals(asset, _asset);

    public override Object? Get(Type type)
    {
        if (_asset.IsAlive()) return _asset;

        using var assets = InstanceIds.MakingAssets();
        _asset = (Object)TypeCatalog.Current.Create(Kind!);
        _asset.Name = Name;
        Completed.Complete(_asset);
        var reader = new ValueReader(resources);
        foreach (var text in HandedValues.Fill(HandedValues.LineOf(Node, Kind!, resources))) reader.ReadInto(text.Without("from"), _asset);
        return _asset;
    }
}

/// <summary>A file that is handed on as text, without the designers' comments.</summary>
internal sealed class TextAssetResource(string path, Func<WorldNode> read) : TextResource(path, read)
{
    private TextAsset? _asset;

    public override bool Gives(Type type) => type.IsAssignableFrom(typeof(TextAsset));

    public override bool Holds(Object asset) => ReferenceEquals(asset, _asset);

    public override Object? Get(Type type)
    {
        if (_asset.IsAlive()) return _asset;

        using var assets = InstanceIds.MakingAssets();
        return _asset = new TextAsset { Name = Name, Text = Node.ToString() };
    }
}
