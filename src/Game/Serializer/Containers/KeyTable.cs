using System.Runtime.CompilerServices;

namespace FastSerializer;

/// <summary>Hash and equality of a key. A struct, so that the tables of whole numbers call nothing.</summary>
public interface IKeyRule<TKey>
{
    int Hash(TKey key);

    bool Same(TKey stored, TKey sought);
}

public readonly struct IntKeys : IKeyRule<int>
{
    public int Hash(int key) => key;

    public bool Same(int stored, int sought) => stored == sought;
}

public readonly struct UIntKeys : IKeyRule<uint>
{
    public int Hash(uint key) => (int)key;

    public bool Same(uint stored, uint sought) => stored == sought;
}

public readonly struct LongKeys : IKeyRule<long>
{
    public int Hash(long key) => (int)key ^ (int)(key >> 32);

    public bool Same(long stored, long sought) => stored == sought;
}

/// <summary>Keys of any type. A null key is refused.</summary>
public readonly struct ComparedKeys<TKey>(IEqualityComparer<TKey>? comparer) : IKeyRule<TKey>
{
    private readonly IEqualityComparer<TKey> _comparer = comparer ?? EqualityComparer<TKey>.Default;

    public int Hash(TKey key) => key is null ? throw new ArgumentNullException(nameof(key), "Null key") : _comparer.GetHashCode(key);

    public bool Same(TKey stored, TKey sought) => _comparer.Equals(stored, sought);
}

/// <summary>
/// Keys with their values in numbered slots, found by chained hashing over a prime number of buckets. A key keeps its slot; removed slots
/// are used again, the latest first. So slots are in order of insertion as long as nothing was removed.
/// </summary>
public abstract class KeyTable<TKey, TValue, TRule> where TRule : struct, IKeyRule<TKey>
{
    private const int None = -1;

    private readonly TRule _rule;
    private int[] _buckets = [];
    private Entry[] _entries = [];
    private ulong _inverseSize;
    private int _freeList = None;
    private int _freeCount;

    private protected KeyTable(int capacity, TRule rule)
    {
        if (capacity < 0) throw new ArgumentOutOfRangeException(nameof(capacity), "Negative capacity for dictionary!");

        _rule = rule;
        if (capacity > 0) Resize(PrimeHelpers.GetPrime(capacity));
    }

    public int Count => UsedSlots - _freeCount;

    /// <summary>Slots in use or used before; those behind them are untouched.</summary>
    private protected int UsedSlots { get; private set; }

    /// <summary>How many keys fit before the table grows.</summary>
    internal int TableSize => _entries.Length;

    /// <summary>Forgets every key and keeps the table.</summary>
    public void Clear()
    {
        if (UsedSlots == 0) return;

        Array.Fill(_buckets, None);
        Array.Clear(_entries, 0, UsedSlots);
        UsedSlots = 0;
        _freeList = None;
        _freeCount = 0;
    }

    /// <summary>Makes room for so many more keys.</summary>
    public void ReserveMore(int toReserve)
    {
        int needed = Count + toReserve;
        if (needed > TableSize || TableSize == 0) Resize(PrimeHelpers.GetPrime(needed));
    }

    private protected bool IsLive(int slot) => _entries[slot].Hash >= 0;

    private protected TKey KeyAt(int slot) => _entries[slot].Key;

    private protected ref TValue ValueAt(int slot) => ref _entries[slot].Value;

    /// <summary>The key's slot, or -1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private protected int FindEntry(TKey key)
    {
        int hash = _rule.Hash(key) & int.MaxValue;
        return _buckets.Length == 0 ? None : FindInChain(key, hash);
    }

    /// <summary>The key's slot, taken now if it had none.</summary>
    private protected int FindOrAdd(TKey key, out bool isNew)
    {
        int hash = _rule.Hash(key) & int.MaxValue;
        int slot = _buckets.Length == 0 ? None : FindInChain(key, hash);
        isNew = slot < 0;
        return isNew ? TakeSlot(key, hash) : slot;
    }

    /// <summary>A slot for a key that the caller knows to be absent.</summary>
    private protected int AddAbsent(TKey key) => TakeSlot(key, _rule.Hash(key) & int.MaxValue);

    /// <summary>Gives the key's slot back and returns it, or -1.</summary>
    private protected int RemoveEntry(TKey key)
    {
        int slot = FindEntry(key);
        if (slot < 0) return None;

        ref Entry entry = ref _entries[slot];
        ref int link = ref BucketOf(entry.Hash);
        while (link != slot)
        {
            link = ref _entries[link].Next;
        }

        link = entry.Next;
        entry = new Entry { Hash = None, Next = _freeList };
        _freeList = slot;
        _freeCount++;
        return slot;
    }

    /// <summary>Copies what <paramref name="select"/> gives for every live slot, in slot order, to the front of a new array.</summary>
    private protected int CopyLive<T>(out T[] result, int length, Func<int, T> select)
    {
        result = new T[length];
        int copied = 0;
        for (int slot = 0; slot < UsedSlots; slot++)
        {
            if (IsLive(slot)) result[copied++] = select(slot);
        }

        return copied;
    }

    /// <summary>The head of the chain at hash modulo size, the modulo being worked out by two multiplications.</summary>
    private ref int BucketOf(int hash) =>
        ref _buckets[(int)((((_inverseSize * (uint)hash) >> 32) + 1) * (uint)_buckets.Length >> 32)];

    private int FindInChain(TKey key, int hash)
    {
        Entry[] entries = _entries;
        int slot = BucketOf(hash);
        while ((uint)slot < (uint)entries.Length)
        {
            ref Entry entry = ref entries[slot];
            if (entry.Hash == hash && _rule.Same(entry.Key, key)) return slot;

            slot = entry.Next;
        }

        return None;
    }

    private int TakeSlot(TKey key, int hash)
    {
        int slot = _freeList;
        if (_freeCount > 0)
        {
            _freeList = _entries[slot].Next;
            _freeCount--;
        }
        else
        {
            if (UsedSlots == TableSize) Resize(PrimeHelpers.ExpandPrime(UsedSlots));
            slot = UsedSlots++;
        }

        _entries[slot] = new Entry { Hash = hash, Key = key };
        Link(slot);
        return slot;
    }

    private void Link(int slot)
    {
        ref Entry entry = ref _entries[slot];
        ref int bucket = ref BucketOf(entry.Hash);
        entry.Next = bucket;
        bucket = slot;
    }

    private void Resize(int size)
    {
        _inverseSize = ulong.MaxValue / (uint)size + 1;
        _buckets = new int[size];
        Array.Fill(_buckets, None);
        Array.Resize(ref _entries, size);
        for (int slot = 0; slot < UsedSlots; slot++)
        {
            if (IsLive(slot)) Link(slot);
        }
    }

    /// <summary>One after the other in memory, so that a look-up touches one place of it.</summary>
    private struct Entry
    {
        public int Hash;
        public int Next;
        public TKey Key;
        public TValue Value;
    }
}
