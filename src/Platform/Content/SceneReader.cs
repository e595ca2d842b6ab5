namespace Platform;

/// <summary>
/// Builds scene objects from a world file. First all objects stand in their places with all their components, then the
/// components are filled, so that a reference may name any of them; hooks run when the load closes.
/// </summary>
internal sealed class SceneReader
{
    private static readonly string[] s_objectWords =
        ["name", "from", "takes", "with", "picture", "at", "turn", "size", "active", "layer", "label", "static", "components", "children", "change"];

    private static readonly string[] s_changeWords = s_objectWords.Except(["from", "takes", "with", "change"]).ToArray();

    private readonly Resources _resources;
    private readonly Scene _scene;
    private readonly ValueReader _values;
    private readonly List<(Component Component, WorldNode? Fields, bool IsNew)> _toFill = [];

    private SceneReader(Resources resources, Scene scene)
    {
        _resources = resources;
        _scene = scene;
        _values = new ValueReader(resources);
    }

    /// <summary>Fills a scene from a list of objects.</summary>
    public static void Fill(Scene scene, WorldNode objects, Resources resources)
    {
        using var load = Stage.Current.Loads.Open();
        var reader = new SceneReader(resources, scene);
        foreach (var node in objects.Items) reader.Try(() => reader.ReadObject(node, parent: null));
        reader.FillComponents();
    }

    /// <summary>Builds a template in a scene of its own, where nothing ever becomes active.</summary>
    public static GameObject ReadTemplate(string name, WorldNode node, Resources resources, Action<GameObject>? whenPlaced, GameObject? start = null)
    {
        using var assets = InstanceIds.MakingAssets();
        var reader = new SceneReader(resources, new Scene(name, name) { IsLive = false, IsValid = false });
        var template = reader.ReadObject(node, parent: null, name, start);
        // Known before its references are read: two templates may name each other.
        whenPlaced?.Invoke(template);
        reader.FillComponents();
        return template;
    }

    private GameObject ReadObject(WorldNode node, Transform? parent, string? name = null, GameObject? start = null)
    {
        // A template as it stands needs only its name.
        if (node.IsText) node = node.Record([new("from", node)]);

        CheckWords(node, s_objectWords);
        if (HandedValues.AreIn(node)) (node, start) = FillIn(node);

        var thing = MakeObject(node, parent, node["name"]?.AsText() ?? name ?? node["picture"]?.AsText(), start);
        ReadLook(node, thing);
        ReadParts(node, thing);
        foreach (var (path, change) in node["change"]?.Members ?? [])
        {
            Try(() => ReadChange(change, FindBelow(thing, path, change)));
        }

        return thing;
    }

    /// <summary>
    /// The text with its values in their places, and what it starts from: the templates that take values are built anew
    /// for it, each from the one before.
    /// </summary>
    private (WorldNode Text, GameObject? Start) FillIn(WorldNode node)
    {
        var line = HandedValues.LineOf(node, typeof(GameObject), _resources);
        var filled = HandedValues.Fill([.. line.SkipWhile(static text => !HandedValues.AreIn(text))]);
        GameObject? start = null;
        for (var i = 0; i < filled.Count - 1; i++)
        {
            start = ReadTemplate(Path.GetFileName(filled[i + 1]["from"]!.AsText()), filled[i], _resources, whenPlaced: null, start);
        }

        return (filled[^1], start);
    }

    private GameObject MakeObject(WorldNode node, Transform? parent, string? name, GameObject? start)
    {
        if (node["from"] is not { } from)
        {
            var thing = new GameObject(name ?? throw node.Error("an object needs a \"name\", a \"picture\" or a template to start \"from\""), _scene);
            if (parent is not null) thing.Transform.SetParent(parent, keepWorld: false);
            return thing;
        }

        var template = start ?? _resources.GetPattern(from);
        return Copier.CopyPart(template, name ?? template.Name, parent, _scene);
    }

    private void ReadChange(WorldNode node, GameObject thing)
    {
        CheckWords(node, s_changeWords);
        if (node["name"] is { } name) thing.Name = name.AsText();
        ReadLook(node, thing);
        ReadParts(node, thing);
    }

    private void CheckWords(WorldNode node, string[] known)
    {
        try
        {
            node.AllowOnly(known);
        }
        catch (WorldError error)
        {
            _resources.Report(error);
        }
    }

    /// <summary>The words that say what an object looks like and where it is. One that is mistaken leaves the others alone.</summary>
    private void ReadLook(WorldNode node, GameObject thing)
    {
        try
        {
            ReadPicture(node, thing);
        }
        catch (WorldError error)
        {
            _resources.Report(error);
        }

        foreach (var (word, value) in node.Members)
        {
            try
            {
                ReadPlace(word, value, thing);
            }
            catch (WorldError error)
            {
                _resources.Report(error);
            }
        }
    }

    /// <summary>The short way to show a picture. A part of a drawing goes where it belongs in the whole.</summary>
    private void ReadPicture(WorldNode node, GameObject thing)
    {
        if (node["picture"] is not { IsNull: false } picture) return;

        // A template may show its picture on a part of its own.
        var shown = (node["from"] is null ? null : thing.GetBelow<SpriteRenderer>(includeInactive: true)) ?? thing.GetOrAdd<SpriteRenderer>();
        shown.Sprite = (Sprite?)_resources.Get(picture.AsText(), typeof(Sprite), picture);
        if (_resources.PlaceOf(picture.AsText()) is { } place) thing.Transform.LocalPosition = new Vector3(place.x, place.y, thing.Transform.LocalPosition.z);
    }

    private static void ReadPlace(string word, WorldNode value, GameObject thing)
    {
        var transform = thing.Transform;
        switch (word)
        {
            case "at":
                transform.LocalPosition = ReadPoint(value, transform.LocalPosition.z);
                break;
            case "turn":
                transform.LocalRotation = ValueReader.ReadTurn(value);
                break;
            case "size":
                transform.LocalScale = value.IsNumber ? Vector3.One * (float)value.AsNumber() : ReadPoint(value, 1);
                break;
            case "active":
                thing.SetActive(value.AsFlag());
                break;
            case "layer":
                thing.Layer = ValueReader.ReadLayer(value);
                break;
            case "label":
                thing.Label = value.AsText();
                break;
            case "static":
                thing.IsStatic = value.AsFlag();
                break;
        }
    }

    private static Vector3 ReadPoint(WorldNode node, float z)
    {
        var numbers = node.AsNumbers(node.Items.Count == 3 ? 3 : 2);
        return new Vector3((float)numbers[0], (float)numbers[1], numbers.Length == 3 ? (float)numbers[2] : z);
    }

    private void ReadParts(WorldNode node, GameObject thing)
    {
        foreach (var (name, fields) in node["components"]?.Members ?? [])
        {
            Try(() => ReadComponent(thing, name, fields));
        }

        foreach (var child in node["children"]?.Items ?? [])
        {
            Try(() => ReadObject(child, thing.Transform));
        }
    }

    /// <summary>Adds a component, or finds the one to change; "Name#2" is the second of its kind, null removes one.</summary>
    private void ReadComponent(GameObject thing, string written, WorldNode fields)
    {
        var number = 1;
        var name = written;
        if (written.LastIndexOf('#') is > 0 and var mark && int.TryParse(written.AsSpan(mark + 1), out number)) name = written[..mark];

        var type = TypeCatalog.FindWritten(name, typeof(Component), fields);
        if (type.IsAbstract) throw fields.Error($"{type.Name} is only the base of components and cannot be added itself");

        var present = thing.Components.Where(component => component.GetType() == type).ElementAtOrDefault(number - 1);
        if (fields.IsNull)
        {
            Object.DestroyNow(present ?? throw fields.Error($"\"{thing.Name}\" has no {written} to remove"));
            _toFill.RemoveAll(entry => entry.Component.IsDestroyed);
            return;
        }

        if (present is not null)
        {
            _toFill.Add((present, fields, IsNew: false));
            return;
        }

        // Companions come along, as they do in code; the file may still fill them.
        var before = thing.Components.Count;
        var added = thing.Add(type);
        foreach (var companion in thing.Components.Skip(before))
        {
            if (!ReferenceEquals(companion, added)) _toFill.Add((companion, null, IsNew: true));
        }

        _toFill.Add((added, fields, IsNew: true));
    }

    private void FillComponents()
    {
        // The layer's own kinds first: those of the game look at their colliders and renderers.
        foreach (var (component, fields, isNew) in _toFill.OrderBy(static entry => entry.Component.GetType().Assembly != typeof(Object).Assembly))
        {
            Try(() =>
            {
                if (isNew)
                {
                    Completed.Complete(component);
                    component.WhenDesigned();
                }

                _values.Self = component.GameObject;
                _values.ReadInto(fields, component);
            });
        }
    }

    private static GameObject FindBelow(GameObject thing, string path, WorldNode place)
    {
        if (thing.Transform.Find(path) is { } found) return found.GameObject;

        var names = thing.GetAllBelow<Transform>(includeInactive: true).Skip(1).Select(static below => below.Name);
        throw place.Error($"\"{thing.Name}\" has nothing called \"{path}\" below it.{NearestName.Hint(path, names)}");
    }

    /// <summary>One mistake costs the word, component or object it is in; the build step hears of all of them.</summary>
    private void Try(Action read)
    {
        try
        {
            read();
        }
        catch (WorldError error)
        {
            _resources.Report(error);
        }
    }
}
