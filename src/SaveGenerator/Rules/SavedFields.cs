using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Finds the saved fields of a type, in the order in which they are written.</summary>
internal static class SavedFields
{
    private const string SwitchName = "enabled";

    public static IEnumerable<FieldModel> Of(INamedTypeSymbol type, ICollection<Mistake> mistakes)
    {
        var fields = new List<FieldModel>();
        foreach (IFieldSymbol field in InWritingOrder(type))
        {
            if (ModelOf(field, type) is not { } model)
            {
                if (IsMarked(field) && SymbolEqualityComparer.Default.Equals(field.ContainingType, type))
                    mistakes.Add(CannotBeSaved(field));
                continue;
            }

            if (fields.Find(other => other.Key == model.Key) is { } twin)
                mistakes.Add(EqualKeys(type, twin, model, field));
            else
                fields.Add(model);
        }

        if (type.DerivesFrom(Names.Behaviour))
            fields.Add(Switch());

        return fields.OrderBy(field => field.JoinedLater);
    }

    /// <summary>The fields that a type itself wants saved, whether or not they can be.</summary>
    public static IEnumerable<IFieldSymbol> DeclaredBy(INamedTypeSymbol type) => PairClasses.Exist(type.ContainingAssembly)
        ? type.GetMembers().OfType<IFieldSymbol>().Where(IsWanted)
        : [];

    /// <summary>
    /// The type's own fields, then what its bases show, nearest first, then what its bases keep private. Saved files
    /// were always written like this; readers take any order.
    /// </summary>
    private static IEnumerable<IFieldSymbol> InWritingOrder(INamedTypeSymbol type)
    {
        IFieldSymbol[] inherited = type.WithBases().Skip(1).SelectMany(DeclaredBy).ToArray();
        return DeclaredBy(type)
            .Concat(inherited.Where(field => field.DeclaredAccessibility != Accessibility.Private))
            .Concat(inherited.Where(field => field.DeclaredAccessibility == Accessibility.Private));
    }

    private static bool IsWanted(IFieldSymbol field) =>
        !field.IsStatic && !field.IsImplicitlyDeclared && !field.Has(Names.NotSaved)
        && (field.DeclaredAccessibility == Accessibility.Public || IsMarked(field));

    private static bool IsMarked(IFieldSymbol field) => field.Has(Names.Saved) || field.Has(Names.SavedLast);

    private static FieldModel? ModelOf(IFieldSymbol field, INamedTypeSymbol type)
    {
        if (FieldKinds.Of(field.Type) is not { } kind)
            return null;

        int key = field.Mark(Names.SavedKey)?.ConstructorArguments[0].Value is uint printed
            ? unchecked((int)printed)
            : NameHash.Int32(field.Name + kind.KeyName);
        return new FieldModel(field.Name, key, kind, JoinedLater(field, type), FieldAccessors.Of(field, type));
    }

    /// <summary>Whether the field, its class or the whole type came after the frozen records.</summary>
    private static bool JoinedLater(IFieldSymbol field, INamedTypeSymbol type) =>
        field.Has(Names.SavedLast) || field.ContainingType.Has(Names.SavedLast) || type.Has(Names.SavedLast);

    private static FieldModel Switch()
    {
        var kind = new FieldKind(FieldForm.Value, FieldShape.Single, "bool", "Boolean", "bool", "Bool", "");
        return new FieldModel(SwitchName, NameHash.Int32(SwitchName + kind.KeyName), kind, JoinedLater: true, Accessor: null)
        {
            IsSwitch = true,
        };
    }

    private static Mistake CannotBeSaved(IFieldSymbol field) =>
        new(Mistakes.CannotBeSaved, Place.Of(field), new EquatableArray<string>([field.Name, field.Type.ToDisplayString()]));

    private static Mistake EqualKeys(INamedTypeSymbol type, FieldModel first, FieldModel second, IFieldSymbol field)
    {
        // An inherited field cannot be mended from here when it lies in another project, so the type is shown instead.
        ISymbol spot = field.Locations.Any(location => location.IsInSource) ? field : type;
        return new Mistake(Mistakes.EqualKeys, Place.Of(spot),
            new EquatableArray<string>([type.FullName(), first.Name, second.Name, $"0x{first.Key:X8}"]));
    }
}
