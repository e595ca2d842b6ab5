using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Turns a type into the plain values that the output depends on.</summary>
internal static class TypeModels
{
    public static TypeModel Of(INamedTypeSymbol type)
    {
        var mistakes = new List<Mistake>();
        if (SavedTypes.MistakeOf(type) is { } mistake)
            mistakes.Add(mistake);

        // Hidden types are in no table, but one that ought to be saved is a mistake to show.
        if (!type.IsVisible())
            return new TypeModel(EntryOf(type), default, default, new(mistakes));

        PairShape pair = SavedTypes.ShapeOf(type);
        FieldModel[] fields = pair == PairShape.None ? [] : SavedFields.Of(type, mistakes).ToArray();
        MethodModel[] methods = CallableMethods.Of(type).ToArray();
        TypeEntry entry = EntryOf(type) with { Pair = pair, HasFields = fields.Length > 0, HasMethods = methods.Length > 0 };
        return new TypeModel(entry, new(fields), new(methods), new(mistakes))
        {
            HasStoreHooks = type.Implements(Names.StoreHooks),
        };
    }

    private static TypeEntry EntryOf(INamedTypeSymbol type)
    {
        string fullName = type.FullName();
        return new TypeEntry(fullName, TypeOfName(type), Symbols.SafeName(fullName), Modules.Marked(type) ?? "")
        {
            IsPublic = type.IsVisible() && !type.IsObsolete(),
            CanBeCreated = CanBeCreated(type),
            SourceFile = type.Locations.FirstOrDefault()?.SourceTree?.FilePath ?? "",
        };
    }

    private static string TypeOfName(INamedTypeSymbol type) =>
        type.IsGenericAnywhere() && type.IsGenericType ? type.ConstructUnboundGenericType().CodeName() : type.CodeName();

    private static bool CanBeCreated(INamedTypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Struct or TypeKind.Enum && !type.IsStatic && !type.IsAbstract
        && !type.IsRefLikeType && !type.IsGenericAnywhere() && type.IsMadeFromNothing();
}
