namespace FastSerializer;

/// <summary>A set that lists its keys in order of insertion as long as none was removed.</summary>
public abstract class KeySet<TKey, TRule> : KeyTable<TKey, NoValue, TRule> where TRule : struct, IKeyRule<TKey>
{
    private protected KeySet(int capacity, TRule rule) : base(capacity, rule)
    {
    }

    public bool Contains(TKey key) => FindEntry(key) >= 0;

    public bool Remove(TKey key) => RemoveEntry(key) >= 0;

    /// <summary>Copies the keys into a new array and returns their number.</summary>
    public int GetData(out TKey[] res) => CopyLive(out res, Count, KeyAt);

    private protected bool Add(TKey key)
    {
        FindOrAdd(key, out bool isNew);
        return isNew;
    }
}

/// <summary>A set of 32-bit numbers, such as runtime identifiers.</summary>
public class IntHashSet(int capacity) : KeySet<int, IntKeys>(capacity, default)
{
    /// <summary>True when the key is new.</summary>
    public bool Insert(int key) => Add(key);
}

public class UIntHashSet(int capacity) : KeySet<uint, UIntKeys>(capacity, default)
{
    /// <summary>True when the key is new.</summary>
    public bool TryToInsert(uint key) => Add(key);
}

/// <summary>A set with keys of any type but null.</summary>
public class StrippedHashSet<TKey>(int capacity = 0, IEqualityComparer<TKey>? comparer = null)
    : KeySet<TKey, ComparedKeys<TKey>>(capacity, new ComparedKeys<TKey>(comparer))
{
    /// <summary>True when the key is new.</summary>
    public bool TryToInsert(TKey key) => Add(key);
}

/// <summary>What a set keeps with its keys.</summary>
public readonly struct NoValue;
