/*
 * Pins down the exact results of small helpers: name hashes, dice, a float comparison and the
 * plain text of log entries. The tests share nothing, and the dice have fixed seeds, so a failure
 * comes back on every run.
 */
namespace Platform.Tests.Utility;

public sealed class UtilityTests
{
    /// <summary>These numbers stand in saves and folder names.</summary>
    [Theory]
    [InlineData("a", 810)]
    [InlineData("abc", 781547)]
    public void Name_hashes_are_frozen(string name, int hash)
    {
        Assert.Equal(hash, NameHash.Of32(name));
        Assert.Equal(hash, NameHash.Of64(name));
    }

    /// <summary>
    /// Counting stops at a NUL character, so the last name has the number of "Data".
    /// </summary>
    [Theory]
    [InlineData("Data", 2620942)]
    [InlineData("CrossPromoData", 1559588889)]
    [InlineData("Data\0more", 2620942)]
    public void Folder_hashes_are_frozen(string name, int hash) => Assert.Equal(hash, NameHash.OfFolder(name));

    [Fact]
    public void Long_names_wrap_around()
    {
        var name = new string('z', 40);

        // The 64-bit hash cut to its low 32 bits must be the 32-bit one, also after overflow.
        Assert.Equal(NameHash.Of32(name), unchecked((int)NameHash.Of64(name)));
    }

    [Fact]
    public void Dice_with_one_seed_fall_the_same_way_for_ever()
    {
        var items = Enumerable.Range(0, 8).ToList();

        new Dice(42).Shuffle(items);

        Assert.Equal("43207615", string.Concat(items));
    }

    [Fact]
    public void Dice_reach_their_whole_range_and_no_more()
    {
        var dice = new Dice(1);
        var throws = Enumerable.Range(0, 2000).Select(_ => dice.Int(-3, 3)).ToList();

        Assert.Equal([-3, -2, -1, 0, 1, 2], throws.Distinct().Order());
        // The width of this range does not fit an int, and the upper end stays excluded.
        Assert.All(Enumerable.Range(0, 100), _ => Assert.InRange(dice.Int(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1));
        Assert.All(Enumerable.Range(0, 1000), _ => Assert.InRange(dice.Float(2, 3), 2, 3));
        Assert.Equal(5, dice.Int(5, 5));
    }

    /// <summary>
    /// The tolerance grows with the numbers: 0.5 passes at a million, while 1e-30 beside 0 does
    /// not.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(1, 1.0000001f, true)]
    [InlineData(1, 1.00001f, false)]
    [InlineData(1000000, 1000000.5f, true)]
    [InlineData(0, 1e-30f, false)]
    [InlineData(-1, 1, false)]
    public void Nearly_equal_allows_for_the_last_digits(float a, float b, bool equal) => Assert.Equal(equal, Maths.NearlyEqual(a, b));

    [Fact]
    public void A_line_of_the_log_gives_no_orders_to_a_terminal() =>
        Assert.Equal("one\n\ttwo \uFFFD[31mred\uFFFD \uFFFD2J ü 🙂", new LogEntry(LogLevel.Info, "<b>one</b>\n\ttwo \e[31mred\a \u009b2J ü 🙂", null, null).PlainText);
}
