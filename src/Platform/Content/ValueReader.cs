using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// Turns what designers write into the values of members: colours by name, vectors as lists, enums by name, other things
/// by path. The game adds readers for kinds that have a notation of their own.
/// </summary>
public sealed class ValueReader
{
    private static readonly Dictionary<Type, Func<WorldNode, ValueReader, object?>> s_ownNotations = new()
    {
        [typeof(string)] = static (node, _) => node.AsText(),
        [typeof(bool)] = static (node, _) => node.AsFlag(),
        [typeof(char)] = static (node, _) => node.AsText() is [var only] ? only : throw node.Error("a single letter is needed here"),
        [typeof(float)] = static (node, _) => (float)node.AsNumber(),
        [typeof(double)] = static (node, _) => node.AsNumber(),
        [typeof(Guid)] = static (node, _) => Guid.TryParse(node.AsText(), out var id) ? id : throw node.Error("this is no identifier of 32 hexadecimal digits"),
        [typeof(byte[])] = static (node, _) => ReadBytes(node),
        [typeof(Color)] = static (node, reader) => reader.ReadColor(node),
        [typeof(Color32)] = static (node, reader) => (Color32)reader.ReadColor(node),
        [typeof(Quaternion)] = static (node, _) => ReadTurn(node),
        [typeof(LayerMask)] = static (node, _) => LayerMask.Of([.. node.Items.Select(ReadLayer)]),
        [typeof(AnimationCurve)] = MotionNotations.ReadCurve,
        [typeof(Gradient)] = MotionNotations.ReadGradient,
        [typeof(Material)] = static (node, _) => ReadMaterial(node),
    };

    private readonly Resources _resources;

    internal ValueReader(Resources resources) => _resources = resources;

    /// <summary>The object whose components are being read: where paths to other objects start.</summary>
    public GameObject? Self { get; internal set; }

    private bool IsInTemplate => Self is { Scene.IsValid: false };

    /// <summary>Teaches all readers the notation of a kind.</summary>
    public static void Teach<T>(Func<WorldNode, ValueReader, T?> read) => s_ownNotations[typeof(T)] = (node, reader) => read(node, reader);

    /// <summary>Sets the members named in <paramref name="node"/>, with the store hooks around them.</summary>
    public void ReadInto(WorldNode? node, object record)
    {
        StoreHooks.Before(record);
        if (node is not null)
        {
            (record as IReadsAhead)?.ReadAhead(node, this);
            var members = TypeMembers.Of(record.GetType());
            List<WorldError>? mistakes = null;
            foreach (var (name, value) in node.Members)
            {
                try
                {
                    ReadMember(name, value, record, members);
                }
                catch (WorldError mistake)
                {
                    (mistakes ??= []).Add(mistake);
                }
            }

            if (mistakes is not null) throw WorldError.Of(mistakes);
        }

        StoreHooks.After(record);
    }

    /// <summary>Reads a value of the given type.</summary>
    /// <param name="node">What the designer wrote.</param>
    /// <param name="type">The type of the member.</param>
    /// <param name="present">For records: the present one, whose other members stay as they are.</param>
    public object? Read(WorldNode node, Type type, object? present = null)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (node.IsNull && !type.IsValueType) return null;
        if (s_ownNotations.TryGetValue(type, out var read)) return read(node, this);
        if (type.IsEnum) return ReadEnum(node, type);
        if (type.IsPrimitive) return ReadWholeNumber(node, type);
        if (MemberKinds.ElementOf(type) is { } element) return ReadList(node, type, element);
        if (typeof(Object).IsAssignableFrom(type)) return Find(node, type);
        if (type.IsValueType && !node.IsObject) return ReadRow(node, type);

        return ReadRecord(node, type, present);
    }

    public T? Read<T>(WorldNode node) => (T?)Read(node, typeof(T));

    /// <summary>
    /// The target of a reference: a scene object by path ("." itself, "./Lid" below it, "../Table" beside it,
    /// "/Table/Lamp" from the roots), anything else by asset name. A component stands for the first of its kind on the
    /// named object, "./Lid#2" for the second.
    /// </summary>
    public Object? Find(WorldNode node, Type type)
    {
        var text = node.AsText();
        if (text is "") return null;
        if (text[0] is '.' or '/') return FindPlaced(node, text, type);
        return _resources.Get(text, type, node);
    }

    internal static int ReadLayer(WorldNode node)
    {
        if (node.IsText) return Layers.Find(node.AsText()) ?? throw node.Error($"there is no layer \"{node.AsText()}\".{NearestName.Hint(node.AsText(), Layers.Names)}");
        return node.AsNumber() is >= 0 and < 32 and var layer && layer == Math.Floor(layer) ? (int)layer : throw node.Error("layers go from 0 to 31");
    }

    internal static Quaternion ReadTurn(WorldNode node)
    {
        if (node.IsNumber) return Quaternion.AboutZ((float)node.AsNumber());

        var angles = node.AsNumbers(3);
        return Quaternion.Euler(new Vector3((float)angles[0], (float)angles[1], (float)angles[2]));
    }

    private void ReadMember(string name, WorldNode value, object record, TypeMembers members)
    {
        if (members.Find(name) is not { } member)
        {
            var known = members.All.Select(static known => known.Name).Concat(NamedTable.NamesIn(members));
            var table = NamedTable.Find(members, name) ?? throw value.Error($"{record.GetType().Name} has no \"{name}\".{NearestName.Hint(name, known)}");
            table.Read(value, record, this);
            return;
        }

        var read = Read(value, member.Type, member.Kind == MemberKind.Record ? member.Get(record) : null);
        try
        {
            member.Set(record, read);
        }
        catch (TargetInvocationException refused)
        {
            throw value.Error(refused.InnerException!.Message);
        }
    }

    private object ReadRecord(WorldNode node, Type type, object? present = null)
    {
        var record = present ?? (type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type) : Completed.New(type));
        if (!node.IsObject && TypeMembers.Of(type).All is [var only])
        {
            // A record of one member may be written as that member alone, such as the listeners of an event.
            StoreHooks.Before(record);
            only.Set(record, Read(node, only.Type));
            StoreHooks.After(record);
            return record;
        }

        ReadInto(node, record);
        return record;
    }

    private Color ReadColor(WorldNode node)
    {
        if (node.IsList)
        {
            var channels = node.AsNumbers(node.Items.Count == 3 ? 3 : 4);
            return new Color((float)channels[0], (float)channels[1], (float)channels[2], channels.Length == 3 ? 1 : (float)channels[3]);
        }

        var text = node.AsText();
        if (text.StartsWith('#')) return Color32.TryParse(text, out var coded) ? coded : throw node.Error("a colour is written #rrggbb or #rrggbbaa");
        return _resources.Colors.TryGetValue(text, out var color) ? color : throw node.Error($"there is no colour \"{text}\".{NearestName.Hint(text, _resources.Colors.Keys)}");
    }

    /// <summary>A material is written as the name of its shader.</summary>
    private static Material ReadMaterial(WorldNode node) => Shader.Find(node.AsText()) is { } shader
        ? new Material(shader)
        : throw node.Error($"there is no shader \"{node.AsText()}\".{NearestName.Hint(node.AsText(), Shader.All.Select(static known => known.Name))}");

    /// <summary>Two hexadecimal digits each; an identifier may have its dashes.</summary>
    private static byte[] ReadBytes(WorldNode node)
    {
        try
        {
            return Convert.FromHexString(node.AsText().Replace("-", ""));
        }
        catch (FormatException)
        {
            throw node.Error("two hexadecimal digits are needed for each byte");
        }
    }

    private static object ReadEnum(WorldNode node, Type type)
    {
        var names = Enum.GetNames(type);
        // Flags are written as a list.
        if (node.IsList && type.IsDefined(typeof(FlagsAttribute), inherit: false)) return Enum.ToObject(type, node.Items.Aggregate(0L, (sum, item) => sum | Convert.ToInt64(ReadEnum(item, type))));

        var name = node.AsText();
        if (!names.Contains(name)) throw node.Error($"{type.Name} has no \"{name}\".{NearestName.Hint(name, names)} It has {string.Join(", ", names)}.");
        return Enum.Parse(type, name);
    }

    private static object ReadWholeNumber(WorldNode node, Type type)
    {
        try
        {
            if (decimal.Truncate((decimal)node.AsNumber()) == (decimal)node.AsNumber()) return Convert.ChangeType((decimal)node.AsNumber(), type, CultureInfo.InvariantCulture);
        }
        catch (OverflowException)
        {
            throw node.Error($"this is too large for {type.Name}");
        }

        throw node.Error("a whole number is needed here");
    }

    private IList ReadList(WorldNode node, Type type, Type element)
    {
        // A single text needs no brackets.
        var items = node.IsText ? [node] : node.Items;
        var list = type.IsArray ? Array.CreateInstance(element, items.Count) : (IList)Activator.CreateInstance(type)!;
        List<WorldError>? mistakes = null;
        for (var i = 0; i < items.Count; i++)
        {
            try
            {
                var item = Read(items[i], element);
                if (type.IsArray) list[i] = item;
                else list.Add(item);
            }
            catch (WorldError mistake)
            {
                (mistakes ??= []).Add(mistake);
            }
        }

        return mistakes is null ? list : throw WorldError.Of(mistakes);
    }

    /// <summary>
    /// Vectors, ranges and the like: what their constructors take, in a row or as a single value. Where a constructor has
    /// defaults, the last ones may be left out.
    /// </summary>
    private object ReadRow(WorldNode node, Type type)
    {
        IReadOnlyList<WorldNode> items = node.IsList ? node.Items : [node];
        var rows = type.GetConstructors().Select(static constructor => constructor.GetParameters()).OrderBy(static row => row.Length).ToList();
        var row = rows.Find(row => row.Length >= items.Count && row.Skip(items.Count).All(static parameter => parameter.HasDefaultValue));
        // More than any of them takes: then the list is itself the single value, such as a colour of three numbers.
        if (row is null && rows is [[var only], ..]) return Activator.CreateInstance(type, Read(node, only.ParameterType))!;
        if (row is null)
        {
            throw node.Error(rows.Count == 0
                ? $"{type.Name} is written with the names of its members: {{ … }}"
                : $"{type.Name} is written as a list: {string.Join(", ", rows[^1].Select(static parameter => parameter.Name))}");
        }

        var values = row.Select((parameter, i) => i < items.Count ? Read(items[i], parameter.ParameterType) : parameter.DefaultValue).ToArray();
        return Activator.CreateInstance(type, values)!;
    }

    private Object FindPlaced(WorldNode node, string text, Type type)
    {
        var path = text.AsSpan();
        var number = 1;
        if (text.LastIndexOf('#') is > 0 and var mark && int.TryParse(path[(mark + 1)..], out number)) path = path[..mark];

        var thing = FindThing(node, path);
        if (type.IsAssignableFrom(typeof(GameObject))) return thing;

        var component = thing.Components.Where(type.IsInstanceOfType).Skip(number - 1).FirstOrDefault();
        return component ?? throw node.Error($"\"{thing.Name}\" has no {type.Name}" + (number > 1 ? $" number {number}" : ""));
    }

    private GameObject FindThing(WorldNode node, ReadOnlySpan<char> path)
    {
        if (Self is null) throw node.Error("paths start at an object, and there is none here: write the name of an asset");

        var at = path[0] == '/' ? null : Self.Transform;
        foreach (var range in path.Split('/'))
        {
            var name = path[range];
            if (name is "" or ".") continue;

            if (name is "..")
            {
                at = at?.Parent ?? throw node.Error(IsInTemplate
                    ? "paths do not leave a template: write this under the \"components\" of what starts from it"
                    : "this path leads above the roots");
                continue;
            }

            var among = at is null ? Self.Scene.Roots : Enumerable.Range(0, at.ChildCount).Select(at.GetChild).ToList();
            Transform? found = null;
            foreach (var child in among)
            {
                if (name.SequenceEqual(child.Name)) found ??= child;
            }

            at = found ?? throw node.Error($"there is no \"{name}\" {(at is not null ? $"below \"{at.Name}\"" : IsInTemplate ? "in this template, which paths do not leave" : "among the roots")}.{NearestName.Hint(name.ToString(), among.Select(static child => child.Name))}");
        }

        return at is null ? throw node.Error("this path names nothing") : at.GameObject;
    }
}
