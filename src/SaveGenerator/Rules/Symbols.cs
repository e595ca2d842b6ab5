using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace SaveGenerator.Rules;

/// <summary>Questions about types and members that several rules ask.</summary>
internal static class Symbols
{
    private static readonly SymbolDisplayFormat CodeFormat = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.EscapeKeywordIdentifiers);

    /// <summary>The type as generated code spells it.</summary>
    public static string CodeName(this ITypeSymbol type) => type.ToDisplayString(CodeFormat);

    /// <summary>The full name as the running game sees it: nested types joined by "+", a generic one with its arity.</summary>
    public static string FullName(this INamedTypeSymbol type)
    {
        if (type.ContainingType is { } outer)
            return outer.FullName() + "+" + type.MetadataName;

        return type.ContainingNamespace is { IsGlobalNamespace: false } space
            ? space.ToDisplayString() + "." + type.MetadataName
            : type.MetadataName;
    }

    /// <summary>The full name as a part of an identifier.</summary>
    public static string SafeName(string fullName) =>
        new(fullName.Select(unit => char.IsLetterOrDigit(unit) ? unit : '_').ToArray());

    /// <summary>Keywords used as names need their "@" back.</summary>
    public static string Identifier(string name) =>
        SyntaxFacts.GetKeywordKind(name) == SyntaxKind.None ? name : "@" + name;

    public static bool Is(this ITypeSymbol type, string fullName) =>
        type is INamedTypeSymbol named && fullName.EndsWith(named.MetadataName, StringComparison.Ordinal)
        && named.FullName() == fullName;

    public static bool DerivesFrom(this ITypeSymbol type, string fullName) =>
        type.WithBases().Any(candidate => candidate.Is(fullName));

    public static bool Implements(this ITypeSymbol type, string fullName) =>
        type.AllInterfaces.Any(candidate => candidate.Is(fullName));

    /// <summary>The type itself, then its bases, nearest first.</summary>
    public static IEnumerable<INamedTypeSymbol> WithBases(this ITypeSymbol type)
    {
        for (INamedTypeSymbol? current = type as INamedTypeSymbol; current is not null; current = current.BaseType)
            yield return current;
    }

    public static IEnumerable<INamedTypeSymbol> WithOuterTypes(this INamedTypeSymbol type)
    {
        for (INamedTypeSymbol? current = type; current is not null; current = current.ContainingType)
            yield return current;
    }

    /// <summary>An extension block counts as a type, but nobody can name it.</summary>
    public static bool IsVisible(this INamedTypeSymbol type) =>
        type.WithOuterTypes().All(candidate => candidate.DeclaredAccessibility == Accessibility.Public && candidate.CanBeReferencedByName);

    public static bool IsObsolete(this INamedTypeSymbol type) => type.WithOuterTypes().Any(candidate => candidate.Has(Names.Obsolete));

    public static bool IsGenericAnywhere(this INamedTypeSymbol type) =>
        type.WithOuterTypes().Any(candidate => candidate.Arity > 0);

    /// <summary>Whether "new" needs nothing but the type's name.</summary>
    public static bool IsMadeFromNothing(this INamedTypeSymbol type) => type.InstanceConstructors.Any(made =>
        made.Parameters.Length == 0
        && made.DeclaredAccessibility == Accessibility.Public
        && (made.Has(Names.SetsRequiredMembers) || !type.HasRequiredMembers()));

    private static bool HasRequiredMembers(this INamedTypeSymbol type) =>
        type.WithBases().SelectMany(candidate => candidate.GetMembers())
            .Any(member => member is IFieldSymbol { IsRequired: true } or IPropertySymbol { IsRequired: true });

    public static AttributeData? Mark(this ISymbol symbol, string fullName) =>
        symbol.GetAttributes().FirstOrDefault(mark => mark.AttributeClass?.Is(fullName) == true);

    public static bool Has(this ISymbol symbol, string fullName) => symbol.Mark(fullName) is not null;
}
