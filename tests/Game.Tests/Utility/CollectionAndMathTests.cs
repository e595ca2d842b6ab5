/*
 * Pins down the exact results of small helpers for numbers, colours, lists and routines, mainly at
 * their edges: halves, indexes past the end and runs of equal elements. Each test stands alone and
 * shares no state.
 */
using System.Collections;
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class CollectionAndMathTests
{
    /// <summary>
    /// 0.125 and 0.375 are exact halves and go to 0.12 and 0.38. As floats, 1.005 lies just below
    /// the half and 0.135 just above, so they go to the nearer side.
    /// </summary>
    [Theory]
    [InlineData(0.125f, 2, 0.12f)]
    [InlineData(0.375f, 2, 0.38f)]
    [InlineData(-0.125f, 2, -0.12f)]
    [InlineData(2.5f, 0, 2f)]
    [InlineData(-2.5f, 0, -2f)]
    [InlineData(1.005f, 2, 1f)]
    [InlineData(0.135f, 2, 0.14f)]
    public void Halves_round_to_the_even_neighbour(float value, int decimals, float expected) =>
        Assert.Equal(expected, value.Simplify(decimals));

    [Fact]
    public void Colours_are_equal_to_two_decimals()
    {
        // Both round to 0.5, while 0.51 and 0.5 stay apart.
        Assert.True(new Color(0.501f, 0, 0).Compare(new Color(0.499f, 0, 0)));
        Assert.False(new Color(0.51f, 0, 0).Compare(new Color(0.5f, 0, 0)));
    }

    [Fact]
    public void Removing_from_an_array_also_moves_the_given_one()
    {
        string[] letters = ["a", "b", "c"];
        Assert.Equal(["a", "c"], letters.RemoveAt(1));
        // The elements behind the gap move up in the given array too, which leaves its last one
        // doubled.
        Assert.Equal(["a", "c", "c"], letters);
        // An index past the end takes off the last element; a negative one throws.
        Assert.Equal(["a", "c"], letters.RemoveAt(5));
        Assert.Throws<IndexOutOfRangeException>(() => letters.RemoveAt(-1));
        Assert.Equal(["a", "b", "x"], new[] { "a", "b" }.Insert("x", 2));
        Assert.Equal(["a", "x", "b"], new[] { "a", "b" }.Insert("x", 1));
    }

    [Theory]
    [InlineData(false, -1, "")]
    [InlineData(true, -1, "2b 2c")]
    [InlineData(true, 0, "2a 2c")]
    [InlineData(false, 0, "2a")]
    public void Removes_from_a_run_of_equal_elements(bool onlyFirst, int spared, string left)
    {
        List<string> list = ["1", "2a", "2b", "2c", "3"];
        // Index 0 spares "2a", which stands at place 1 of the list; -1 spares none.
        var sparedOne = spared < 0 ? null : list[spared + 1];
        // Only the first character is compared, so 2a, 2b and 2c are equal. With 2a spared and
        // only the first to go, 2b is removed.
        list.BinarySearchRemove("2", Comparer<string>.Create((a, b) => a[0] - b[0]), item => item != sparedOne, onlyFirst);
        Assert.Equal(left, string.Join(' ', list.Where(item => item[0] == '2')));
    }

    [Fact]
    public void Shuffling_with_a_seed_repeats()
    {
        var first = Enumerable.Range(0, 20).ToList();
        var second = Enumerable.Range(0, 20).ToList();
        first.Shuffle(7);
        second.Shuffle(7);
        Assert.Equal(first, second);
        Assert.Equal(Enumerable.Range(0, 20), first.Order());
    }

    [Fact]
    public void A_repeated_action_runs_before_each_test()
    {
        var (runs, ended) = (0, 0);
        IEnumerator routine = new Func<bool>(() => runs < 2).ExecuteWhile(() => runs++, () => ended++);
        // The action runs, 1 < 2 holds and the routine pauses. The next step runs it again, 2 < 2
        // fails, and the end is called once.
        Assert.True(routine.MoveNext());
        Assert.False(routine.MoveNext());
        Assert.Equal((2, 1), (runs, ended));
    }
}
