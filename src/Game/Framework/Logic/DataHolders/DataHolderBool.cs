/*
 * Tests how many values in a list of flags are true, and can leave a single one true.
 */
namespace Framework.Extensions;

public sealed class DataHolderBool : DataHolderBase<bool>
{
    public bool CheckAnyTrue() => values.Contains(true);

    /// <summary>
    /// Holds for an empty list too, where CheckAnyTrue does not.
    /// </summary>
    public bool CheckAllTrue() => !values.Contains(false);

    public bool CheckAtLeastTrue(int howMany) => values.Count(static value => value) >= howMany;

    /// <summary>Exactly one, drawn by lot, is true afterwards.</summary>
    public void SetOneRandomTrue()
    {
        if (values.Count == 0) return;

        var chosen = Dice.Shared.Int(values.Count);
        for (var i = 0; i < values.Count; i++) values[i] = i == chosen;
        ValueChanged?.Invoke();
    }
}
