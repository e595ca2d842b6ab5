/*
 * Holds the table of build errors for saved types, one descriptor for each id. A Mistake carries
 * only an id, a place and its words; when it turns into a diagnostic, it finds its descriptor here
 * through ById, and its words fill the numbered holes of the message. Whoever creates a mistake
 * must therefore list the words in the order that the message expects.
 */
using Microsoft.CodeAnalysis;

namespace SaveGenerator;

/// <summary>The build errors that keep a saved room readable.</summary>
internal static class Mistakes
{
    public const string EqualKeys = "SAVE001";
    public const string EqualTypes = "SAVE002";
    public const string CannotBeSaved = "SAVE003";
    public const string NoConstructor = "SAVE004";
    public const string LostComponent = "SAVE005";

    /// <summary>
    /// Holes count from zero: the words A, x, y and 5 make EqualKeys read "Fields 'x' and 'y' of
    /// 'A' have the same saved key 5".
    /// </summary>
    private static readonly DiagnosticDescriptor[] All =
    [
        Error(EqualKeys, "Two saved fields share a key",
            "Fields '{1}' and '{2}' of '{0}' have the same saved key {3}: rename one of them, or mark it [NotSaved]"),
        Error(EqualTypes, "Two types share an id",
            "'{0}' and '{1}' have the same saved type id, or differ only in case or in what joins their parts: rename one of them"),
        Error(CannotBeSaved, "A marked field cannot be saved",
            "'{0}' is marked to be saved, but a field of type '{1}' cannot be: remove the mark or change the type"),
        Error(NoConstructor, "A record cannot be read back",
            "'{0}' is a saved record and needs a public constructor without parameters, and nothing \"required\"; otherwise remove [Serializable]"),
        Error(LostComponent, "A component would be lost",
            "'{0}' would be gone on the second visit to a room: make it public, not generic, with a public constructor without parameters and nothing \"required\", or mark it [NotSaved]"),
    ];

    /// <summary>
    /// First throws for an id without an entry, so a new constant needs a descriptor in the table
    /// too.
    /// </summary>
    public static DiagnosticDescriptor ById(string id) => All.First(descriptor => descriptor.Id == id);

    private static DiagnosticDescriptor Error(string id, string title, string message) =>
        new(id, title, message, "Saving", DiagnosticSeverity.Error, isEnabledByDefault: true);
}
