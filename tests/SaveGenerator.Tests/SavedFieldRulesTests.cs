/*
 * Generates, builds and loads small sources through SmallProject.SavedFields and compares the
 * table of saved fields that comes back. A line holds the type, a dot, the field name, the key in
 * hex and the kind, and some tests cut out just the part they are about. Lines come for all types
 * of the source, so helper types must add none unless a test expects them. A source must compile
 * without errors, or SavedFields fails before anything is compared.
 */
namespace SaveGenerator.Tests;

/// <summary>Which fields are saved, in which order, under which keys.</summary>
public sealed class SavedFieldRulesTests
{
    /// <summary>Keys that stand in files of players since the first release.</summary>
    [Theory]
    [InlineData("public List<AppInfoData>? appInfo;", "appInfo C6A8C043 list of class record")]
    [InlineData("public AppInfoData[]? appInfo;", "appInfo C6A8C043 array of class record")]
    [InlineData("public Flags ShareOptions;", "ShareOptions C147B8B8 enum")]
    [InlineData("public Flags[]? triggerEvents;", "triggerEvents 293B2C74 array of enum")]
    [InlineData("[Saved] private uint _favorite;", "_favorite 347EDCFD uint")]
    [InlineData("public Inner.Module[]? modules;", "modules D119CA7E array of class record")]
    [InlineData("public float duration;", "duration 0184CAD3 float")]
    [InlineData("public AnimationCurve? idleCurve;", "idleCurve C14B0C2F AnimationCurve")]
    [InlineData("public Object? value;", "value 54376399 object reference")]
    [InlineData("public Framework.Core.App.AppInfoData[]? appInfo;", "appInfo C6A8C043 array of class record")]
    [InlineData("[SavedKey(0x5E33149A)] public AppInfoData? renamed;", "renamed 5E33149A class record")]
    public void A_field_keeps_its_key(string field, string expected)
    {
        // The helper types have no fields, so Thing's line is the only one expected. appInfo keeps
        // one key as a list, as an array and with its type in another namespace, so none of these
        // enters the key; [SavedKey] replaces it outright.
        string source = $$"""
            public class Thing : DataAsset { {{field}} }
            public enum Flags { None }
            [Serializable] public class AppInfoData;
            public class Inner { [Serializable] public class Module; }
            """;

        Assert.Equal(["Thing." + expected], SmallProject.SavedFields(source));
    }

    [Theory]
    [InlineData("private int hidden;")]
    [InlineData("protected int guarded;")]
    [InlineData("public int Property { get; set; }")]
    [InlineData("public const int Number = 1; public static int shared;")]
    [InlineData("[NotSaved] public int afresh;")]
    [InlineData("public Action? called; public event Action? Called;")]
    [InlineData("public object? anything; public Type? type; public Enum? member;")]
    [InlineData("public IDisposable? contract; public IDisposable[]? contracts;")]
    [InlineData("public Dictionary<string, int>? map; public List<int>[]? nested; public int[,]? grid;")]
    [InlineData("public Unmarked? plain; public Hidden? secret; public DateTime time; public Guid id;")]
    [InlineData("public Runner? runner; public Manager[]? managers;")]
    public void These_are_never_saved(string fields)
    {
        // Manager has no mark of its own and is left out because its base Runner is [NotSaved].
        // The replacement at the end is needed because a public field of the internal type Hidden
        // would not compile; it leaves the other cases as they are.
        string source = $$"""
            public class Thing : DataAsset { {{fields}} [Serializable] internal class Hidden; }
            public class Unmarked;
            [NotSaved] public class Runner : DataAsset;
            public class Manager : Runner;
            """.Replace("public Hidden?", "internal Hidden?");

        // A DataAsset brings no saved field of its own, unlike a Behaviour with its enabled.
        Assert.Empty(SmallProject.SavedFields(source));
    }

    /// <summary>Own fields, what the bases show from the nearest on, their private ones, and last what joined later.</summary>
    [Fact]
    public void Fields_are_written_in_the_order_of_old_saves()
    {
        const string source = """
            public class Thing : Middle<int>
            {
                [SavedLast] public int later;
                [Saved] private int _own;
                public int shown;
            }

            public abstract class Middle<T> : Root
            {
                [Saved] private T? _middle;
                [Saved] protected T[]? middleGuarded;
                public readonly List<T>? middleShown;
            }

            public abstract class Root : Behaviour
            {
                [Saved] private int _root;
                public int rootShown;
            }
            """;

        // T has become int through Middle<int>. The plus marks fields that joined later: later by
        // [SavedLast], and enabled, which Behaviour brings along. Cutting into three at most keeps
        // kinds of several words whole while the key is dropped.
        Assert.Equal(
            [
                "_own int", "shown int", "middleGuarded array of int", "middleShown list of int", "rootShown int",
                "_middle int", "_root int", "later int+", "enabled bool+",
            ],
            SmallProject.SavedFields(source).Select(line => line.Split('.')[1].Split(' ', 3)).Select(line => $"{line[0]} {line[2]}"));
    }

    [Fact]
    public void A_type_in_parts_is_one_record()
    {
        const string source = """
            public partial class Thing : DataAsset { public int first; }
            public partial class Thing { public int second; }
            """;

        Assert.Equal(["Thing.first", "Thing.second"], SmallProject.SavedFields(source).Select(line => line.Split(' ')[0]));
    }

    [Fact]
    public void Only_public_whole_types_have_records()
    {
        const string source = """
            public class Shown : DataAsset { public int a; }
            public abstract class Unfinished : DataAsset { public int a; }
            public class Open<T> : DataAsset { public int a; }
            internal class Inside : DataAsset { public int a; }
            [Obsolete] public class Old : DataAsset { public int a; }
            public struct Value { public int a; }
            [NotSaved] public struct Measure { public int a; }
            public ref struct Passing { public int a; }
            public class Tool { public int a; }
            """;

        // Unfinished is abstract, Open generic, Inside internal, Old obsolete, Measure [NotSaved]
        // and Passing a ref struct. Tool lacks [Serializable] and a saved base, while a public
        // struct such as Value needs neither.
        Assert.Equal(["Shown", "Value"], SmallProject.SavedFields(source).Select(line => line.Split('.')[0]));
    }
}
