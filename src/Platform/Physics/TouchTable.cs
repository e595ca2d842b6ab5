using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// All pairs that touch or overlap. A pair stays here until its shapes have really moved apart or one is switched off;
/// what the stepping library makes of it meanwhile (held, ignored or rebuilt bodies) does not matter.
/// </summary>
internal sealed class TouchTable
{
    private readonly HashSet<ulong> _keys = [];
    private readonly List<TouchPair> _pairs = [];
    private readonly List<TouchPair> _begun = [];
    private readonly List<TouchPair> _ended = [];
    private int _known;

    public ReadOnlySpan<TouchPair> Pairs => CollectionsMarshal.AsSpan(_pairs);

    /// <summary>The same for both orders.</summary>
    public static ulong KeyOf(Collider2D a, Collider2D b)
    {
        uint first = (uint)a.InstanceId, second = (uint)b.InstanceId;
        return first < second ? (ulong)first << 32 | second : (ulong)second << 32 | first;
    }

    public bool Contains(Collider2D a, Collider2D b) => _keys.Contains(KeyOf(a, b));

    /// <summary>Has the pair reported; one that is known already is only reported again.</summary>
    public void Begin(in TouchPair pair)
    {
        if (_keys.Add(KeyOf(pair.A, pair.B))) _pairs.Add(pair);
        else if (IsBegun(pair)) return;

        _begun.Add(pair);
    }

    /// <summary>Finds the pairs that have come apart.</summary>
    public void Review()
    {
        var kept = 0;
        var pairs = CollectionsMarshal.AsSpan(_pairs);
        for (var i = 0; i < pairs.Length; i++)
        {
            // What bounced off within this step is over in the next one: nothing ends before it was told to begin.
            if (i < _known && pairs[i].IsOver())
            {
                _keys.Remove(KeyOf(pairs[i].A, pairs[i].B));
                _ended.Add(pairs[i]);
            }
            else
            {
                pairs[kept++] = pairs[i];
            }
        }

        _pairs.RemoveRange(kept, pairs.Length - kept);
        _known = kept;
    }

    /// <summary>Tells everybody. Ends come first, so that a thing sliding from one floor to the next ends up lying.</summary>
    public void Report()
    {
        // Listeners may do anything but step the world, so the lists stand still.
        foreach (var pair in _ended) pair.Tell(hasBegun: false);
        foreach (var pair in _begun)
        {
            if (Contains(pair.A, pair.B)) pair.Tell(hasBegun: true);
        }

        _ended.Clear();
        _begun.Clear();
    }

    public void GetPartners(Collider2D collider, List<Collider2D> found)
    {
        foreach (ref readonly var pair in Pairs)
        {
            if (ReferenceEquals(pair.A, collider)) found.Add(pair.B);
            else if (ReferenceEquals(pair.B, collider)) found.Add(pair.A);
        }
    }

    /// <summary>Colliders of several shapes touch several times in one step.</summary>
    private bool IsBegun(in TouchPair pair)
    {
        var key = KeyOf(pair.A, pair.B);
        foreach (var other in _begun)
        {
            if (KeyOf(other.A, other.B) == key) return true;
        }

        return false;
    }
}
