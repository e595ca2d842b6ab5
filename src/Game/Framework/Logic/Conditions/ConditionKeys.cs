namespace Framework.Extensions;

/// <summary>
/// What conditions can ask about. Parts of the game that bring new kinds of things add their own keys at the start.
/// </summary>
public static partial class ConditionKeys
{
    private static readonly Dictionary<string, (RawConditions.ConditionType Type, Judge Judge)> s_known = [];

    static ConditionKeys()
    {
        AddThings();
        AddSockets();
        AddCharacters();
        AddDataHolders();
        AddMembers();
    }

    /// <summary>Answers one condition about a thing.</summary>
    /// <param name="subject">The thing.</param>
    /// <param name="text">The condition's words.</param>
    /// <param name="result">Starts as the thing's transform; the judge may name the part that decided instead.</param>
    public delegate bool Judge(GameObject subject, ConditionText text, ref Transform? result);

    /// <summary>Where to look for a component besides the thing itself.</summary>
    public enum Reach
    {
        Itself,
        AlsoAbove,
        AlsoBelow,
    }

    public static IEnumerable<string> Names => s_known.Keys;

    public static Judge? Find(string key) => s_known.GetValueOrDefault(key).Judge;

    /// <summary>What tools offer for a key; null for an unknown one.</summary>
    public static RawConditions.ConditionType? TypeOf(string key) => s_known.GetValueOrDefault(key).Type;

    public static void Add(string key, string[] comparer, Judge judge, string type = "") =>
        s_known[key] = (new RawConditions.ConditionType(comparer, type), judge);

    /// <summary>"is": there is such a component.</summary>
    public static void AddPresence<T>(string key, Reach reach = Reach.Itself) where T : class => Add(key, RawConditions.compareBoolean, (GameObject subject, ConditionText text, ref Transform? result) =>
        RawConditions.CompareObject(Look<T>(subject, reach, ref result), text.Comparison));

    /// <summary>Something that is so or not so; never holds without the component.</summary>
    public static void AddFlag<T>(string key, Func<T, bool> read, Reach reach = Reach.Itself) where T : class =>
        AddProperty<T>(key, RawConditions.compareBoolean, (owner, text) => RawConditions.CompareBool(read(owner), text.Comparison), reach);

    public static void AddFlag<T>(string key, Func<T, ConditionText, bool> read) where T : class =>
        AddProperty<T>(key, RawConditions.compareBoolean, (owner, text) => RawConditions.CompareBool(read(owner, text), text.Comparison));

    public static void AddText<T>(string key, Func<T, ConditionText, string?> read) where T : class =>
        AddProperty<T>(key, RawConditions.compareString, (owner, text) => RawConditions.CompareString(read(owner, text), text.Value, text.Comparison));

    public static void AddInt<T>(string key, Func<T, ConditionText, int> read) where T : class =>
        AddProperty<T>(key, RawConditions.compareInt, (owner, text) => text.TryGetInt(out var value) && RawConditions.CompareInt(read(owner, text), value, text.Comparison));

    public static void AddFloat<T>(string key, Func<T, ConditionText, float> read) where T : class =>
        AddProperty<T>(key, RawConditions.compareFloat, (owner, text) => text.TryGetFloat(out var value) && RawConditions.CompareFloat(read(owner, text), value, text.Comparison));

    public static void AddColor<T>(string key, Func<T, ConditionText, Color> read) where T : class =>
        AddProperty<T>(key, RawConditions.compareColor, (owner, text) => RawConditions.CompareColor(read(owner, text), text.Value, text.Comparison));

    private static void AddProperty<T>(
        string key, string[] comparer, Func<T, ConditionText, bool> holds, Reach reach = Reach.Itself, string type = "") where T : class =>
        Add(key, comparer, (GameObject subject, ConditionText text, ref Transform? result) => Look<T>(subject, reach, ref result) is { } owner && holds(owner, text), type);

    private static T? Look<T>(GameObject subject, Reach reach, ref Transform? result) where T : class
    {
        var found = subject.Get<T>() ?? reach switch
        {
            Reach.AlsoAbove => subject.GetAbove<T>(),
            Reach.AlsoBelow => subject.GetBelow<T>(),
            _ => null,
        };
        if (found is Component component) result = component.Transform;
        return found;
    }
}
