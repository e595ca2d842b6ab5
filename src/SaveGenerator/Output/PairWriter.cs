/*
 * Generates a SerializerFor_ method that writes the saved fields of a type, and a DeserializerFor_
 * method that reads them back. Fields are written in the order of the model, each under its key,
 * and the reader picks them by key in whatever order they come. WriteField and ReadField choose
 * the operations by form and shape and must stay in step, since one has to read what the other
 * wrote. The generated bodies share the local name "value", on which the texts from Place and the
 * hooks rely.
 */
using SaveGenerator.Model;
using SaveGenerator.Rules;

namespace SaveGenerator.Output;

/// <summary>Writes the writer and the reader of one type.</summary>
internal static class PairWriter
{
    private const string WritingTree = "global::FastSerializer.SerializationTree tree";
    // A component may have a field of that name.
    private const string Switch = $"((global::{Names.Behaviour})value)";
    private const string Writer = "global::FastSerializer.SerializationWriter";
    private const string Measures = "global::FastSerializer.Measures";
    private const string ReadingTree = "global::FastSerializer.DeserializationTree tree";

    public static void Write(CodeText code, TypeModel type)
    {
        WriteWriter(code, type);
        code.Line();
        WriteReader(code, type);
    }

    private static void WriteWriter(CodeText code, TypeModel type)
    {
        bool isObject = type.Entry.Pair == PairShape.Object;
        // An object arrives as the common base type and is cast, which gives all object writers
        // one signature; a class or struct arrives as its own type.
        string argument = isObject ? $"global::{Names.Object} instance" : $"{type.Entry.CodeName} value";
        using var body = code.Open($"public static void SerializerFor_{type.Entry.SafeName}({argument}, {WritingTree})");

        if (isObject)
            code.Line($"var value = ({type.Entry.CodeName})instance;");
        // Runs ahead of the fields, so that what the hook changes is still written. For a struct
        // that is the parameter, the very copy written below.
        if (type.HasStoreHooks)
            code.Line(HookBeforeWriting(type));
        if (type.Fields.Count > 0)
            code.Line("var writer = tree.writer;");

        WriteFields(code, type.Fields);
    }

    /// <summary>Single values in a row are written together.</summary>
    private static void WriteFields(CodeText code, IReadOnlyList<FieldModel> fields)
    {
        // The first batch declares the ref local and later ones assign it again, as a second
        // declaration would not compile.
        string place = "ref byte at";
        for (int i = 0; i < fields.Count;)
        {
            // Counts the plain values in a row from i on. For plain, plain, string, plain the
            // counts are 2, 0 and 1: one batch of two, then two fields written singly.
            int count = fields.Skip(i).TakeWhile(field => field.Kind.IsPlainValue).Count();
            if (count < 2)
            {
                code.Line(WriteField(fields[i++]));
                continue;
            }

            // Announces exactly as many fields as the loop below puts.
            code.Line($"{place} = ref writer.BeginFields({count});");
            place = "at";
            for (int end = i + count; i < end; i++)
                code.Line($"at = ref {Writer}.PutField(ref at, {Key(fields[i])}, {PlainValue(fields[i])});");
            code.Line("writer.EndFields(ref at);");
        }
    }

    private static void WriteReader(CodeText code, TypeModel type)
    {
        bool isObject = type.Entry.Pair == PairShape.Object;
        string result = isObject ? "void" : type.Entry.CodeName;
        string target = isObject ? $"global::{Names.Object} instance, " : "";
        // An object exists already and is filled in place, so its reader returns nothing; a class
        // or struct is made inside and returned.
        using var body = code.Open($"public static {result} DeserializerFor_{type.Entry.SafeName}({target}{ReadingTree}, int end)");

        // A class keeps what its constructor set in fields that the data lacks; a struct starts
        // from default, with no constructor run.
        code.Line(type.Entry.Pair switch
        {
            PairShape.Object => $"var value = ({type.Entry.CodeName})instance;",
            PairShape.Class => $"var value = new {type.Entry.CodeName}();",
            _ => $"{type.Entry.CodeName} value = default;",
        });
        WriteReadingLoop(code, type);

        // Stands behind the loop, so the hook sees the fields already read, and before the return,
        // so a struct is handed back with the hook's changes.
        if (type.HasStoreHooks)
            code.Line(Hook(type, "OnAfterDeserialize"));
        if (!isObject)
            code.Line("return value;");
    }

    /// <summary>
    /// Unknown keys are skipped, and the next entry is found by the length of this one, whatever reading it took: a
    /// damaged or foreign entry costs one field and not the rest of the record.
    /// </summary>
    private static void WriteReadingLoop(CodeText code, TypeModel type)
    {
        if (type.Fields.Count == 0)
            return;

        code.Line("var reader = tree.reader;");
        using var loop = code.Open("while (reader.InObject(end))");
        code.Line("int key = reader.ReadInt();");
        // Must come before the switch: reading a value moves the reader, and the jump at the foot
        // of the loop needs this end.
        code.Line("int next = reader.GetEndOfField(end);");
        using (code.Open("switch (key)"))
        {
            // Keys become case labels, so two equal ones would not compile; EqualKeys is the error
            // that names such fields.
            foreach (FieldModel field in type.Fields)
            {
                code.Line($"case {Key(field)}:");
                code.Line($"    {Place(field)} = {ReadField(field)};");
                code.Line("    break;");
            }
        }

        code.Line("reader.SetPosition(next);");
    }

    private static string WriteField(FieldModel field)
    {
        FieldKind kind = field.Kind;
        string value = Place(field);
        string shape = Shape(kind);
        // The order of the arms counts: the first takes single enumerations along with other plain
        // values, before the enumeration arm can. Strings, arrays and lists of values fall to the
        // last, where the stem "Float" and the shape Array make WriteFloatArrayField.
        return kind.Form switch
        {
            _ when kind.IsPlainValue => $"writer.Write{kind.Writer}Field({Key(field)}, {PlainValue(field)});",
            FieldForm.Enum => $"writer.WriteEnum{shape}Field({Key(field)}, {value});",
            // A reference to nothing leaves no trace, so that a later read keeps what the object has by then.
            FieldForm.Reference => $"if ({value} is not null) tree.Serialize{shape}Object({Key(field)}, {value});",
            FieldForm.ClassRecord or FieldForm.StructRecord =>
                $"{Records(kind)}.Serialize{shape}({Key(field)}, {value}, tree, {kind.Writer});",
            _ => $"writer.Write{kind.Writer}{shape}Field({Key(field)}, {Storable(kind, value)});",
        };
    }

    private static string PlainValue(FieldModel field)
    {
        // A switch is written from IsMeantToBeOn but read back into Enabled, which is what Place
        // gives.
        string value = field.IsSwitch ? Switch + ".IsMeantToBeOn" : Place(field);
        // An enumeration is written as its number: with the Reader "byte", field F becomes
        // (byte)value.F.
        return field.Kind.Form == FieldForm.Enum ? $"({field.Kind.Reader}){value}" : Storable(field.Kind, value);
    }

    /// <summary>
    /// An empty rule is not null and still applies: a single "Float" gives StorableNumber(value), a
    /// "Vector2" plain Storable(value).
    /// </summary>
    private static string Storable(FieldKind kind, string value) => MeasureOf(kind) is { } rule ? $"{Measures}.Storable{rule}({value})" : value;

    /// <summary>
    /// The read is the first argument, so the reader has already passed the value when the check
    /// gets it.
    /// </summary>
    private static string Checked(FieldKind kind, string value) => MeasureOf(kind) is { } rule ? $"{Measures}.Checked{rule}({value}, reader)" : value;

    /// <summary>How the names of the rules for its numbers end; null for what can be no place, size or speed.</summary>
    private static string? MeasureOf(FieldKind kind) => kind.Writer switch
    {
        "Float" when kind.Shape == FieldShape.Single => "Number",
        "Vector2" or "Vector3" or "Quaternion" or "Rect" when kind.Shape != FieldShape.List => "",
        _ => null,
    };

    private static string ReadField(FieldModel field)
    {
        FieldKind kind = field.Kind;
        string shape = Shape(kind);
        // A single enumeration is read as a number and cast back, the mirror of PlainValue; arrays
        // and lists of them have generic operations instead.
        return kind.Form switch
        {
            FieldForm.Enum when kind.Shape == FieldShape.Single => $"({kind.Element})reader.Read{kind.Writer}Field()",
            FieldForm.Enum => $"reader.ReadEnum{shape}Field<{kind.Element}>()",
            FieldForm.Reference => $"tree.Deserialize{shape}Object<{kind.Element}>()",
            FieldForm.ClassRecord or FieldForm.StructRecord => $"{Records(kind)}.Deserialize{shape}(tree, {kind.Reader})",
            _ => Checked(kind, $"reader.Read{kind.Writer}{shape}Field()"),
        };
    }

    /// <summary>
    /// The names Array and List become part of the generated calls, so renaming those members
    /// changes which operations are called.
    /// </summary>
    private static string Shape(FieldKind kind) => kind.Shape == FieldShape.Single ? "" : kind.Shape.ToString();

    private static string Records(FieldKind kind) =>
        $"global::FastSerializer.{(kind.Form == FieldForm.ClassRecord ? "Class" : "Struct")}Serialization<{kind.Element}>";

    /// <summary>
    /// The text must name a place and not just a value, since the reader puts it on the left of an
    /// assignment.
    /// </summary>
    private static string Place(FieldModel field)
    {
        if (field.IsSwitch)
            return Switch + ".Enabled";

        return field.Accessor is { } accessor
            ? AccessorWriter.Call(accessor, field.Name, "value")
            : $"value.{Symbols.Identifier(field.Name)}";
    }

    /// <summary>
    /// A hex literal above 0x7FFFFFFF is a uint in C#, so a negative key needs the cast: 1 gives
    /// 0x00000001, and -1 gives unchecked((int)0xFFFFFFFF). Both are constants, as case labels must
    /// be.
    /// </summary>
    private static string Key(FieldModel field) =>
        field.Key >= 0 ? $"0x{field.Key:X8}" : $"unchecked((int)0x{field.Key:X8})";

    // One that fails is logged and its record written as it is: otherwise its room could never be saved again.
    private static string HookBeforeWriting(TypeModel type) =>
        $"try {{ {Hook(type, "OnBeforeSerialize")} }} catch (global::System.Exception error) {{ global::Platform.Log.Error(error); }}";

    // Through the interface, since a class may keep its hooks to itself. A value would be boxed and its hook lost.
    private static string Hook(TypeModel type, string name) =>
        type.Entry.Pair == PairShape.Struct ? $"value.{name}();" : $"((global::{Names.StoreHooks})value).{name}();";
}
