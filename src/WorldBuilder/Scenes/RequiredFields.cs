using System.Reflection;
using Framework.Utility;

namespace WorldBuilder.Scenes;

/// <summary>A reference that a component cannot do without would otherwise be missed only when a child touches the thing.</summary>
internal static class RequiredFields
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Those left empty among components that have been built but not brought to life.</summary>
    public static IEnumerable<Fault> Check(List<Component> components) =>
        from kind in components.GroupBy(static component => component.GetType())
        from field in FieldsOf(kind.Key)
        from component in kind
        where field.GetValue(component).IsGone()
        select new Fault(component, $"the {kind.Key.Name} of \"{PathOf(component.Transform)}\" needs its \"{field.Name}\"{RemedyFor(field)}");

    /// <summary>What components look for on their own object, when designers name nothing else.</summary>
    private static string RemedyFor(FieldInfo field) =>
        field.FieldType == typeof(SortingGroup) ? ": a \"SortingGroup\": {} beside it will do"
        : field.FieldType != typeof(Collider2D) ? ""
        : field.Name.StartsWith("support", StringComparison.Ordinal) ? ": a collider beside it will do"
        : ": a collider beside it with \"IsTrigger\": true will do";

    private static IEnumerable<FieldInfo> FieldsOf(Type? type) =>
        type is null ? [] : type.GetFields(Own).Where(static field => field.IsDefined(typeof(RequiredFieldAttribute))).Concat(FieldsOf(type.BaseType));

    private static string PathOf(Transform part) => part.Parent is { } parent ? $"{PathOf(parent)}/{part.Name}" : part.Name;
}
