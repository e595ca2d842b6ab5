namespace Framework.Extensions;

/// <summary>Whole numbers that can count up and down: dials, scores, floors.</summary>
public sealed class DataHolderInt : DataHolderBase<int>
{
    public int direction = 1;

    public enum ClampType
    {
        Clamp = 0,

        /// <summary>Past one end it goes on from the other; the two ends are one point of the loop.</summary>
        Loop = 1,

        /// <summary>Stops at the end it has crossed and remembers the way back.</summary>
        PingPong = 2,
    }

    public void IncrementValue(int index, int increment)
    {
        if (!Has(index) || increment == 0) return;

        values[index] += increment;
        ValueChanged?.Invoke();
    }

    /// <summary>Listeners hear of the change before the value is brought back within its bounds.</summary>
    public void IncrementAndClampValue(int index, int increment, int clampMin, int clampMax, ClampType clampType)
    {
        if (!Has(index) || increment == 0) return;

        var min = Math.Min(clampMin, clampMax);
        var max = Math.Max(clampMin, clampMax);
        if (min == max) values[index] = max;
        IncrementValue(index, increment);
        // A listener may have shortened the list.
        if (!Has(index)) return;

        values[index] = clampType switch
        {
            ClampType.Clamp => Math.Clamp(values[index], min, max),
            ClampType.Loop => Loop(values[index], min, max),
            ClampType.PingPong => TurnBack(values[index], min, max),
            _ => values[index],
        };
    }

    private static int Loop(int value, int min, int max)
    {
        if (value >= min && value <= max) return value;
        if (min == max) return max;

        var length = (long)max - min;
        var beyond = ((long)value - min) % length;
        // From above a full round ends on the upper bound, from below on the lower one.
        if (beyond == 0) return value > max ? max : min;
        return (int)(min + (beyond + length) % length);
    }

    private int TurnBack(int value, int min, int max)
    {
        if (value > max) direction = -1;
        else if (value < min) direction = 1;
        return Math.Clamp(value, min, max);
    }
}
