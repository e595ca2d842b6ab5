namespace Framework.Extensions;

/// <summary>Turns a picture that faces right towards a point, and mirrors it for points on its left. Its owner steps it.</summary>
public class ModuleDraggableLookAt(float speed) : Module
{
    /// <summary>Full speed after a quarter of a second.</summary>
    private const float RampPerSecond = 4;

    public bool isLookingAt;
    public float animateSpeed = speed;

    /// <summary>The first that was ever turned.</summary>
    private Component? _target;

    private float _startLerp;
    private Vector3 _originalScale = Vector3.One;

    /// <param name="origin">What to look at.</param>
    /// <param name="target">What turns.</param>
    /// <param name="clampRotation">How far down (x) and up (y) it looks at most, in degrees.</param>
    public void LookAt(Component origin, Component target, Vector2 clampRotation)
    {
        if (origin == null || target == null) return;

        if (_target == null) _target = target;
        var part = target.Transform;
        _startLerp = MathF.Min(_startLerp + RampPerSecond * Time.Delta, 1);
        if (!isLookingAt) _originalScale = part.LocalScale;

        var way = origin.Transform.Position - part.Position;
        var angle = MathF.Atan2(way.y, way.x);
        var height = MathF.Min(MathF.Max(MathF.Sin(angle), SineOf(clampRotation.x)), SineOf(clampRotation.y));
        var limited = float.RadiansToDegrees(MathF.Asin(height));
        var facesLeft = way.x < 0;

        // Its depth stays: flattened, a glass below it would always look full. What points down still does once it is turned over.
        if (facesLeft != part.LocalScale.x < 0)
        {
            part.LocalScale = part.LocalScale with { x = -part.LocalScale.x };
            part.Rotation = Quaternion.AboutZ(-part.EulerAngles.z);
        }

        var goal = Quaternion.AboutZ(facesLeft ? 360 - limited : limited);
        part.Rotation = Quaternion.Lerp(part.Rotation, goal, MathF.Min(_startLerp * animateSpeed * Time.Delta, 1));
        isLookingAt = true;
    }

    public void StopLookAt(Vector3? rotation = null)
    {
        _startLerp = 0;
        if (_target.OrNull()?.Transform is { } part)
        {
            part.LocalScale = _originalScale;
            part.EulerAngles = rotation ?? Vector3.Zero;
        }

        isLookingAt = false;
    }

    private static float SineOf(float degrees) => MathF.Sin(float.DegreesToRadians(degrees));
}
