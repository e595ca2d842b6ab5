/*
 * Maps the type of a field to a FieldKind, which holds its form, shape, key name and the names of
 * its writer and reader, or to null when the field cannot be saved. Of strips one array or list
 * layer, has OfElement classify what is left, then puts the shape back. OfElement tries its rules
 * from top to bottom and the first that fits decides, so their order matters. SavedFields hashes
 * the key name together with the field's name, so a change to it gives fields without a SavedKey
 * mark other keys.
 */
using Microsoft.CodeAnalysis;
using SaveGenerator.Model;

namespace SaveGenerator.Rules;

/// <summary>Tells which kinds of fields can be saved and which pair of operations carries them.</summary>
internal static class FieldKinds
{
    private static readonly Dictionary<SpecialType, (string Word, string Stem)> Simple = new()
    {
        [SpecialType.System_Boolean] = ("bool", "Bool"),
        [SpecialType.System_Byte] = ("byte", "Byte"),
        [SpecialType.System_SByte] = ("sbyte", "SByte"),
        [SpecialType.System_Char] = ("char", "Char"),
        [SpecialType.System_Int16] = ("short", "Short"),
        [SpecialType.System_UInt16] = ("ushort", "UShort"),
        [SpecialType.System_Int32] = ("int", "Int"),
        [SpecialType.System_UInt32] = ("uint", "UInt"),
        [SpecialType.System_Int64] = ("long", "Long"),
        [SpecialType.System_UInt64] = ("ulong", "ULong"),
        [SpecialType.System_Single] = ("float", "Float"),
        [SpecialType.System_Double] = ("double", "Double"),
        [SpecialType.System_Decimal] = ("decimal", "Decimal"),
        [SpecialType.System_String] = ("string", "String"),
    };

    /// <summary>Values of the layer that the codec writes whole, named like their codec operations.</summary>
    private static readonly HashSet<string> LayerValues =
    [
        "Vector2", "Vector2Int", "Vector3", "Vector3Int", "Vector4", "Quaternion", "Color", "Color32", "Rect", "RectInt",
    ];

    /// <summary>Values of the layer whose writer and reader are written by hand.</summary>
    private static readonly Dictionary<string, (FieldForm Form, string Pair)> LayerRecords = new()
    {
        ["AnimationCurve"] = (FieldForm.ClassRecord, "global::AnimationCurveSerializer"),
        ["LayerMask"] = (FieldForm.StructRecord, "global::FastSerializer.LayerMaskSerializer"),
    };

    /// <summary>The kind of a field of this type, or null when such a field is never saved.</summary>
    public static FieldKind? Of(ITypeSymbol type)
    {
        (ITypeSymbol element, FieldShape shape) = type switch
        {
            IArrayTypeSymbol { Rank: 1 } array => (array.ElementType, FieldShape.Array),
            INamedTypeSymbol { Arity: 1 } list when list.OriginalDefinition.Is(Names.List) =>
                (list.TypeArguments[0], FieldShape.List),
            _ => (type, FieldShape.Single),
        };

        // Only one layer is stripped: int[][] leaves int[], which is no named type, so the field
        // is not saved.
        if (OfElement(element) is not { } kind)
            return null;

        // An enumeration keeps the key of its numbers, alone or in a row.
        bool hasBrackets = shape != FieldShape.Single && kind.Form != FieldForm.Enum;
        // An int has the key name Int32, while int[] and List<int> both have Int32[], so a field
        // can change between those two and keep its key. An enumeration over int has Int32 in each
        // shape.
        return kind with { Shape = shape, KeyName = hasBrackets ? kind.KeyName + "[]" : kind.KeyName };
    }

    private static FieldKind? OfElement(ITypeSymbol type)
    {
        if (Simple.TryGetValue(type.SpecialType, out var simple))
            return Kind(FieldForm.Value, simple.Word, simple.Stem);

        if (type is not INamedTypeSymbol named)
            return null;

        if (named.EnumUnderlyingType is { } numbers)
        {
            (string word, string stem) = Simple[numbers.SpecialType];
            // For an enumeration over byte, the stem Byte goes in as the writer and the word byte
            // as the reader. The key name is Byte too, so renaming the enumeration keeps the key.
            return Kind(FieldForm.Enum, "enum", stem, word) with { KeyName = numbers.Name };
        }

        if (IsOfLayer(named) && LayerValues.Contains(named.Name))
            return Kind(FieldForm.Value, named.Name, named.Name);

        if (IsOfLayer(named) && LayerRecords.TryGetValue(named.Name, out var record))
            return Kind(record.Form, named.Name, $"{record.Pair}.SerializerFor{named.Name}", $"{record.Pair}.DeserializerFor{named.Name}");

        // Stands before the record rules, so a scene object is stored as a reference even if it is
        // serializable or brings its own pair.
        if (named.DerivesFrom(Names.Object))
            return named.IsGenericType || SavedTypes.IsLeftOut(named) ? null : Kind(FieldForm.Reference, "object reference");

        if (HandWrittenPair(named) is { } own)
            return own;

        // PairShape.Object cannot arrive here, as types derived from Names.Object have returned
        // above.
        return SavedTypes.ShapeOf(named) switch
        {
            PairShape.Class => Record(FieldForm.ClassRecord, "class record"),
            PairShape.Struct => Record(FieldForm.StructRecord, "struct record"),
            _ => null,
        };

        FieldKind Kind(FieldForm form, string word, string writer = "", string reader = "") =>
            new(form, FieldShape.Single, word, type.Name, type.CodeName(), writer, reader);

        FieldKind Record(FieldForm form, string word)
        {
            // The pair stands in the project that declares the record, which may differ from that
            // of the field.
            string pairs = "global::" + PairClasses.ClassOf(named.ContainingAssembly);
            string name = Symbols.SafeName(named.FullName());
            return Kind(form, word, $"{pairs}.SerializerFor_{name}", $"{pairs}.DeserializerFor_{name}");
        }

        // A class that brings its own SerializeX and DeserializeX knows better than the rules here.
        FieldKind? HandWrittenPair(INamedTypeSymbol owner)
        {
            // GetMembers lists only what the type itself declares, so an inherited pair does not
            // count. If either half is missing, SavedTypes decides.
            string writer = "Serialize" + owner.Name, reader = "Deserialize" + owner.Name;
            return IsStaticMethod(writer) && IsStaticMethod(reader)
                ? Kind(owner.IsValueType ? FieldForm.StructRecord : FieldForm.ClassRecord, owner.Name,
                    $"{owner.CodeName()}.{writer}", $"{owner.CodeName()}.{reader}")
                : null;

            bool IsStaticMethod(string name) => owner.GetMembers(name).Any(member => member.IsStatic);
        }
    }

    /// <summary>
    /// The parent must be the global namespace, so a Color in Game.Platform is not taken for the
    /// layer's.
    /// </summary>
    private static bool IsOfLayer(INamedTypeSymbol type) =>
        type.ContainingType is null && type.ContainingNamespace is { Name: "Platform", ContainingNamespace.IsGlobalNamespace: true };
}
