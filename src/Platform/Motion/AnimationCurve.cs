/*
 * Turns a handful of keys into a value for any time, by cubic interpolation between neighbouring
 * keys. Evaluate first lets Wrap fold a time outside the keys back among them, then looks up the
 * pair of keys around it and hands that pair to Between. The lookup relies on keys in ascending
 * order of time, so constructors, Add and the indexer go through the Keys setter wherever the
 * order could break.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>How a curve goes on outside its keys.</summary>
public enum CurveWrap
{
    /// <summary>
    /// Wrap folds the time for Loop and PingPong alone; with the other values Evaluate holds the
    /// value of the end key.
    /// </summary>
    Default = 0,
    Once = 1,
    Loop = 2,
    PingPong = 4,
    ClampForever = 8,
}

/// <summary>A point that a curve passes, with its slope before and after it. An endless slope makes a step.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Keyframe(float time, float value, float inTangent = 0, float outTangent = 0) : IEquatable<Keyframe>
{
    public float time = time;
    public float value = value;
    public float inTangent = inTangent;
    public float outTangent = outTangent;

    public static bool operator ==(Keyframe a, Keyframe b) => a.Equals(b);
    public static bool operator !=(Keyframe a, Keyframe b) => !a.Equals(b);

    /// <summary>
    /// Equals instead of == on the floats, so a key holding NaN still equals itself and agrees with
    /// its hash code.
    /// </summary>
    public readonly bool Equals(Keyframe other) =>
        time.Equals(other.time) && value.Equals(other.value) && inTangent.Equals(other.inTangent) && outTangent.Equals(other.outTangent);
    public override readonly bool Equals(object? obj) => obj is Keyframe other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(time, value, inTangent, outTangent);
    public override readonly string ToString() => FormattableString.Invariant($"({time:0.###}: {value:0.###})");
}

/// <summary>A smooth line through keys, drawn by designers. Outside its keys it keeps the value of the nearest one.</summary>
[Serializable]
public sealed class AnimationCurve
{
    private Keyframe[] _keys = [];

    public AnimationCurve()
    {
    }

    public AnimationCurve(params Keyframe[] keys) => Keys = keys;

    /// <summary>A copy to be changed on its own.</summary>
    public AnimationCurve(AnimationCurve source)
    {
        Keys = source._keys;
        WrapBefore = source.WrapBefore;
        WrapAfter = source.WrapAfter;
    }

    /// <summary>In the order of their times; reading gives a copy.</summary>
    public Keyframe[] Keys
    {
        get => [.. _keys];
        // The sort is stable: keys of one time stay in the order given, which decides the value on
        // either side of a jump. It also copies, so the caller's array stays apart from the curve.
        set => _keys = value is null ? [] : [.. value.OrderBy(static key => key.time)];
    }

    public CurveWrap WrapBefore { get; set; }

    public CurveWrap WrapAfter { get; set; }

    public int Count => _keys.Length;

    public Keyframe this[int index]
    {
        get => _keys[index];
        set
        {
            _keys[index] = value;
            // Sorts again only when the new time passes a neighbour's; after that the key may sit
            // at another index.
            if ((index > 0 && _keys[index - 1].time > value.time) || (index + 1 < _keys.Length && _keys[index + 1].time < value.time)) Keys = _keys;
        }
    }

    /// <summary>A straight line between two points.</summary>
    public static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue)
    {
        // Equal times would divide by zero; with slope 0 the two keys form a jump.
        var slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
        return new AnimationCurve(new Keyframe(startTime, startValue, slope, slope), new Keyframe(endTime, endValue, slope, slope));
    }

    /// <summary>Leaves the first point and reaches the second one slowly.</summary>
    public static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue) =>
        new(new Keyframe(startTime, startValue), new Keyframe(endTime, endValue));

    public void Add(Keyframe key) => Keys = [.. _keys, key];

    public void Add(float time, float value) => Add(new Keyframe(time, value));

    /// <summary>0 for a curve without keys.</summary>
    public float Evaluate(float time)
    {
        if (_keys.Length == 0) return 0;

        time = Wrap(time);
        // Negated so that NaN, too, ends here and never reaches the search.
        if (!(time > _keys[0].time)) return _keys[0].value;
        if (time >= _keys[^1].time) return _keys[^1].value;

        // Ends before the array does, since the last key is later than time. Of several keys at
        // one time it starts from the last, so the span is never zero.
        var next = 1;
        while (_keys[next].time <= time) next++;
        return Between(_keys[next - 1], _keys[next], time);
    }

    private static float Between(in Keyframe a, in Keyframe b, float time)
    {
        // An infinite slope times a zero weight would give NaN.
        if (float.IsInfinity(a.outTangent) || float.IsInfinity(b.inTangent)) return a.value;

        var span = b.time - a.time;
        var t = (time - a.time) / span;
        var t2 = t * t;
        var t3 = t2 * t;
        // Slopes are value per unit of time, hence the factor span. Flat keys (0, 0) and (2, 10)
        // at time 0.5: t = 0.25, result 1.5625.
        return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outTangent +
            (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inTangent;
    }

    private float Wrap(float time)
    {
        var start = _keys[0].time;
        var length = _keys[^1].time - start;
        var wrap = time < start ? WrapBefore : time > start + length ? WrapAfter : CurveWrap.Default;
        if (length <= 0 || wrap is not (CurveWrap.Loop or CurveWrap.PingPong)) return time;

        var passed = (time - start) / length;
        var round = MathF.Floor(passed);
        var t = passed - round;
        // Odd rounds run backwards. Keys from 0 to 2, time -0.5: passed -0.25, round -1, t 0.75;
        // Loop gives 1.5, PingPong 0.5. The remainder of a negative round is -1, hence the test
        // against 0.
        if (wrap == CurveWrap.PingPong && round % 2 != 0) t = 1 - t;
        return start + t * length;
    }
}
