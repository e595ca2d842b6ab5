/*
 * Supplies types for serializer tests to fill, save and read back. SampleLamp derives from a
 * closed form of the generic SampleFixture and holds both SampleBulb, a class that may be null,
 * and SamplePlug, a struct. Public properties let a test reach private fields, and the hooks list
 * notes the order in which the store's calls arrive.
 */
[assembly: SavedModule("Tests")]

namespace Game.Tests.Serializer;

public enum SampleMood
{
    Calm,
    /// <summary>
    /// Differs from its position, 1, so that a stored value cannot pass for an index.
    /// </summary>
    Merry = 7,
}

/// <summary>One field of every form: values, rows, records, references, private and read-only ones.</summary>
public class SampleLamp : SampleFixture<string>, IStoreHooks
{
    public bool isLit;
    public string? label;
    public SampleMood mood;
    public SampleMood[]? moods;
    public List<SampleMood>? moodList;
    public Color colour;
    public Vector2[]? path;
    public List<string?>? notes;
    public LayerMask layers;
    public AnimationCurve? flicker;
    public SampleBulb? bulb;
    public SampleBulb?[]? spares;
    public List<SamplePlug>? plugs;
    public SamplePlug plug;
    public GameObject? shade;
    public readonly int serial = 3;

    [Saved] private int _hours = 5;
    [Saved] internal long lastLit;
    [SavedLast] private float _glow = 0.5f;
    [NotSaved] public int flickers;

    public Action? turned;
    public static int count;

    /// <summary>
    /// Bears no mark, unlike _hours; a test can set it through Secret and see whether a loaded lamp
    /// has 9 again.
    /// </summary>
    private int _secret = 9;

    [NotSaved] public List<string> hooks = [];

    public int Hours { get => _hours; set => _hours = value; }

    public float Glow { get => _glow; set => _glow = value; }

    public int Secret { get => _secret; set => _secret = value; }

    /// <summary>
    /// Implemented explicitly, so it can be called only through IStoreHooks.
    /// </summary>
    void IStoreHooks.OnBeforeSerialize() => hooks.Add("before");

    void IStoreHooks.OnAfterDeserialize() => hooks.Add("after");

    public void GiveUp() => StandDown();

    public void Light(bool on) => isLit = on;

    public string Light(Component by) => "component";

    /// <summary>
    /// Wins over the Component form when the argument is typed as Behaviour, the closer match.
    /// </summary>
    public string Light(Behaviour by) => "behaviour";
}

/// <summary>A generic base, whose private fields only compile-time accessors reach.</summary>
public abstract class SampleFixture<T> : Behaviour where T : class
{
    [Saved] private int _current = 1;
    public List<T>? values;
    [Saved] private T[]? _kept;

    public int Current { get => _current; set => _current = value; }

    public T[]? Kept { get => _kept; set => _kept = value; }

    /// <summary>
    /// Falls back to the first of values: null if there is no list, an exception if the list is
    /// empty.
    /// </summary>
    public virtual T? Take(T? instead) => instead ?? values?[0];
}

[Serializable]
public class SampleBulb
{
    public int watts = 40;
    public string maker = "unknown";
}

public struct SamplePlug
{
    public int pins;
    /// <summary>
    /// Set by the constructor alone in ordinary code; default(SamplePlug) leaves it 0.
    /// </summary>
    [Saved] private readonly float _current;

    public SamplePlug(int pins, float current)
    {
        this.pins = pins;
        _current = current;
    }

    public readonly float Current => _current;
}
