namespace Framework.Extensions;

/// <summary>
/// The game's small condition language. Designers write <c>"target name has apple"</c> or <c>"source dataholder_int > 3"</c>
/// and components ask whether it holds for a source (mostly themselves) and a target (the thing to judge). The words
/// are: whom, what (see <see cref="ConditionKeys"/>), the comparison, the value and, for some keys, an index or a member.
/// </summary>
public static partial class RawConditions
{
    private static readonly Dictionary<string, ConditionText> s_read = [];

    /// <inheritdoc cref="Check(GameObject?, GameObject?, string?, out Transform?)"/>
    public static bool Check(GameObject? source, GameObject? target, string? condition) => Check(source, target, condition, out _);

    /// <param name="source">Whom "source" means.</param>
    /// <param name="target">Whom all other words mean.</param>
    /// <param name="condition">An empty one always holds.</param>
    /// <param name="result">The thing that was judged, or the part of it that decided.</param>
    public static bool Check(GameObject? source, GameObject? target, string? condition, out Transform? result)
    {
        result = null;
        if (string.IsNullOrEmpty(condition)) return true;

        // What a condition says never changes; whether it holds is asked each time, as looking can have effects.
        if (!s_read.TryGetValue(condition, out var text)) s_read[condition] = text = new ConditionText(condition);

        var subject = text.IsAboutSource ? source : target;
        if (subject == null) return false;

        result = subject.Transform;
        return text.IsComplete && ConditionKeys.Find(text.Key) is { } judge && judge(subject, text, ref result);
    }

    /// <summary>What tools know of a key: the comparisons to offer, and the kind of keys that are read in a way of their own.</summary>
    [Serializable]
    public class ConditionType
    {
        public string[] comparer = [];
        public string type = "";

        public ConditionType()
        {
        }

        public ConditionType(string[] comparer, string type) => (this.comparer, this.type) = (comparer, type);
    }

    /// <summary>Conditions that must all hold.</summary>
    [Serializable]
    public class Module
    {
        public string[]? conditions;

        public Module()
        {
        }

        public Module(IEnumerable<string>? conditions) => this.conditions = conditions?.ToArray();

        public Module(string condition) => conditions = [condition];

        public void AddConditions(IEnumerable<string> added) => conditions = [.. conditions ?? [], .. added];

        public bool Check(GameObject? source, GameObject? target) => Check(source, target, out _);

        /// <summary>The first that fails ends the check; the last one tells which thing it was about.</summary>
        public bool Check(GameObject? source, GameObject? target, out Transform? result)
        {
            result = null;
            foreach (var condition in conditions ?? [])
            {
                if (!RawConditions.Check(source, target, condition, out result)) return false;
            }

            return true;
        }
    }

    /// <summary>Groups of conditions, of which one must hold.</summary>
    [Serializable]
    public class Block
    {
        public Module[]? modules;

        public Block()
        {
        }

        public Block(Module[] modules) => this.modules = modules;

        /// <summary>One group: all must hold.</summary>
        public Block(IEnumerable<string> conditions) => modules = [new Module(conditions)];

        public bool Check(GameObject? source, GameObject? target) => Check(source, target, out _);

        /// <summary>The first group that holds tells which thing it was about.</summary>
        public bool Check(GameObject? source, GameObject? target, out Transform? result)
        {
            result = null;
            if (modules is not { Length: > 0 }) return true;

            foreach (var module in modules)
            {
                if (module.Check(source, target, out result)) return true;
            }

            result = null;
            return false;
        }
    }
}
