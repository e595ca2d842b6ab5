using Microsoft.CodeAnalysis;

namespace SaveGenerator.Rules;

/// <summary>
/// The module that a type belongs to. Its name is part of the type's saved id, so moving a file between these
/// folders changes what old saves call the type: give the type a [SavedModule] mark then.
/// </summary>
internal static class Modules
{
    /// <summary>Of whatever lies in no folder of the table.</summary>
    public const string Core = "Core";

    private const string Layer = "Platform";

    private static readonly (string Folder, string Module)[] ByFolder =
    [
        ("Serializer", "FastSerializer"),
        ("Framework/Utility", "FrameworkUtility"),
        ("Framework/Logic", "Extensions"),
        ("Extensions", "Extensions"),
        ("Content/Common", "_Common"),
        ("Content/Zorvi1", "_Zorvi1"),
        ("Content/Zorvi2", "_Zorvi2"),
        ("Content/Zorvi3", "_Zorvi3"),
    ];

    /// <summary>The module that a mark on the type, on a type around it or on its project names.</summary>
    public static string? Marked(INamedTypeSymbol type) =>
        type.WithOuterTypes().Cast<ISymbol>().Append(type.ContainingAssembly)
            .Select(owner => owner.Mark(Names.SavedModule)?.ConstructorArguments[0].Value as string)
            .FirstOrDefault(module => module is not null);

    public static string Of(string sourceFile, string projectFolder)
    {
        if (sourceFile.Length == 0)
            return Layer;

        string file = sourceFile.Replace('\\', '/');
        string project = projectFolder.Replace('\\', '/').TrimEnd('/') + "/";
        string place = file.StartsWith(project, StringComparison.OrdinalIgnoreCase) ? file.Substring(project.Length) : file;

        return ByFolder.FirstOrDefault(entry => place.StartsWith(entry.Folder + "/", StringComparison.Ordinal)).Module
            ?? Core;
    }
}
