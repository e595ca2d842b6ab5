/*
 * Registers six keys whose conditions name the member they read: the text's Extra holds a type and
 * a member joined by a plus sign. AddMember wraps the comparison of each key. It resolves a text
 * through MemberOfType.Find, finds the component on the subject, reads the member and passes the
 * value on. Nothing ties a key to the member's declared type, so the comparisons look at the type
 * of the value itself.
 */
using System.Globalization;
using System.Reflection;
using FastSerializer;

namespace Framework.Extensions;

/// <summary>The keys that read a public member of a component, named like <c>Framework.Core.Clickable+inputCoolDown</c>.</summary>
public static partial class ConditionKeys
{
    private static void AddMembers()
    {
        // Any type will do, as ToString makes the text: an enum is compared by its name. A null
        // value stays null.
        AddMember("_string", RawConditions.compareString, static (value, text) => RawConditions.CompareString(value?.ToString(), text.Value, text.Comparison));
        AddMember("_bool", RawConditions.compareBoolean, static (value, text) => value is bool flag ? flag : text.Complain("is not about a yes or no"));
        AddMember("_int", RawConditions.compareInt, CompareNumber);
        AddMember("_enum", RawConditions.compareInt, CompareNumber);
        // An int is welcome too, and a double or decimal is narrowed to float before it is
        // compared.
        AddMember("_float", RawConditions.compareFloat, static (value, text) => value is float or double or decimal or int
            ? text.TryGetFloat(out var wanted) && RawConditions.CompareFloat(Convert.ToSingle(value, CultureInfo.InvariantCulture), wanted, text.Comparison)
            : text.Complain("is not about a number"));
        // Anything but an array, a List included, fails here without a complaint.
        AddMember("_array_length", RawConditions.compareInt, static (value, text) =>
            value is Array array && text.TryGetInt(out var wanted) && RawConditions.CompareInt(array.Length, wanted, text.Comparison));
    }

    /// <summary>
    /// Enums are compared by number, so Child in CharacterAge is 2. The plain types listed all fit
    /// into an int; uint and long are not among them and end in the complaint.
    /// </summary>
    private static bool CompareNumber(object? value, ConditionText text) => value is Enum or int or short or byte or sbyte or ushort
        ? text.TryGetInt(out var wanted) && RawConditions.CompareInt(Convert.ToInt32(value, CultureInfo.InvariantCulture), wanted, text.Comparison)
        : text.Complain("is not about a whole number");

    private static void AddMember(string key, string[] comparer, Func<object?, ConditionText, bool> holds)
    {
        // One store for each key. A text that names nothing usable is kept as null, so it is
        // searched for and reported once and simply fails afterwards.
        var read = new Dictionary<ConditionText, MemberOfType?>();
        Add(key, comparer, (GameObject subject, ConditionText text, ref Transform? _) =>
        {
            if (!read.TryGetValue(text, out var member)) read[text] = member = MemberOfType.Find(text);
            if (member is null) return false;

            // Looked up at each check, because the same text can be put to different subjects.
            if (subject.Get(member.Owner) is { } component) return holds(member.Read(component), text);

            Log.Error($"Instance of {member.Owner.FullName} not found!", subject);
            return false;
        }, "reflection");
    }

    private sealed record MemberOfType(Type Owner, FieldInfo? Field, PropertyInfo? Property)
    {
        public static MemberOfType? Find(ConditionText text)
        {
            if (text.Extra is "") return null;

            // For the example in the summary this gives Framework.Core.Clickable and
            // inputCoolDown. Parts after the second are not looked at.
            var parts = text.Extra.Split('+');
            if (parts.Length < 2 || TypeTable.FromName(parts[0]) is not { } type)
            {
                text.Complain("names no type and member of it");
                return null;
            }

            // Read takes a Component, and the owner is looked up on a game object, so other types
            // are turned away here.
            if (!typeof(Component).IsAssignableFrom(type))
            {
                Log.Error(type.FullName + " is not a subclass of Component!");
                return null;
            }

            var field = type.GetField(parts[1]);
            var property = field is null ? type.GetProperty(parts[1]) : null;
            // Past this point either the field or a readable property is there, and Read relies on
            // that when it uses Property without a check.
            if (field is null && property is not { CanRead: true })
            {
                Log.Error($"{parts[1]} is not a Field nor a Property on {parts[0]}");
                return null;
            }

            Log.Info($"{field} : {property}");
            return new MemberOfType(type, field, property);
        }

        public object? Read(Component component) => Field is not null ? Field.GetValue(component) : Property!.GetValue(component);
    }
}
