namespace Framework.Extensions;

/// <summary>What a seed does to somebody: it comes on, stays and wears off, each for so many seconds. Making one casts it.</summary>
internal abstract class Spell(float comes, float stays, float goes)
{
    private readonly float _stay = stays;
    private float _end = comes + stays;
    private float _strength;

    /// <summary>Seconds since it has come on fully; below 0 before that.</summary>
    protected float Stayed => Age - comes;

    private float Age { get; set; }

    public void Prolong() => _end += _stay;

    /// <summary>False once it has worn off.</summary>
    public bool Step(float seconds)
    {
        Age += seconds;
        if (Age < _end) _strength = MathF.Min(_strength + seconds / comes, 1);
        else if (goes == 0 || (_strength -= seconds / goes) <= 0) return false;

        Show(_strength);
        return true;
    }

    /// <summary>Takes back, at any moment, all that it has changed.</summary>
    public abstract void Undo();

    protected abstract void Show(float strength);
}
