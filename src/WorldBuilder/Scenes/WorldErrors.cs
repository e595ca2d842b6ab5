namespace WorldBuilder.Scenes;

/// <summary>Several mistakes, each on a line of its own, in the order of their places.</summary>
public sealed class WorldErrors(IEnumerable<WorldError> mistakes) : Exception(string.Join(Environment.NewLine, LinesOf(mistakes)))
{
    private static IEnumerable<string> LinesOf(IEnumerable<WorldError> mistakes) =>
        mistakes.SelectMany(static one => one.Others.Prepend(one))
            .OrderBy(static one => one.File, StringComparer.Ordinal).ThenBy(static one => one.Line)
            .Select(static one => one.Message).Distinct();
}
