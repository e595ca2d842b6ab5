namespace WorldBuilder.Scenes;

/// <summary>Several mistakes, each on a line of its own, in the order of their places.</summary>
public sealed class WorldErrors(IEnumerable<WorldError> mistakes)
    : Exception(string.Join(Environment.NewLine, mistakes.OrderBy(static one => one.File, StringComparer.Ordinal).ThenBy(static one => one.Line).Select(static one => one.Message)));
