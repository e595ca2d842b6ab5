namespace Platform;

/// <summary>One thing that content can name. It is made when first asked for and stays the same from then on.</summary>
internal abstract class Resource(string path)
{
    /// <summary>Its sort and its name, in whichever folder it is described: "pictures/apple".</summary>
    public string Path { get; } = path;

    public string Name { get; } = path[(path.LastIndexOf('/') + 1)..];

    /// <summary>Paths of all that it refers to itself.</summary>
    public IReadOnlyList<string> Needs { get; init; } = [];

    public abstract bool Gives(Type type);

    /// <summary>The thing itself; only on the stage's own thread.</summary>
    public abstract Object? Get(Type type);

    /// <summary>Does what can be done ahead on any thread: reading and unpacking.</summary>
    public virtual void Prepare()
    {
    }

    /// <summary>Whether the asset came from here.</summary>
    public abstract bool Holds(Object asset);

    /// <summary>Gives back the memory of what can be read again.</summary>
    public virtual void Release()
    {
    }

    /// <summary>The bytes of a file; none when it cannot be read, which pictures and sounds answer with a stand-in.</summary>
    public static byte[] ReadFile(string file)
    {
        try
        {
            return File.ReadAllBytes(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
