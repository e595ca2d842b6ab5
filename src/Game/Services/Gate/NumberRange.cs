/*
 * Holds two whole bounds and a name, tests numbers against them and lists the numbers between
 * them; Randomizer can take its bounds from here.
 */
namespace Services.CrossPromo.UI;

/// <summary>The whole numbers between two bounds.</summary>
[Serializable]
public class NumberRange
{
    [Saved]
    private int _nrMin;

    [Saved]
    private int _nrMax;

    [Saved]
    private string _name = "unnamed";

    public NumberRange() : this(0, 1)
    {
    }

    public NumberRange(int min, int max) => (_nrMin, _nrMax) = (min, max);

    /// <summary>
    /// Only this constructor refuses equal bounds; the one without a name accepts them and keeps
    /// the name "unnamed".
    /// </summary>
    public NumberRange(int min, int max, string name) : this(min, max) =>
        _name = min != max ? name : throw new ArgumentException("Minimum and maximum cannot be equal!");

    /// <summary>Which of the bounds belong to the range.</summary>
    public enum ComparisonMethod
    {
        EqMinOnly = 0,
        EqMaxOnly = 1,
        EqNone = 2,
        Eq = 3,
    }

    public int Minimum => _nrMin;

    public int Maximum => _nrMax;

    public string Name
    {
        get => _name;
        set => _name = value;
    }

    /// <summary>
    /// For the range 1 to 8, the number 8 passes with EqMaxOnly and Eq, and 1 passes with EqMinOnly
    /// and Eq. The minimum has to be the smaller bound, or no number passes.
    /// </summary>
    public bool Verify(int nr, ComparisonMethod method = ComparisonMethod.Eq) => method switch
    {
        ComparisonMethod.EqMinOnly => _nrMin <= nr && nr < _nrMax,
        ComparisonMethod.EqMaxOnly => _nrMin < nr && nr <= _nrMax,
        ComparisonMethod.EqNone => _nrMin < nr && nr < _nrMax,
        ComparisonMethod.Eq => _nrMin <= nr && nr <= _nrMax,
        _ => throw new ArgumentException("Bad comparison method!"),
    };

    /// <summary>
    /// Holds both bounds in rising order, whichever is larger: 3 and 7 start at 3 and count 4 + 1 =
    /// 5 numbers, and so do 7 and 3.
    /// </summary>
    public int[] GetArray() => [.. Enumerable.Range(Math.Min(_nrMin, _nrMax), Math.Abs(_nrMax - _nrMin) + 1)];

    public override string ToString() => FormattableString.Invariant($"[{_nrMin}-{_nrMax}]");
}
