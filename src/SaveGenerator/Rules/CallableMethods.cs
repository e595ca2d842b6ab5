using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>
/// Finds what stored listeners may call: the public methods and property setters of scene objects, components and
/// data assets. Nothing else can be reached by a name that stands in a file.
/// </summary>
internal static class CallableMethods
{
    public static IEnumerable<MethodModel> Of(INamedTypeSymbol type)
    {
        if (!type.DerivesFrom(Names.Object) || type.IsGenericAnywhere() || type.IsObsolete())
            return [];

        return Declarers(type).SelectMany(declarer => declarer.GetMembers().OfType<IMethodSymbol>())
            .Where(IsCallable)
            .Select(ModelOf);
    }

    /// <summary>The type and its generic bases: those have no table of their own, as each closed form differs.</summary>
    private static IEnumerable<INamedTypeSymbol> Declarers(INamedTypeSymbol type) =>
        type.WithBases().Take(1).Concat(type.WithBases().Skip(1).TakeWhile(candidate => candidate.IsGenericType));

    private static bool IsCallable(IMethodSymbol method) =>
        method.DeclaredAccessibility == Accessibility.Public
        && (method.MethodKind == MethodKind.Ordinary || method is { MethodKind: MethodKind.PropertySet, IsInitOnly: false })
        && !method.IsGenericMethod
        && !method.IsOverride // the table of the first declarer calls the override too
        && !method.IsImplicitlyDeclared
        && !method.ReturnsByRef && !method.ReturnsByRefReadonly
        && !method.Has(Names.Obsolete)
        && method.AssociatedSymbol is not IPropertySymbol { IsIndexer: true }
        && method.AssociatedSymbol?.Has(Names.Obsolete) != true
        && CanBeBoxed(method.ReturnType)
        && method.Parameters.All(parameter => parameter.RefKind == RefKind.None && CanBeBoxed(parameter.Type));

    private static bool CanBeBoxed(ITypeSymbol type) =>
        type is not (IPointerTypeSymbol or IFunctionPointerTypeSymbol or ITypeParameterSymbol or IDynamicTypeSymbol) && !type.IsRefLikeType;

    private static MethodModel ModelOf(IMethodSymbol method) => new(
        method.Name,
        method.ReturnType.CodeName(),
        new EquatableArray<string>(method.Parameters.Select(parameter => parameter.Type.CodeName())),
        method.IsStatic,
        method.AssociatedSymbol is IPropertySymbol property ? property.Name : null);
}
