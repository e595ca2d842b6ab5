/*
 * Compares a property with the value a condition asks for, one method for each kind of value. The
 * judges that ConditionKeys builds call these methods with the words ConditionText has split, and
 * the arrays list the comparisons that ConditionNotation lets through. A word without a case ends
 * in Print, which answers false, so a new comparison needs both an array entry and a case.
 */
using System.Globalization;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>The comparisons of each kind of value. "print" writes what it sees to the log and never holds.</summary>
public static partial class RawConditions
{
    public static readonly string[] compareString = ["is", "is_not", "has", "has_not", "print"];
    public static readonly string[] compareBoolean = ["is", "is_not", "print"];
    public static readonly string[] compareInt = ["==", "!=", "<", ">", "print"];
    /// <summary>
    /// The same array as compareInt, not a copy. It has to stand below it, as static fields are set
    /// in the order they are written.
    /// </summary>
    public static readonly string[] compareFloat = compareInt;
    public static readonly string[] compareColor = ["==", "!=", "print"];

    /// <summary>Only "has" and "has_not" take capital letters for small ones; the value always comes in small ones.</summary>
    public static bool CompareString(string? property, string value, string comparison)
    {
        var text = property ?? "";
        return comparison switch
        {
            "is" => text == value,
            "is_not" => text != value,
            "has" or "contains" => Has(text, value),
            "has_not" => !Has(text, value),
            _ => Print(text, value, comparison),
        };
    }

    /// <summary>
    /// By way of AddFlag this is reached only once the component is found, so without one "is_not"
    /// fails just as "is" does.
    /// </summary>
    public static bool CompareBool(bool flag, string comparison) => comparison switch
    {
        "is" => flag,
        "is_not" => !flag,
        _ => Print(flag, null, comparison),
    };

    /// <summary>Whether there is such a thing at all.</summary>
    public static bool CompareObject(object? found, string comparison) => comparison switch
    {
        "is" => found.IsAlive(),
        "is_not" => found.IsGone(),
        _ => Print(found, null, comparison),
    };

    public static bool CompareInt(int property, int value, string comparison) => comparison switch
    {
        "==" => property == value,
        "!=" => property != value,
        "<" => property < value,
        ">" => property > value,
        _ => Print(property, value, comparison),
    };

    /// <summary>
    /// Only the equality cases go through NearlyEqual; "&lt;" and "&gt;" are exact, so a tiny
    /// difference can satisfy "==" and "&lt;" together.
    /// </summary>
    public static bool CompareFloat(float property, float value, string comparison) => comparison switch
    {
        "==" => Maths.NearlyEqual(property, value),
        "!=" => !Maths.NearlyEqual(property, value),
        "<" => property < value,
        ">" => property > value,
        _ => Print(property, value, comparison),
    };

    /// <summary>The value is "red,green,blue,alpha"; what is missing counts 0. Two decimals count.</summary>
    public static bool CompareColor(Color property, string value, string comparison)
    {
        var wanted = ReadColor(value);
        return comparison switch
        {
            "!=" => !CompareColor(property, value, "=="),
            "==" or "<" or ">" => Channel(property.r, wanted.r) && Channel(property.g, wanted.g) && Channel(property.b, wanted.b) && Channel(property.a, wanted.a),
            _ => Print(property, wanted, comparison),
        };

        // Uses the outer comparison, so "<" needs all four channels to be below. "!=" arrives here
        // as "==" and is then negated, so one differing channel is enough.
        bool Channel(float own, float other) => CompareFloat(own.Simplify(), other, comparison);
    }

    private static Color ReadColor(string value)
    {
        var channels = new float[4];
        var parts = value.Split(',');
        for (var i = 0; i < Math.Min(parts.Length, channels.Length); i++)
        {
            // A part that is no number leaves 0 in its channel. "1,0.5" becomes (1, 0.5, 0, 0),
            // and with alpha 0 an opaque colour does not equal it.
            _ = float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out channels[i]);
        }

        return new Color(channels[0], channels[1], channels[2], channels[3]);
    }

    private static bool Has(string text, string value) => text.ToLowerInvariant().Contains(value, StringComparison.Ordinal);

    private static bool Print(object? property, object? value, string comparison)
    {
        // Any other word fails without a log line.
        if (comparison == "print") Log.Info(string.Create(CultureInfo.InvariantCulture, $"CompareString: {property} {comparison}{(value is null ? "" : " ")}{value}"));
        return false;
    }
}
