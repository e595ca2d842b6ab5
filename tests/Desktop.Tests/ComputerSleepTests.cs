/*
 * Feeds ComputerSleep.MayHaveEnded made-up clock leads and asserts which changes count.
 */
namespace Desktop.Tests;

public sealed class ComputerSleepTests
{
    [Theory]
    [InlineData(8 * 3600, true)]
    [InlineData(2, true)]
    [InlineData(-3600, true)]
    [InlineData(0.1, false)]
    [InlineData(-0.1, false)]
    public void Each_jump_of_the_clock_counts_once_and_corrections_do_not(double seconds, bool counts)
    {
        var (sleep, lead) = (new ComputerSleep(), TimeSpan.FromDays(1));
        // The first call only gives later ones something to compare with; its answer is ignored.
        sleep.MayHaveEnded(lead);
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(counts, sleep.MayHaveEnded(lead += TimeSpan.FromSeconds(seconds)));
            // The same lead again is no new jump.
            Assert.False(sleep.MayHaveEnded(lead));
        }
    }

    [Fact]
    public void A_clock_that_drifts_never_counts()
    {
        var (sleep, lead) = (new ComputerSleep(), TimeSpan.FromDays(1));
        sleep.MayHaveEnded(lead);
        // These steps add up to 10 s, five times a jump that counts above, so a comparison with
        // the first lead would fail here.
        for (var i = 0; i < 10_000; i++) Assert.False(sleep.MayHaveEnded(lead += TimeSpan.FromMilliseconds(1)));
    }
}
