/*
 * Checks the value holders: how they step through their values, keep numbers in bounds, count
 * flags, find values and pass them on. Each test fills its holders through Holder, which appends
 * the arguments in order, so the indices in the tests follow from that order. xUnit makes a new
 * instance for each case, so no case sees another's stage.
 */
using Framework.Extensions;

namespace Game.Tests.Logic;

public sealed class DataHolderTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Values_come_round_in_turn()
    {
        var holder = Holder<DataHolderString, string>("A", "B", "C");
        // The holder steps on before it reads, so B at index 1 comes first and A only after the
        // wrap.
        Assert.Equal(["B", "C", "A", "B"], Enumerable.Range(0, 4).Select(_ => holder.GetValue()));
        Assert.Equal("C", holder.GetValue(2));
        // Reading by index moves the turn too: from index 1 the next value would have been C, but
        // after index 2 it is A.
        Assert.Equal("A", holder.GetValue());
        Assert.Null(holder.GetValue(3));
        holder.RemoveValue(0);
        Assert.Equal("C", holder.GetValue());

        var coin = Holder<DataHolderInt, int>(1, 2);
        // The last value given is not drawn again, so with two values even a random choice
        // alternates. Index 0 counts as already given.
        Assert.Equal([2, 1, 2, 1], Enumerable.Range(0, 4).Select(_ => coin.GetRandomValue()));
    }

    /// <summary>
    /// Loop shifts by max - min, here 3, until the number fits: 5 becomes 2, -3 becomes 0, and 6
    /// stops at 3. An empty span from 4 to 4 must yield 4.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 0, 3, DataHolderInt.ClampType.Clamp, 3)]
    [InlineData(0, 5, 0, 3, DataHolderInt.ClampType.Loop, 2)]
    [InlineData(2, -5, 0, 3, DataHolderInt.ClampType.Loop, 0)]
    [InlineData(0, 4, 0, 3, DataHolderInt.ClampType.Loop, 1)]
    [InlineData(0, -1, 0, 3, DataHolderInt.ClampType.Loop, 2)]
    [InlineData(0, 6, 0, 3, DataHolderInt.ClampType.Loop, 3)]
    [InlineData(0, 9, 4, 4, DataHolderInt.ClampType.Loop, 4)]
    [InlineData(1, 5, 3, 0, DataHolderInt.ClampType.PingPong, 3)]
    [InlineData(1, 1, 0, 3, DataHolderInt.ClampType.PingPong, 2)]
    public void Numbers_stay_within_their_bounds(int start, int increment, int min, int max, DataHolderInt.ClampType type, int expected)
    {
        var dial = Holder<DataHolderInt, int>(start);
        dial.IncrementAndClampValue(0, increment, min, max, type);
        Assert.Equal(expected, dial.GetValue(0));
    }

    [Theory]
    [InlineData(0, true, true, false)]
    [InlineData(1, true, false, false)]
    [InlineData(2, true, false, true)]
    public void Flags_are_counted(int howMany, bool atLeastOne, bool first, bool second)
    {
        var flags = Holder<DataHolderBool, bool>(first, second);
        Assert.Equal(first || second, flags.CheckAnyTrue());
        Assert.Equal((first ? 1 : 0) + (second ? 1 : 0) >= howMany, flags.CheckAtLeastTrue(howMany));
        flags.SetOneRandomTrue();
        Assert.Equal(atLeastOne, flags.CheckAtLeastTrue(1));
        Assert.False(flags.CheckAtLeastTrue(2));
    }

    [Fact]
    public void Values_are_found_as_people_would()
    {
        Assert.True(Holder<DataHolderString, string>("Kettle").ValueExists("TLE", true));
        Assert.True(Holder<DataHolderColor, Color>(new Color(1, 0.502f, 0)).ValueExists(new Color(1, 0.5f, 0)));
        var spots = Holder<DataHolderVector2, Vector2>(new Vector2(3, 0), new Vector2(0, 1), new Vector2(1, 0));
        // (0, 1) and (1, 0) are equally near, so the earlier one wins.
        Assert.Equal(new Vector2(0, 1), spots.GetClosest(null));
        Assert.Equal(new Vector2(3, 0), spots.GetFurthest(null));
        Assert.True(spots.IsInRange(1, 1, null));
    }

    [Fact]
    public void Values_pass_between_holders_of_a_kind()
    {
        var from = Holder<DataHolderInt, int>(7, 8);
        var to = Holder<DataHolderInt, int>(1);
        to.TransferValue(from.Transform, 1, saveValue: true, saveToIndex: 0);
        Assert.Equal(8, to.GetValue(0));
        // No assertion follows: asking an int holder for a float has only to return without an
        // exception.
        Holder<DataHolderFloat, float>().TransferValue(from.Transform, 0, true, 0);
    }

    [Fact]
    public void One_thing_shows_at_a_time()
    {
        var things = Enumerable.Range(0, 3).Select(i => new GameObject("thing " + i).Transform).ToArray();
        var holder = Holder<DataHolderTransform, Transform>(things);
        holder.SetActiveExclusive(1, true);
        Assert.Equal([false, true, false], things.Select(thing => thing.GameObject.IsActive));
        // False does not just hide the one thing, it shows all the others instead.
        holder.SetActiveExclusive(1, false);
        Assert.Equal([true, false, true], things.Select(thing => thing.GameObject.IsActive));
    }

    private static THolder Holder<THolder, T>(params T[] values) where THolder : DataHolderBase<T>
    {
        var holder = new GameObject("holder").Add<THolder>();
        foreach (var value in values) holder.AddValue(value, -1);
        return holder;
    }
}
