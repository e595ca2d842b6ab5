namespace Platform;

/// <summary>Random numbers. The same seed gives the same ones on every machine and in every later version.</summary>
public sealed class Dice(long seed)
{
    private ulong _state = (ulong)seed;

    public Dice() : this(System.Random.Shared.NextInt64())
    {
    }

    /// <summary>For all who need no order of their own; each thread has one. Whoever wants to play twice alike sets one with a seed.</summary>
    public static Dice Shared
    {
        get => t_shared ??= new Dice();
        set => t_shared = value;
    }

    [ThreadStatic]
    private static Dice? t_shared;

    /// <summary>From <paramref name="min"/> up to, but without, <paramref name="end"/>; <paramref name="min"/> when nothing lies between.</summary>
    public int Int(int min, int end) =>
        end <= min ? min : (int)(min + (long)(((UInt128)Next() * (ulong)((long)end - min)) >> 64));

    public int Int(int end) => Int(0, end);

    /// <summary>Between two numbers, both included.</summary>
    public float Float(float min, float max)
    {
        const int steps = (1 << 24) - 1;
        return min + (max - min) * ((Next() >> 40) / (float)steps);
    }

    /// <summary>Within a range as designers write it: from x to y.</summary>
    public float Float(Vector2 range) => Float(range.x, range.y);

    /// <summary>Anywhere between two corners.</summary>
    public Vector2 Point(Vector2 min, Vector2 max) => new(Float(min.x, max.x), Float(min.y, max.y));

    /// <summary>From 0 to 1, both included.</summary>
    public float Float() => Float(0, 1);

    public bool Bool() => (Next() & 1) != 0;

    public T Pick<T>(IReadOnlyList<T> items) => items[Int(items.Count)];

    /// <summary>Every order is equally likely.</summary>
    public void Shuffle<T>(IList<T> items)
    {
        for (var left = items.Count; left > 1;)
        {
            var pick = Int(left--);
            (items[pick], items[left]) = (items[left], items[pick]);
        }
    }

    // SplitMix64: short, quick, and any seed will do.
    private ulong Next()
    {
        unchecked
        {
            var z = _state += 0x9E3779B97F4A7C15;
            z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
            z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
            return z ^ (z >> 31);
        }
    }
}
