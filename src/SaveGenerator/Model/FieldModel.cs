namespace SaveGenerator.Model;

/// <summary>One saved field of one type, its own or inherited.</summary>
/// <param name="Name">The declared name; part of the key, so frozen with the first release.</param>
/// <param name="JoinedLater">Written behind the frozen fields of the type.</param>
/// <param name="Accessor">How to reach a field that generated code may not touch directly; null when it may.</param>
internal sealed record FieldModel(string Name, int Key, FieldKind Kind, bool JoinedLater, FieldAccessor? Accessor)
{
    /// <summary>Not a field but a component's switch, which only the layer can turn.</summary>
    public bool IsSwitch { get; init; }
}

/// <summary>What a field holds and which pair of operations carries it.</summary>
/// <param name="Word">The kind of one element in the words of the table of saved fields.</param>
/// <param name="KeyName">The type's part of the field key.</param>
/// <param name="Element">The element type as generated code spells it.</param>
/// <param name="Writer">Records: the operation that writes one. Otherwise the stem of the codec operations.</param>
/// <param name="Reader">Records: the operation that reads one. Enumerations: the type of their numbers.</param>
internal sealed record FieldKind(
    FieldForm Form, FieldShape Shape, string Word, string KeyName, string Element, string Writer, string Reader)
{
    /// <summary>One value of a known size.</summary>
    public bool IsPlainValue => Shape == FieldShape.Single && Form is (FieldForm.Value or FieldForm.Enum) && Word != "string";

    public string Description => Shape switch
    {
        FieldShape.Array => "array of " + Word,
        FieldShape.List => "list of " + Word,
        _ => Word,
    };
}

internal enum FieldForm
{
    Value,
    Enum,
    Reference,
    ClassRecord,
    StructRecord,
}

internal enum FieldShape
{
    Single,
    Array,
    List,
}

/// <summary>
/// A compile-time accessor of a private field. It is declared for the class as written, type parameters and all,
/// because the runtime compares signatures with the open class.
/// </summary>
internal sealed record FieldAccessor(
    string OwnerSafeName, string Owner, string TypeParameters, string Constraints, string TypeArguments,
    string FieldType, bool OwnerIsStruct);
