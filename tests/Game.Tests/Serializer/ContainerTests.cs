/*
 * Checks the serializer's own maps, sets and lists for the habits that callers can see: table
 * sizes, order, reuse of places and refusal of bad input. The tests are independent, and most work
 * one small container through a few steps. One compares a map with an ordinary Dictionary over
 * many random changes. Arrays from GetData, GetValues and GetBuffer may be longer than what is in
 * use, so they are mostly read together with the count.
 */
using FastSerializer;

namespace Game.Tests.Serializer;

public class ContainerTests
{
    [Fact]
    public void Tables_grow_from_prime_to_prime()
    {
        var map = new IntDictionary<int>(0);
        var sizes = new List<int>();
        for (int key = 0; key < 18; key++)
        {
            map.Insert(key, key);
            // LastOrDefault gives 0 for the empty list, so the first size is noted too.
            if (sizes.LastOrDefault() != map.TableSize) sizes.Add(map.TableSize);
        }

        // A full table takes the next prime for twice its size: 3 doubles to 6 and gives 7, 7
        // gives 17, and the 18th key leads from 17 to 37.
        Assert.Equal([3, 7, 17, 37], sizes);
        // 64 gives 71 although 67 is a prime, so small sizes come from a list with gaps.
        Assert.Equal([71, 107, 7199371], new[] { 64, 100, 7199370 }.Select(PrimeHelpers.GetPrime));
        Assert.Equal(PrimeHelpers.MaxPrimeArrayLength, PrimeHelpers.ExpandPrime(1073217535));
    }

    [Fact]
    public void Pairs_stay_in_order_and_freed_places_are_used_first()
    {
        var map = new IntDictionary<string>(0);
        foreach (int key in new[] { 1, 2, 3 })
        {
            map.Insert(key, $"{key}");
        }

        // An existing key has its value replaced in its old place.
        map.Insert(1, "one");
        Assert.True(map.Remove(2));
        Assert.False(map.Remove(2));
        Assert.Equal(["one", "3"], Values(map));

        // Key 4 takes the place that 2 left, so it comes before 3 though it was added later.
        map.Insert(4, "4");
        Assert.Equal(["one", "4", "3"], Values(map));
        Assert.True(map.ContainsValue("4"));

        map.Clear();
        Assert.Empty(Values(map));
        Assert.False(map.ContainsKey(1));
    }

    [Fact]
    public void Keys_with_the_same_hash_are_told_apart()
    {
        var ints = new IntDictionary<string>(0);
        // Without the sign bit -5 is 2147483643, so both keys share one hash.
        ints.Insert(-5, "a");
        ints.Insert(2147483643, "b");
        var longs = new LongDictionary<string>(0);
        longs.Insert(0, "c");
        // Folding the upper half onto the lower by exclusive or gives 0 for all three keys: 0 ^ 0,
        // 1 ^ 1 and, for -1, two equal halves.
        longs.Insert(0x100000001, "d");
        longs.Insert(-1, "e");

        Assert.Equal(["a", "b"], Values(ints));
        Assert.True(ints.TryGetValue(-5, out string a) && a == "a");
        Assert.True(longs.TryGetValue(0x100000001, out string d) && d == "d");
        // Removing one of them must not cut off the others with the same hash.
        Assert.True(longs.Remove(0));
        Assert.True(longs.TryGetValue(-1, out string e) && e == "e");
    }

    [Fact]
    public void Maps_agree_with_an_ordinary_one_under_many_changes()
    {
        // The seed is fixed, so a failure comes back in the same step. About a thousand keys over
        // 20,000 steps make replacing, removing and reusing places frequent.
        var random = new Random(7);
        var expected = new Dictionary<int, int>();
        var map = new IntDictionary<int>(0);
        for (int i = 0; i < 20_000; i++)
        {
            int key = random.Next(-500, 500);
            if (random.Next(3) == 0)
            {
                Assert.Equal(expected.Remove(key), map.Remove(key));
                continue;
            }

            expected[key] = i;
            map.Insert(key, i);
        }

        int count = map.GetData(out KeyValuePair<int, int>[] pairs);
        Assert.Equal(expected.Count, count);
        // Sorted on both sides, because the order of pairs is not at stake here.
        Assert.Equal(expected.OrderBy(pair => pair.Key), pairs.Take(count).OrderBy(pair => pair.Key));
    }

    [Fact]
    public void Text_keys_are_unique_and_never_null()
    {
        var map = new StrippedDictionary<string, int>(64) { ["a"] = 1 };
        map["a"] = 2;

        // The indexer replaces a value, but Add refuses a key that is there. Reading a missing key
        // gives 0 and does not throw.
        Assert.Contains("Argument_AddingDuplicate", Assert.ThrowsAny<ArgumentException>(() => map.Add("a", 3)).Message);
        Assert.Throws<ArgumentNullException>(() => map.Add(null!, 3));
        Assert.Equal((2, 0, 1), (map["a"], map["b"], map.Count));
    }

    [Fact]
    public void Sets_tell_what_is_new()
    {
        var set = new IntHashSet(0);

        Assert.Equal([true, false, true, true], new[] { 1, 1, 2, 3 }.Select(set.Insert));
        Assert.True(set.Remove(2));
        Assert.Equal(2, set.GetData(out int[] keys));
        // Compared without a cut to the count, so the array must be exactly as long as the set.
        Assert.Equal([1, 3], keys);
        Assert.True(new UIntHashSet(0).TryToInsert(uint.MaxValue));
    }

    [Fact]
    public void Lists_keep_order_when_items_leave()
    {
        var list = new SimpleList<string>(1);
        foreach (string text in new[] { "a", "b", "c" })
        {
            list.Add(text);
        }

        // The list is added to itself and becomes a b c a b c. Taking out place 0 and then place
        // 4, by now the last, leaves b c a b.
        list.AddList(list);
        list.RemoveAt(0);
        list.RemoveAt(4);

        Assert.Equal(["b", "c", "a", "b"], list.GetBuffer().Take(list.GetCount()));
        // Places given up must be cleared, or the buffer would keep the items alive.
        Assert.All(list.GetBuffer().Skip(list.GetCount()), Assert.Null);
    }

    /// <summary>
    /// The list has room for 8 and holds 3. With 4 more it stays, with 5 more it is exactly full
    /// and already doubles to 16, and 20 more exceed the double, so it takes just the 23 needed.
    /// </summary>
    [Theory]
    [InlineData(4, 8)]
    [InlineData(5, 16)]
    [InlineData(20, 23)]
    public void Lists_grow_once_for_many_items(int more, int capacity)
    {
        var list = new SimpleList<int>(8);
        list.AddArray([1, 2, 3]);

        list.AddArray(new int[more]);

        Assert.Equal((3 + more, capacity), (list.GetCount(), list.GetBuffer().Length));
        // A length beyond the array is refused, and so is 0.
        Assert.Throws<ArgumentOutOfRangeException>("length", () => list.AddArray([1], 2));
        Assert.Throws<ArgumentOutOfRangeException>("length", () => list.AddArray([1], 0));
    }

    private static IEnumerable<string> Values(IntDictionary<string> map)
    {
        // The array may have unused places at its end, hence the cut to the count.
        int count = map.GetValues(out string[] values);
        return values.Take(count);
    }
}
