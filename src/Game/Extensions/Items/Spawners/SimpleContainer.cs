namespace Framework.Extensions;

/// <summary>An amount between two bounds that tells when it runs over or out.</summary>
[Serializable, Saved]
public sealed class SimpleContainer
{
    public float minimum;
    public float maximum;
    public float current;

    /// <summary>This and the period are only kept for saves.</summary>
    public float refillAmount;

    public float refillPeriod;

    /// <summary>So near to a bound counts as being there.</summary>
    [NotSaved]
    public float damp = 0.01f;

    public event Action? OnFull;

    public event Action? OnEmpty;

    public float Current
    {
        get => current;
        set
        {
            current = value > maximum ? maximum : MathF.Max(value, minimum);
            if (value > maximum) OnFull?.Invoke();
            else if (value < minimum) OnEmpty?.Invoke();
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float Percent => Maths.InverseLerp(minimum, maximum, current);

    public bool isEmpty => current < minimum + damp;

    public bool isFull => current > maximum - damp;
}
