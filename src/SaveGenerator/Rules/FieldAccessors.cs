using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Describes the accessors of fields that generated code may not touch directly.</summary>
internal static class FieldAccessors
{
    /// <param name="field">A field of the type, its own or inherited.</param>
    /// <param name="type">The type whose code is written.</param>
    public static FieldAccessor? Of(IFieldSymbol field, INamedTypeSymbol type)
    {
        bool isInternal = field.DeclaredAccessibility is Accessibility.Internal or Accessibility.ProtectedOrInternal
            && SymbolEqualityComparer.Default.Equals(field.ContainingAssembly, type.ContainingAssembly);
        bool isOpen = (field.DeclaredAccessibility == Accessibility.Public || isInternal)
            && !field.Has(Names.Obsolete) && !IsHidden(field, type);

        // A read-only field is saved like any other, but only an accessor can set it.
        if (isOpen && !field.IsReadOnly)
            return null;

        INamedTypeSymbol owner = field.ContainingType;
        INamedTypeSymbol declared = owner.OriginalDefinition;
        return new FieldAccessor(
            Symbols.SafeName(declared.FullName()),
            declared.CodeName(),
            declared.Arity == 0 ? "" : $"<{string.Join(", ", declared.TypeParameters.Select(parameter => parameter.Name))}>",
            string.Concat(declared.TypeParameters.Select(ConstraintsOf)),
            owner.Arity == 0 ? "" : $"<{string.Join(", ", owner.TypeArguments.Select(argument => argument.CodeName()))}>",
            field.OriginalDefinition.Type.CodeName(),
            owner.IsValueType);
    }

    /// <summary>By its name alone, another member would be meant.</summary>
    private static bool IsHidden(IFieldSymbol field, INamedTypeSymbol type) =>
        type.WithBases().TakeWhile(candidate => !SymbolEqualityComparer.Default.Equals(candidate, field.ContainingType))
            .Any(candidate => candidate.GetMembers(field.Name).Length > 0);

    private static string ConstraintsOf(ITypeParameterSymbol parameter)
    {
        var constraints = new List<string>();
        if (parameter.HasUnmanagedTypeConstraint)
            constraints.Add("unmanaged");
        else if (parameter.HasValueTypeConstraint)
            constraints.Add("struct");
        else if (parameter.HasReferenceTypeConstraint)
            constraints.Add("class");
        else if (parameter.HasNotNullConstraint)
            constraints.Add("notnull");

        constraints.AddRange(parameter.ConstraintTypes.Select(type => type.CodeName()));
        if (parameter.HasConstructorConstraint)
            constraints.Add("new()");

        return constraints.Count == 0 ? "" : $" where {parameter.Name} : {string.Join(", ", constraints)}";
    }
}
