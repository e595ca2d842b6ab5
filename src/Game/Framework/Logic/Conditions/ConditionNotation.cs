/*
 * Turns a node of world data into the condition groups that RawConditions checks, and refuses bad
 * wording while reading. ReadBlock decides whether the node is one group or several, ReadModule
 * reads each group, and ReadCondition tests each text against ConditionKeys. A key must therefore
 * be registered before a node that uses it is read.
 */
namespace Framework.Extensions;

/// <summary>
/// How designers write conditions: <c>["this", "and this"]</c>, or <c>[["this", "and this"], ["or that"]]</c>. Words that mean
/// nothing are told with their place.
/// </summary>
public static class ConditionNotation
{
    private const int FewestWords = 4;

    public static RawConditions.Block ReadBlock(WorldNode node)
    {
        if (node.IsObject) node = node["modules"] ?? throw node.Error("\"modules\" are missing here");

        // An empty list counts as one group without conditions, which always holds. A bare text
        // beside a nested list becomes a group of its own.
        var isOneGroup = node.IsText || node.Items.All(static item => item.IsText);
        return new RawConditions.Block(isOneGroup ? [ReadModule(node)] : [.. node.Items.Select(ReadModule)]);
    }

    public static RawConditions.Module ReadModule(WorldNode node)
    {
        if (node.IsObject) node = node["conditions"] ?? throw node.Error("\"conditions\" are missing here");
        return new RawConditions.Module(node.IsText ? [ReadCondition(node)] : node.Items.Select(ReadCondition));
    }

    private static string ReadCondition(WorldNode node)
    {
        var text = node.AsText();
        // Passes as it is, since RawConditions.Check takes an empty condition as holding.
        if (text is "") return text;
        if (text.Split(' ').Length < FewestWords) throw node.Error("a condition has four words: \"target name has apple\", or \"target is_fooditem is x\"");

        var condition = new ConditionText(text);
        if (ConditionKeys.TypeOf(condition.Key) is not { } type)
        {
            throw node.Error($"conditions cannot ask for \"{condition.Key}\".{NearestName.Hint(condition.Key, ConditionKeys.Names)}");
        }

        return type.comparer.Contains(condition.Comparison)
            ? text
            : throw node.Error($"\"{condition.Key}\" is compared by {string.Join(", ", type.comparer)}, not by \"{condition.Comparison}\"");
    }
}
