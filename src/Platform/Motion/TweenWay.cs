using Floats4 = System.Numerics.Vector4;

namespace Platform;

/// <summary>The kinds of ways between a tween's start and its end.</summary>
internal enum TweenWay : byte
{
    Straight,
    ShortestTurn,
    FullTurn,
    TurnInWorld,
    TurnLocally,
    Path,
    Jump,
    Punch,
    Shake,
}

/// <summary>Where a tween stands on its way.</summary>
internal static class TweenWays
{
    /// <summary>In one of so many parts of its time a punch has taken over from the movement before it.</summary>
    private const int PartsToJoin = 4;

    /// <summary>Punches and shakes swing about their start and come back to it.</summary>
    public static bool ComesBack(this TweenWay way) => way is TweenWay.Punch or TweenWay.Shake;

    /// <summary>How long the way is, for tweens that go at a speed.</summary>
    public static float LengthOf(in TweenCourse course) => course.Way switch
    {
        TweenWay.TurnInWorld or TweenWay.TurnLocally => course.To.Length(),
        TweenWay.Path => PathLength(course),
        _ => (course.To - course.From).Length(),
    };

    /// <summary>The angles to go to from where it stands, so that each axis takes the shorter way round.</summary>
    public static Floats4 Nearest(Floats4 from, Floats4 to)
    {
        return new Floats4(Near(from.X, to.X), Near(from.Y, to.Y), Near(from.Z, to.Z), 0);

        static float Near(float from, float to) => to - 360 * MathF.Round((to - from) / 360);
    }

    /// <param name="course">The tween's start, end and way.</param>
    /// <param name="time">How much of the time has passed, 0 to 1.</param>
    /// <param name="eased">The same after the ease, which may overshoot.</param>
    public static Floats4 At(in TweenCourse course, float time, float eased) => course.Way switch
    {
        TweenWay.TurnInWorld => TweenProperty.Pack(Turn(course.To, eased) * Rotation(course.From)),
        TweenWay.TurnLocally => TweenProperty.Pack(Rotation(course.From) * Turn(course.To, eased)),
        TweenWay.Path => OnPath(course, eased),
        TweenWay.Jump => Between(course, eased) + new Floats4(0, Hop(time, course.Count) * course.Amount, 0, 0),
        TweenWay.Punch => course.From + course.To * Swing(time, course.Count, course.Amount) + course.Left * MathF.Max(1 - time * PartsToJoin, 0),
        TweenWay.Shake => course.From + Tremble(course, time),
        _ => Between(course, eased),
    };

    private static Floats4 Between(in TweenCourse course, float t) => course.From + (course.To - course.From) * t;

    private static Quaternion Rotation(Floats4 v) => new(v.X, v.Y, v.Z, v.W);

    private static Quaternion Turn(Floats4 degrees, float t) => Quaternion.Euler(degrees.X * t, degrees.Y * t, degrees.Z * t);

    /// <summary>Equal hops in equal times, each a parabola of height 1.</summary>
    private static float Hop(float time, int count)
    {
        var hop = time * count % 1;
        return 4 * hop * (1 - hop);
    }

    /// <summary>Out and back again, weaker each time; elasticity is how much of a swing goes to the other side.</summary>
    private static float Swing(float time, int count, float elasticity)
    {
        var swing = MathF.Sin(time * count * MathF.PI) * (1 - time);
        return swing < 0 ? swing * elasticity : swing;
    }

    private static Floats4 Tremble(in TweenCourse course, float time)
    {
        var at = time * course.Count;
        var step = (int)at;
        var t = Eases.At(Ease.InOutSine, at - step);
        var offset = Jolt(course, step) * (1 - t) + Jolt(course, step + 1) * t;
        return course.FadesOut ? offset * (1 - time) : offset;
    }

    /// <summary>Where a shaken thing is thrown at a step: to the other side of the last one, give or take the randomness.</summary>
    private static Floats4 Jolt(in TweenCourse course, int step)
    {
        if (step <= 0 || step >= course.Count) return default;

        var chance = Chance(course.Seed, step);
        var angle = (step * 180 + Chance(course.Seed, 0) * 360 + (chance * 2 - 1) * course.Amount) * (MathF.PI / 180);
        var (sin, cos) = MathF.SinCos(angle);
        var side = (step & 1) == 0 ? -1f : 1f;
        var along = side * (1 - chance * MathF.Min(course.Amount, 180) / 180);
        // A thing shaken along one axis only swings along it; in the plane it is thrown in all directions.
        var inPlane = course.To is { X: not 0, Y: not 0 };
        return course.To * (inPlane ? new Floats4(cos, sin, along, 0) : new Floats4(along, along, along, 0));
    }

    private static float Chance(int seed, int step)
    {
        var mixed = (uint)(seed * 0x9E3779B1) ^ (uint)(step * 0x85EBCA6B);
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6D;
        mixed ^= mixed >> 12;
        return (mixed & 0xFFFF) / 65536f;
    }

    private static float PathLength(in TweenCourse course)
    {
        var length = 0f;
        var from = Point(course.From);
        foreach (var to in course.Path!)
        {
            length += Vector3.Distance(from, to);
            from = to;
        }

        return length;
    }

    private static Floats4 OnPath(in TweenCourse course, float t)
    {
        var path = course.Path!;
        if (path.Length == 0) return course.From;

        var left = PathLength(course) * Math.Clamp(t, 0, 1);
        var from = Point(course.From);
        foreach (var to in path)
        {
            var length = Vector3.Distance(from, to);
            if (left < length) return TweenProperty.Pack(from + (to - from) * (left / length));

            left -= length;
            from = to;
        }

        return TweenProperty.Pack(path[^1]);
    }

    private static Vector3 Point(Floats4 v) => new(v.X, v.Y, v.Z);
}

/// <summary>All that says where a tween is at which time.</summary>
internal struct TweenCourse
{
    public TweenWay Way;
    public Floats4 From;

    /// <summary>The end of the way; for what is added to the start, how much of it.</summary>
    public Floats4 To;

    /// <summary>How far a punch begins from where it comes back to.</summary>
    public Floats4 Left;

    public Vector3[]? Path;

    /// <summary>Hops, swings or jolts.</summary>
    public int Count;

    /// <summary>Height of the hops, elasticity of the swings or randomness of the jolts in degrees.</summary>
    public float Amount;

    public bool FadesOut;
    public int Seed;
}
