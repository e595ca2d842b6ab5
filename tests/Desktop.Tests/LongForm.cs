namespace Desktop.Tests;

/// <summary>How much a test does, and by which chance. A variable such as <c>ROOMFOLK_KILLS="1000 3"</c> asks for more.</summary>
internal sealed record LongForm(int Amount, int Seed)
{
    /// <returns>Null unless the variable is set.</returns>
    public static LongForm? Of(string variable) =>
        Environment.GetEnvironmentVariable(variable)?.Split(' ') is { } words ? new(int.Parse(words[0]), int.Parse(words.ElementAtOrDefault(1) ?? "1")) : null;

    /// <summary>The saves of a test that has failed stay, to be played and inspected: no second run goes the same way.</summary>
    public static void TidyUp(string saves, ITestOutputHelper output)
    {
        if (TestContext.Current.TestState?.Result == TestResult.Failed) output.WriteLine($"The saves are in {saves}.");
        else Directory.Delete(saves, recursive: true);
    }

    /// <summary>How often each thing happened, for whoever wants to know what a long run has covered.</summary>
    public static string Tally(IEnumerable<string> events) => string.Join('\n', events.CountBy(static what => what).OrderBy(static count => count.Key).Select(static count => $"{count.Value,7} {count.Key}"));
}
