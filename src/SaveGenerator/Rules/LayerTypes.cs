using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>The public types of the layer below the game. Their saved ids and callable methods belong to the game's tables.</summary>
internal static class LayerTypes
{
    public static IEnumerable<TypeModel> Of(Compilation compilation)
    {
        if (!PairClasses.IsGame(compilation.Assembly)
            || compilation.GetTypeByMetadataName(Names.Object)?.ContainingAssembly is not { } layer
            || SymbolEqualityComparer.Default.Equals(layer, compilation.Assembly))
            return [];

        return TypesIn(layer.GlobalNamespace).Where(type => type.IsVisible()).Select(TypeModels.Of);
    }

    private static IEnumerable<INamedTypeSymbol> TypesIn(INamespaceOrTypeSymbol owner) =>
        owner.GetMembers().OfType<INamespaceOrTypeSymbol>().SelectMany(member =>
            member is INamedTypeSymbol type ? TypesIn(type).Prepend(type) : TypesIn(member));
}
