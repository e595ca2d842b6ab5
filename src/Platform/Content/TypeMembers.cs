using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// What designers can set on a class and copies take over, in the order it is declared, base classes first. On the
/// layer's own kinds these are the public properties that can be read and written; on the game's kinds the public
/// fields and those marked as saved or set by designers.
/// </summary>
public sealed class TypeMembers
{
    private static readonly ConcurrentDictionary<Type, TypeMembers> s_known = new();

    private readonly Dictionary<string, Member> _byName = [];

    private TypeMembers(Type type)
    {
        All = [.. Read(type)];
        foreach (var member in All) _byName[member.Name] = member;
    }

    public IReadOnlyList<Member> All { get; }

    public static TypeMembers Of(Type type) => s_known.GetOrAdd(type, static type => new TypeMembers(type));

    public Member? Find(string name) => _byName.GetValueOrDefault(name);

    private static IEnumerable<Member> Read(Type type)
    {
        var line = new Stack<Type>();
        for (var at = type; at is not null && at != typeof(object) && at != typeof(Object) && at != typeof(ValueType); at = at.BaseType) line.Push(at);

        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var at in line)
        {
            if (at.Assembly == typeof(Object).Assembly)
            {
                foreach (var property in at.GetProperties(own).Where(IsOffered).OrderBy(static property => property.MetadataToken)) yield return new Member(property);
            }

            foreach (var field in at.GetFields(own).Where(IsOffered).OrderBy(static field => field.MetadataToken)) yield return new Member(field);
        }
    }

    private static bool IsOffered(PropertyInfo property) =>
        property.GetMethod is { IsPublic: true } getter &&
        property.SetMethod is { IsPublic: true } &&
        getter.GetBaseDefinition() == getter && // An override is the same member again.
        property.GetIndexParameters().Length == 0 &&
        !property.IsDefined(typeof(DerivedAttribute)) &&
        MemberKinds.Of(property.PropertyType) != MemberKind.None;

    private static bool IsOffered(FieldInfo field) =>
        (field.IsPublic || field.IsDefined(typeof(SavedAttribute)) || field.IsDefined(typeof(DesignerSetAttribute))) &&
        !field.IsDefined(typeof(NonSerializedAttribute)) &&
        !field.IsDefined(typeof(CompilerGeneratedAttribute)) &&
        MemberKinds.Of(field.FieldType) != MemberKind.None;
}

/// <summary>One field or property of a <see cref="TypeMembers"/> table.</summary>
public sealed class Member
{
    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;

    internal Member(FieldInfo field)
    {
        _field = field;
        Name = field.Name;
        Type = field.FieldType;
        Kind = MemberKinds.Of(Type);
        StartsAnew = field.IsDefined(typeof(NotSavedAttribute));
    }

    internal Member(PropertyInfo property)
    {
        _property = property;
        Name = property.Name;
        Type = property.PropertyType;
        Kind = MemberKinds.Of(Type);
    }

    public string Name { get; }

    public Type Type { get; }

    public MemberKind Kind { get; }

    /// <summary>What it holds belongs to the present visit: saves and copies of live things leave it out.</summary>
    public bool StartsAnew { get; }

    internal bool IsField => _field is not null;

    // The runtime compiles these accessors itself once they are used often.
    public object? Get(object owner) => _field is not null ? _field.GetValue(owner) : _property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (_field is not null) _field.SetValue(owner, value);
        else _property!.SetValue(owner, value);
    }

    public override string ToString() => $"{Type.Name} {Name}";
}

/// <summary>How a member is copied and read.</summary>
public enum MemberKind : byte
{
    /// <summary>Cannot be stored: designers and copies leave it alone.</summary>
    None,

    /// <summary>Taken over as it stands: numbers, texts, vectors, enums.</summary>
    Value,

    /// <summary>Names a scene object, a component or an asset.</summary>
    Reference,

    /// <summary>A plain class or struct with members of its own.</summary>
    Record,

    /// <summary>An array or a list of the above.</summary>
    List,
}

public static class MemberKinds
{
    private static readonly ConcurrentDictionary<Type, MemberKind> s_known = new();

    public static MemberKind Of(Type type) => s_known.GetOrAdd(type, Find);

    /// <summary>What an array or a list holds; null for other types.</summary>
    public static Type? ElementOf(Type type)
    {
        if (type.IsArray && type.GetArrayRank() == 1) return type.GetElementType();
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
    }

    private static MemberKind Find(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type == typeof(string)) return type == typeof(IntPtr) || type == typeof(UIntPtr) ? MemberKind.None : MemberKind.Value;
        if (type.IsPointer || type.IsByRefLike || type.IsInterface || type == typeof(object)) return MemberKind.None;
        if (typeof(Object).IsAssignableFrom(type)) return MemberKind.Reference;
        if (typeof(Delegate).IsAssignableFrom(type) || typeof(MemberInfo).IsAssignableFrom(type)) return MemberKind.None;
        if (ElementOf(type) is { } element) return Of(element) is MemberKind.None or MemberKind.List ? MemberKind.None : MemberKind.List;
        if (type.IsValueType) return HoldsNoReference(type) ? MemberKind.Value : MemberKind.Record;
        return IsRecord(type) ? MemberKind.Record : MemberKind.None;
    }

    private static bool IsRecord(Type type) =>
        !type.IsGenericType && !type.IsAbstract && type.GetConstructor(Type.EmptyTypes) is not null &&
        (type.Assembly == typeof(Object).Assembly || type.IsDefined(typeof(SerializableAttribute), inherit: false));

    private static bool HoldsNoReference(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .All(static field => field.FieldType.IsPrimitive || field.FieldType.IsEnum || (field.FieldType.IsValueType && HoldsNoReference(field.FieldType)));
}
