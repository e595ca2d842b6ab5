/*
 * Pairs each thing a tween can change with a delegate that reads it from a component, one that
 * writes it back, and flags for the parts it touches. Single numbers fill all four floats when
 * read, and only X counts when written. TweenState reads through a property to find where it
 * starts and writes through it as it goes on. The shared instances keep nothing about a running
 * tween, so the component is passed in each time and must be of the type the delegates cast to.
 */
using Floats4 = System.Numerics.Vector4;

namespace Platform;

/// <summary>Parts of a thing that a tween can have to itself; two tweens for the same part cannot both be right.</summary>
[Flags]
internal enum TweenedParts
{
    None = 0,
    X = 1,
    Y = 2,
    Z = 4,
    /// <summary>
    /// Holds the bits of all three axes, 1 + 2 + 4 = 7, so a bitwise and shows that a whole move
    /// overlaps one axis: 7 &amp; 2 leaves Y, while 1 &amp; 2 leaves nothing.
    /// </summary>
    Place = X | Y | Z,
    Rotation = 8,
    ScaleX = 16,
    ScaleY = 32,
    ScaleZ = 64,
    Scale = ScaleX | ScaleY | ScaleZ,
    Hue = 128,
    Alpha = 256,
    Color = Hue | Alpha,
    AnchorMin = 512,
    AnchorMax = 1024,
    Pivot = 2048,
    Volume = 4096,
}

/// <summary>How a tween reads and writes what it changes. All kinds of values travel as four floats.</summary>
internal sealed class TweenProperty(TweenedParts parts, Func<Component, Floats4> read, Action<Component, Floats4> write)
{
    public static readonly TweenProperty Position = new(TweenedParts.Place,
        static c => Pack(At(c).Position),
        static (c, v) => At(c).Position = Unpack(v));

    /// <summary>
    /// Replaces only x, in the position as it is at that moment, so a tween on Y can run beside
    /// this one without either undoing the other.
    /// </summary>
    public static readonly TweenProperty X = new(TweenedParts.X,
        static c => new Floats4(At(c).Position.x),
        static (c, v) => At(c).Position = At(c).Position with { x = v.X });

    public static readonly TweenProperty Y = new(TweenedParts.Y,
        static c => new Floats4(At(c).Position.y),
        static (c, v) => At(c).Position = At(c).Position with { y = v.X });

    /// <summary>
    /// Claims the same bits as Position, since both move the same transform, only measured in
    /// different spaces.
    /// </summary>
    public static readonly TweenProperty LocalPosition = new(TweenedParts.Place,
        static c => Pack(At(c).LocalPosition),
        static (c, v) => At(c).LocalPosition = Unpack(v));

    public static readonly TweenProperty LocalX = new(TweenedParts.X,
        static c => new Floats4(At(c).LocalPosition.x),
        static (c, v) => At(c).LocalPosition = At(c).LocalPosition with { x = v.X });

    public static readonly TweenProperty LocalY = new(TweenedParts.Y,
        static c => new Floats4(At(c).LocalPosition.y),
        static (c, v) => At(c).LocalPosition = At(c).LocalPosition with { y = v.X });

    /// <summary>By angles, for turns that may pass a full one.</summary>
    public static readonly TweenProperty Angles = new(TweenedParts.Rotation,
        static c => Pack(At(c).EulerAngles),
        static (c, v) => At(c).EulerAngles = Unpack(v));

    public static readonly TweenProperty LocalAngles = new(TweenedParts.Rotation,
        static c => Pack(At(c).LocalEulerAngles),
        static (c, v) => At(c).LocalEulerAngles = Unpack(v));

    /// <summary>By quaternion, for turns added to whatever there is.</summary>
    public static readonly TweenProperty Rotation = new(TweenedParts.Rotation,
        static c => Pack(At(c).Rotation),
        static (c, v) => At(c).Rotation = new Quaternion(v.X, v.Y, v.Z, v.W));

    /// <summary>
    /// The four floats are a quaternion here, not degrees, so the course must be one that turns, as
    /// TweenStarts gives it for the two modes that add angles.
    /// </summary>
    public static readonly TweenProperty LocalRotation = new(TweenedParts.Rotation,
        static c => Pack(At(c).LocalRotation),
        static (c, v) => At(c).LocalRotation = new Quaternion(v.X, v.Y, v.Z, v.W));

    public static readonly TweenProperty Scale = new(TweenedParts.Scale,
        static c => Pack(At(c).LocalScale),
        static (c, v) => At(c).LocalScale = Unpack(v));

    public static readonly TweenProperty ScaleX = new(TweenedParts.ScaleX,
        static c => new Floats4(At(c).LocalScale.x),
        static (c, v) => At(c).LocalScale = At(c).LocalScale with { x = v.X });

    public static readonly TweenProperty ScaleY = new(TweenedParts.ScaleY,
        static c => new Floats4(At(c).LocalScale.y),
        static (c, v) => At(c).LocalScale = At(c).LocalScale with { y = v.X });

    public static readonly TweenProperty Color = new(TweenedParts.Color,
        static c => Pack(((IHasColor)c).Color),
        static (c, v) => ((IHasColor)c).Color = new Color(v.X, v.Y, v.Z, v.W));

    /// <summary>
    /// Takes the colour anew at each write and changes only its opacity, so a hue set in the
    /// meantime stays. Color claims this bit too: 384 &amp; 256 leaves 256.
    /// </summary>
    public static readonly TweenProperty Alpha = new(TweenedParts.Alpha,
        static c => new Floats4(((IHasColor)c).Color.a),
        static (c, v) => ((IHasColor)c).Color = ((IHasColor)c).Color.WithAlpha(v.X));

    public static readonly TweenProperty AnchorMin = new(TweenedParts.AnchorMin,
        static c => Pack(((RectTransform)c).AnchorMin),
        static (c, v) => ((RectTransform)c).AnchorMin = Unpack(v));

    public static readonly TweenProperty AnchorMax = new(TweenedParts.AnchorMax,
        static c => Pack(((RectTransform)c).AnchorMax),
        static (c, v) => ((RectTransform)c).AnchorMax = Unpack(v));

    public static readonly TweenProperty Pivot = new(TweenedParts.Pivot,
        static c => Pack(((RectTransform)c).Pivot),
        static (c, v) => ((RectTransform)c).Pivot = Unpack(v));

    public static readonly TweenProperty Volume = new(TweenedParts.Volume,
        static c => new Floats4(((AudioSource)c).Volume),
        static (c, v) => ((AudioSource)c).Volume = v.X);

    /// <summary>A number that only the tween's own listener knows.</summary>
    public static readonly TweenProperty Number = new(TweenedParts.None, static _ => default, static (_, _) => { });

    public TweenedParts Parts { get; } = parts;

    /// <summary>
    /// A null target passes only for Number, whose delegates ignore their argument; the others cast
    /// it and use its members.
    /// </summary>
    public Floats4 Read(Component? target) => read(target!);

    public void Write(Component? target, Floats4 value) => write(target!, value);

    /// <summary>
    /// W is 0, so it adds nothing to the length between two packed points.
    /// </summary>
    public static Floats4 Pack(Vector3 v) => new(v.x, v.y, v.z, 0);

    public static Floats4 Pack(Color c) => new(c.r, c.g, c.b, c.a);

    public static Floats4 Pack(Quaternion q) => new(q.x, q.y, q.z, q.w);

    private static Vector3 Unpack(Floats4 v) => new(v.X, v.Y, v.Z);

    private static Transform At(Component target) => (Transform)target;
}
