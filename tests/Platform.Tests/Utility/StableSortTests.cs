/*
 * Checks SortStable against LINQ's OrderBy, which is stable, and against a comparison that
 * contradicts itself.
 */
namespace Platform.Tests.Utility;

public sealed class StableSortTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(16)]
    [InlineData(17)]
    [InlineData(333)]
    public void Equals_keep_their_order(int count)
    {
        var dice = new Random(count);
        var items = Enumerable.Range(0, count).Select(i => (Rank: dice.Next(9), Place: i)).ToList();
        var wanted = items.OrderBy(item => item.Rank).ToList();

        items.SortStable((a, b) => a.Rank.CompareTo(b.Rank));
        Assert.Equal(wanted, items);
    }

    [Fact]
    public void Contradictions_lose_nothing()
    {
        var items = Enumerable.Range(0, 500).ToList();

        // Each item claims to be greater than any other, so no order is right; only lost or
        // doubled items would fail.
        items.SortStable((_, _) => 1);
        Assert.Equal(Enumerable.Range(0, 500), items.Order());
    }
}
