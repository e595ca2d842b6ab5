/*
 * Checks a chain of yes-or-no listeners: which answer each query gives, whom it asks and in what
 * order. Every Listener writes its name into one shared list, so the list shows both the order and
 * where a query stopped.
 */
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class InterogationTests
{
    private readonly List<string> _asked = [];

    /// <summary>
    /// For "yes no yes" the query for all true stops at "no" and never asks the third. Without
    /// listeners both "all" queries are true and both "any" queries false.
    /// </summary>
    [Theory]
    [InlineData("", false, false, true, true, "")]
    [InlineData("yes", true, false, true, false, "yes")]
    [InlineData("yes no yes", true, true, false, false, "yes no")]
    [InlineData("no no", false, true, false, true, "no")]
    public void Queries_stop_at_the_decisive_answer(
        string answers, bool anyTrue, bool anyFalse, bool allTrue, bool allFalse, string askedByAllTrue)
    {
        var chain = new Interogation();
        foreach (var answer in answers.Split(' ', StringSplitOptions.RemoveEmptyEntries)) chain += new Listener(answer, _asked).Ask;

        // Has to be the first query, because the others write into the same list.
        Assert.Equal(allTrue, chain.AllTrue());
        Assert.Equal(askedByAllTrue, string.Join(' ', _asked));
        Assert.Equal((anyTrue, anyFalse, allFalse), (chain.AnyTrue(), chain.AnyFalse(), chain.AllFalse()));
    }

    [Fact]
    public void Listeners_are_asked_by_order_and_listed_once()
    {
        var (a, b, c, d) = (New("a"), New("b"), New("c"), New("d"));
        var chain = new Interogation();
        chain.AddListener(a.Ask, 10);
        // The second entry of the same listener changes nothing: it keeps order 10 and is asked
        // last, once.
        chain.AddListener(a.Ask, -1);
        chain += b.Ask;
        chain.AddListener(c.Ask, 1);
        chain.AddListener(null, 0);
        chain.AnyTrue();
        Assert.Equal(["b", "c", "a"], _asked);

        _asked.Clear();
        chain -= b.Ask;
        // Removing a listener that is already gone has no effect.
        chain -= b.Ask;
        chain += d.Ask;
        chain.AnyTrue();
        // The new one comes after c, which has order 1, but before a with 10.
        Assert.Equal(["c", "d", "a"], _asked);

        Listener New(string name) => new(name, _asked);
    }

    private sealed class Listener(string name, List<string> asked)
    {
        public bool Ask()
        {
            asked.Add(name);
            return name == "yes";
        }
    }
}
