namespace Platform;

/// <summary>A mistake in a world file, told with the place where a designer can mend it.</summary>
public sealed class WorldError(string file, int line, string message)
    : Exception(line > 0 ? $"{file}:{line}: {message}" : $"{file}: {message}")
{
    public string File { get; } = file;
    public int Line { get; } = line;
}
