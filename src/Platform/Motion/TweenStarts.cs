using static Platform.TweenProperty;

namespace Platform;

/// <summary>How a turn gets to its angles.</summary>
public enum TurnMode
{
    /// <summary>The shorter way round.</summary>
    Shortest = 0,

    /// <summary>Through all angles between, also more than a full turn.</summary>
    Full = 1,

    /// <summary>The angles are added about the axes of the world.</summary>
    AddInWorld = 2,

    /// <summary>The angles are added about its own axes.</summary>
    AddLocally = 3,
}

/// <summary>Starts tweens on the things they change: <c>lid.TweenLocalTurn(80, 0.3f).Ease(Ease.OutBack)</c>.</summary>
public static class TweenStarts
{
    public static Tween TweenMove(this Transform target, Vector3 to, float seconds = 0) =>
        Begin(target, Position, Pack(to), seconds);

    public static Tween TweenMoveX(this Transform target, float to, float seconds = 0) => Begin(target, X, new(to), seconds);

    public static Tween TweenMoveY(this Transform target, float to, float seconds = 0) => Begin(target, Y, new(to), seconds);

    public static Tween TweenLocalMove(this Transform target, Vector3 to, float seconds = 0) =>
        Begin(target, LocalPosition, Pack(to), seconds);

    public static Tween TweenLocalMoveX(this Transform target, float to, float seconds = 0) => Begin(target, LocalX, new(to), seconds);

    public static Tween TweenLocalMoveY(this Transform target, float to, float seconds = 0) => Begin(target, LocalY, new(to), seconds);

    /// <summary>Along straight lines through all points, at one pace.</summary>
    public static Tween TweenLocalPath(this Transform target, Vector3[] points, float seconds = 0) =>
        Begin(target, LocalPosition, new TweenCourse { Way = TweenWay.Path, Path = points }, seconds);

    /// <summary>In hops of so much height above the straight way.</summary>
    public static Tween TweenJump(this Transform target, Vector3 to, float height, int hops, float seconds) =>
        Begin(target, Position, Jump(to, height, hops), seconds);

    /// <inheritdoc cref="TweenJump"/>
    public static Tween TweenLocalJump(this Transform target, Vector3 to, float height, int hops, float seconds) =>
        Begin(target, LocalPosition, Jump(to, height, hops), seconds);

    public static Tween TweenTurn(this Transform target, Vector3 degrees, float seconds = 0, TurnMode mode = TurnMode.Shortest) =>
        Begin(target, mode < TurnMode.AddInWorld ? Angles : Rotation, Turn(degrees, mode), seconds);

    /// <summary>About z.</summary>
    public static Tween TweenTurn(this Transform target, float degrees, float seconds = 0, TurnMode mode = TurnMode.Shortest) =>
        target.TweenTurn(new Vector3(0, 0, degrees), seconds, mode);

    public static Tween TweenLocalTurn(this Transform target, Vector3 degrees, float seconds = 0, TurnMode mode = TurnMode.Shortest) =>
        Begin(target, mode < TurnMode.AddInWorld ? LocalAngles : LocalRotation, Turn(degrees, mode), seconds);

    /// <inheritdoc cref="TweenTurn(Transform, float, float, TurnMode)"/>
    public static Tween TweenLocalTurn(this Transform target, float degrees, float seconds = 0, TurnMode mode = TurnMode.Shortest) =>
        target.TweenLocalTurn(new Vector3(0, 0, degrees), seconds, mode);

    public static Tween TweenScale(this Transform target, Vector3 to, float seconds = 0) => Begin(target, Scale, Pack(to), seconds);

    /// <summary>The same on all axes.</summary>
    public static Tween TweenScale(this Transform target, float to, float seconds = 0) => Begin(target, Scale, new(to), seconds);

    public static Tween TweenScaleX(this Transform target, float to, float seconds = 0) => Begin(target, ScaleX, new(to), seconds);

    public static Tween TweenScaleY(this Transform target, float to, float seconds = 0) => Begin(target, ScaleY, new(to), seconds);

    /// <summary>Swells and shrinks a thing about its size, weaker each time.</summary>
    /// <param name="target">What is punched.</param>
    /// <param name="by">How much larger it gets at most.</param>
    /// <param name="seconds">How long until it rests again.</param>
    /// <param name="vibrato">Swings per second.</param>
    /// <param name="elasticity">How far it swings below its size: 0 not at all, 1 as far as above.</param>
    public static Tween PunchScale(this Transform target, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1)
    {
        var swings = Math.Max(2, (int)MathF.Round(vibrato * seconds));
        return Begin(target, Scale, new TweenCourse { Way = TweenWay.Punch, To = Pack(by), Count = swings, Amount = elasticity }, seconds);
    }

    /// <summary>Throws a thing about its place.</summary>
    /// <param name="target">What is shaken.</param>
    /// <param name="strength">How far, per axis.</param>
    /// <param name="seconds">How long until it rests again.</param>
    /// <param name="vibrato">Throws per second.</param>
    /// <param name="randomness">0 shakes it to and fro on one line; up to 180 degrees off it.</param>
    /// <param name="fadesOut">Whether it gets weaker towards the end.</param>
    public static Tween ShakePosition(
        this Transform target, Vector3 strength, float seconds, int vibrato = 10, float randomness = 90, bool fadesOut = true) =>
        Begin(target, LocalPosition, Shake(strength, seconds, vibrato, randomness, fadesOut), seconds);

    /// <summary>Turns a thing to and fro; strength in degrees per axis.</summary>
    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeRotation(
        this Transform target, Vector3 strength, float seconds, int vibrato = 10, float randomness = 90, bool fadesOut = true) =>
        Begin(target, LocalAngles, Shake(strength, seconds, vibrato, randomness, fadesOut), seconds);

    public static Tween TweenAnchorMin(this RectTransform target, Vector2 to, float seconds) => Begin(target, AnchorMin, Pack(to), seconds);

    public static Tween TweenAnchorMax(this RectTransform target, Vector2 to, float seconds) => Begin(target, AnchorMax, Pack(to), seconds);

    public static Tween TweenPivot(this RectTransform target, Vector2 to, float seconds) => Begin(target, Pivot, Pack(to), seconds);

    public static Tween TweenColor<T>(this T target, Color to, float seconds) where T : Component, IHasColor =>
        Begin(target, TweenProperty.Color, Pack(to), seconds);

    public static Tween TweenAlpha<T>(this T target, float to, float seconds) where T : Component, IHasColor =>
        Begin(target, Alpha, new(to), seconds);

    public static Tween TweenVolume(this AudioSource target, float to, float seconds) => Begin(target, Volume, new(to), seconds);

    /// <summary>Calls <paramref name="change"/> with numbers on the way from one to the other, as long as the owner lives.</summary>
    public static Tween TweenNumber(this Component owner, float from, float to, float seconds, Action<float> change) =>
        Stage.Current.Tweens.StartNumber(owner, from, to, seconds, change);

    /// <summary>Only waits, as long as the owner lives: for its callbacks.</summary>
    public static Tween TweenTimer(this Component owner, float seconds) =>
        Stage.Current.Tweens.StartNumber(owner, 0, seconds, seconds, null);

    /// <inheritdoc cref="Tweens.KillAllOf(Component, bool)"/>
    public static void KillTweens(this Component target, bool complete = false) => Stage.Current.Tweens.KillAllOf(target, complete);

    private static Tween Begin(Component target, TweenProperty property, System.Numerics.Vector4 to, float seconds) =>
        Begin(target, property, new TweenCourse { To = to }, seconds);

    private static Tween Begin(Component target, TweenProperty property, in TweenCourse course, float seconds) =>
        Stage.Current.Tweens.Start(target, property, course, seconds);

    private static TweenCourse Jump(Vector3 to, float height, int hops) =>
        new() { Way = TweenWay.Jump, To = Pack(to), Count = Math.Max(hops, 1), Amount = height };

    private static TweenCourse Shake(Vector3 strength, float seconds, int vibrato, float randomness, bool fadesOut) => new()
    {
        Way = TweenWay.Shake,
        To = Pack(strength),
        Count = Math.Max(2, (int)MathF.Round(vibrato * seconds)),
        Amount = randomness,
        FadesOut = fadesOut,
    };

    private static TweenCourse Turn(Vector3 degrees, TurnMode mode)
    {
        var way = mode switch
        {
            TurnMode.Full => TweenWay.FullTurn,
            TurnMode.AddInWorld => TweenWay.TurnInWorld,
            TurnMode.AddLocally => TweenWay.TurnLocally,
            _ => TweenWay.ShortestTurn,
        };
        return new TweenCourse { Way = way, To = Pack(degrees) };
    }
}
