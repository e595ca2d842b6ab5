using System.Globalization;

namespace Framework.Extensions;

/// <summary>The words of one condition. Only the last one keeps its capital letters.</summary>
public sealed class ConditionText
{
    private const int Fewest = 4;

    private readonly string _whole;
    private bool _hasComplained;

    public ConditionText(string condition)
    {
        _whole = condition;
        var words = condition.Split(' ');
        IsComplete = words.Length >= Fewest;
        if (!IsComplete) Complain("has too few words");

        IsAboutSource = Word(0) == "source";
        Key = Word(1);
        Comparison = Word(2);
        Value = Word(3);
        Extra = words.Length > Fewest ? words[Fewest] : "";
        Index = int.TryParse(Extra, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index) ? index : 0;

        string Word(int at) => at < words.Length ? words[at].ToLowerInvariant() : "";
    }

    public bool IsComplete { get; }

    public bool IsAboutSource { get; }

    public string Key { get; }

    public string Comparison { get; }

    public string Value { get; }

    public string Extra { get; }

    /// <summary>The last word as a number, 0 when it is none.</summary>
    public int Index { get; }

    /// <summary>False when the value is no whole number.</summary>
    public bool TryGetInt(out int value) =>
        int.TryParse(Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out value) || Complain("needs a whole number");

    public bool TryGetFloat(out float value) =>
        float.TryParse(Value, NumberStyles.Float, CultureInfo.InvariantCulture, out value) || Complain("needs a number");

    /// <summary>Says once what is wrong with it, however often it is asked.</summary>
    /// <returns>False, for callers whose answer that is.</returns>
    public bool Complain(string fault)
    {
        if (!_hasComplained) Log.Error($"The condition \"{_whole}\" {fault}.");
        _hasComplained = true;
        return false;
    }

    public override string ToString() => _whole;
}
