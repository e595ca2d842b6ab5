using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>A component that is wired to others in every way a field allows.</summary>
public class Wired : Behaviour
{
    public string note = "";
    public Wired? next;
    public Object? any;
    public Wired?[]? row;
    public List<Wired?>? line;
    public SharedNote? shared;

    [NotSaved] public List<string> calls = [];

    protected override void WhenCreated() => calls.Add($"created {next?.note}");
}

/// <summary>Data that many components use.</summary>
public class SharedNote : DataAsset
{
    public int number;
}

/// <summary>Saves and loads groups of objects as rooms do, each load on a stage of its own.</summary>
internal sealed class SavedThings : IDisposable
{
    private Stage _stage = new();

    public SavedThings()
    {
        SerializationMappings.Initialize();
        Log.OnWritten += Note;
    }

    public RuntimeAssetDatabase Database { get; private set; } = new();

    public List<string> Logged { get; } = [];

    public SimpleList<GameObject> Unlinked { get; private set; } = new();

    public bool HasSkipped { get; private set; }

    /// <summary>Brings what a room needs before its things are read.</summary>
    public Action? WhenEntered { get; set; }

    public static Wired Make(string name, Transform? parent = null)
    {
        GameObject thing = parent is null ? new GameObject(name) : new GameObject(name, parent);
        var wired = thing.Add<Wired>();
        wired.note = name;
        return wired;
    }

    public byte[] Save(params GameObject?[] roots)
    {
        RuntimePrefab.SerializeGameObjects(out SerializationWriter writer, Database, roots);
        return writer.GetBuffer().AsSpan(0, writer.Length).ToArray();
    }

    /// <summary>Starts the game anew and loads the file.</summary>
    public GameObject?[] Load(byte[] file)
    {
        _stage.Dispose();
        _stage = new Stage();
        Database = new RuntimeAssetDatabase();
        Unlinked = new SimpleList<GameObject>();
        WhenEntered?.Invoke();

        var reader = new SerializationReader(file, file.Length);
        try
        {
            return RuntimePrefab.DeserializeGameObjects(reader, Database, out _, Unlinked);
        }
        finally
        {
            HasSkipped = reader.HasSkipped;
        }
    }

    public void Dispose()
    {
        Log.OnWritten -= Note;
        _stage.Dispose();
    }

    private void Note(LogEntry entry)
    {
        // Other tests run at the same time and write to the same log.
        if (Stage.Exists && Stage.Current == _stage) Logged.Add(entry.Text);
    }
}
