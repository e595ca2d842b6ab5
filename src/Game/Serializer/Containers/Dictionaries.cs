namespace FastSerializer;

/// <summary>A map that lists its pairs in order of insertion as long as none was removed.</summary>
public abstract class KeyedDictionary<TKey, TValue, TRule> : KeyTable<TKey, TValue, TRule> where TRule : struct, IKeyRule<TKey>
{
    private protected KeyedDictionary(int capacity, TRule rule) : base(capacity, rule)
    {
    }

    public bool TryGetValue(TKey key, out TValue value)
    {
        int slot = FindEntry(key);
        value = slot < 0 ? default! : ValueAt(slot);
        return slot >= 0;
    }

    public bool ContainsKey(TKey key) => FindEntry(key) >= 0;

    /// <summary>Looks at every pair.</summary>
    public bool ContainsValue(TValue value)
    {
        for (int slot = 0; slot < UsedSlots; slot++)
        {
            if (IsLive(slot) && EqualityComparer<TValue>.Default.Equals(ValueAt(slot), value)) return true;
        }

        return false;
    }

    public bool Remove(TKey key) => RemoveEntry(key) >= 0;

    /// <summary>Copies the pairs into a new array and returns their number; the array may be longer.</summary>
    public int GetData(out KeyValuePair<TKey, TValue>[] res) =>
        CopyLive(out res, UsedSlots, slot => KeyValuePair.Create(KeyAt(slot), ValueAt(slot)));

    /// <summary>As <see cref="GetData"/>, for the values alone.</summary>
    public int GetValues(out TValue[] res) => CopyLive(out res, UsedSlots, slot => ValueAt(slot));

    /// <summary>Adds the pair or replaces the key's value; false when it may not replace and the key was there.</summary>
    private protected bool Store(TKey key, TValue value, bool replace)
    {
        int slot = FindOrAdd(key, out bool isNew);
        if (!isNew && !replace) return false;

        ValueAt(slot) = value;
        return true;
    }
}

/// <summary>A <see cref="KeyedDictionary{TKey,TValue,TRule}"/> with 32-bit keys, such as runtime identifiers.</summary>
public sealed class IntDictionary<TValue>(int capacity) : KeyedDictionary<int, TValue, IntKeys>(capacity, default)
{
    /// <summary>Adds the pair or replaces the key's value.</summary>
    public void Insert(int key, TValue value) => Store(key, value, replace: true);

    /// <summary>Adds the pair unless the key is there; true when it was not.</summary>
    public bool TryInsert(int key, TValue value) => Store(key, value, replace: false);

    /// <summary>Adds a pair whose key is known to be absent, without looking for it.</summary>
    public void InsertUnsafe(int key, TValue value) => ValueAt(AddAbsent(key)) = value;
}

public sealed class UIntDictionary<TValue>(int capacity) : KeyedDictionary<uint, TValue, UIntKeys>(capacity, default)
{
    /// <summary>Adds the pair or replaces the key's value.</summary>
    public void Insert(uint key, TValue value) => Store(key, value, replace: true);
}

/// <summary>A <see cref="KeyedDictionary{TKey,TValue,TRule}"/> with 64-bit keys, such as type ids.</summary>
public sealed class LongDictionary<TValue>(int capacity) : KeyedDictionary<long, TValue, LongKeys>(capacity, default)
{
    /// <summary>Adds the pair or replaces the key's value.</summary>
    public void Insert(long key, TValue value) => Store(key, value, replace: true);
}

/// <summary>A <see cref="KeyedDictionary{TKey,TValue,TRule}"/> with keys of any type but null.</summary>
public class StrippedDictionary<TKey, TValue>(int capacity = 0, IEqualityComparer<TKey>? comparer = null)
    : KeyedDictionary<TKey, TValue, ComparedKeys<TKey>>(capacity, new ComparedKeys<TKey>(comparer))
{
    /// <summary>The key's value, or the default value when it has none.</summary>
    public TValue this[TKey key]
    {
        get => TryGetValue(key, out TValue value) ? value : default!;
        set => Store(key, value, replace: true);
    }

    public void Add(TKey key, TValue value)
    {
        if (!Store(key, value, replace: false)) throw new ArgumentException("Argument_AddingDuplicate", nameof(key));
    }

    /// <summary>Copies the keys into a new array and returns their number; the array may be longer.</summary>
    public int GetKeys(out TKey[] res) => CopyLive(out res, UsedSlots, KeyAt);
}
