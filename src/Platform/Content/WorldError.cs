namespace Platform;

/// <summary>A mistake in a world file, told with the place where a designer can mend it.</summary>
public sealed class WorldError(string file, int line, string message)
    : Exception(line > 0 ? $"{file}:{line}: {message}" : $"{file}: {message}")
{
    private readonly string _text = message;

    public string File { get; } = file;
    public int Line { get; } = line;

    /// <summary>Further mistakes beside this one, which were found in the same go.</summary>
    public IReadOnlyList<WorldError> Others { get; private init; } = [];

    /// <summary>One error that brings all of them.</summary>
    public static WorldError Of(IReadOnlyList<WorldError> mistakes)
    {
        var all = mistakes.SelectMany(static one => one.Others.Prepend(one)).ToList();
        return new WorldError(all[0].File, all[0].Line, all[0]._text) { Others = all[1..] };
    }
}
