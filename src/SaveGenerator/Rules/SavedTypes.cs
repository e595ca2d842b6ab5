using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Tells which types are saved, and in which form.</summary>
internal static class SavedTypes
{
    public static PairShape ShapeOf(INamedTypeSymbol type)
    {
        PairShape shape = WantedShape(type);
        return shape != PairShape.None && CanHavePair(type) ? shape : PairShape.None;
    }

    /// <summary>The runner and the managers stay out of saves, and so does every reference to them.</summary>
    public static bool IsLeftOut(INamedTypeSymbol type)
    {
        // The nearest mark wins: a class can be saved although its base is not.
        foreach (INamedTypeSymbol candidate in type.WithBases())
        {
            if (candidate.Has(Names.Saved))
                return false;
            if (candidate.Has(Names.NotSaved))
                return true;
        }

        return false;
    }

    /// <summary>What speaks against a type that ought to be saved, as a build error at the type.</summary>
    public static Mistake? MistakeOf(INamedTypeSymbol type)
    {
        if (type.IsAbstract || type.Has(Names.Obsolete) || CanHavePair(type))
            return null;

        string? id = WantedShape(type) switch
        {
            PairShape.Class when type.IsVisible() && !type.IsGenericAnywhere() => Mistakes.NoConstructor,
            // Projects on top of the game may keep small components of their own that never see a room.
            PairShape.Object when PairClasses.IsGame(type.ContainingAssembly) => Mistakes.LostComponent,
            _ => null,
        };
        return id is null ? null : new Mistake(id, Place.Of(type), new EquatableArray<string>([type.FullName()]));
    }

    private static PairShape WantedShape(INamedTypeSymbol type)
    {
        if (IsLeftOut(type))
            return PairShape.None;

        if (type.TypeKind == TypeKind.Struct)
            return IsRecord(type) ? PairShape.Struct : PairShape.None;

        if (type.TypeKind != TypeKind.Class || type.IsStatic)
            return PairShape.None;

        if (type.DerivesFrom(Names.Object))
            return type.DerivesFrom(Names.Component) || type.DerivesFrom(Names.DataAsset) ? PairShape.Object : PairShape.None;

        return type.IsSerializable && PairClasses.Exist(type.ContainingAssembly) ? PairShape.Class : PairShape.None;
    }

    /// <summary>Values need no mark, but one that shows no field is a tool of the code and not data.</summary>
    private static bool IsRecord(INamedTypeSymbol value) =>
        !value.IsRefLikeType && (value.IsSerializable || SavedFields.DeclaredBy(value).Any());

    private static bool CanHavePair(INamedTypeSymbol type) =>
        !type.IsAbstract && type.IsVisible() && !type.IsGenericAnywhere() && (type.IsValueType || type.IsMadeFromNothing())
        && !type.Has(Names.Obsolete) && PairClasses.Exist(type.ContainingAssembly);
}
