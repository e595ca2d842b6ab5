namespace Platform;

/// <summary>What the game's own classes want done once per stage, around its first scene.</summary>
public static class StartUp
{
    private static readonly List<Action> s_before = [];
    private static readonly List<Action> s_after = [];

    public static void BeforeFirstScene(Action action) => AddOnce(s_before, action);

    public static void AfterFirstScene(Action action) => AddOnce(s_after, action);

    internal static void RunBefore() => s_before.ForEach(static action => action());

    internal static void RunAfter() => s_after.ForEach(static action => action());

    private static void AddOnce(List<Action> actions, Action action)
    {
        if (!actions.Contains(action)) actions.Add(action);
    }
}
