namespace Framework.Extensions;

/// <summary>
/// Shows a level in a clear vessel. The liquid's picture leans a little towards the player and stands in the camera's near
/// plane, which cuts off its top: the fuller, the further back it stands. So the surface stays level however the vessel turns.
/// </summary>
[Serializable]
public class ModuleLiquidLevels : Module
{
    private const float Tilt = 5;

    public Transform? target;

    /// <summary>From 0 to 1; the liquid sets it.</summary>
    public float amount;

    /// <summary>The depth between empty and full: the picture's height times the sine of the tilt.</summary>
    public float height;

    /// <summary>Which side is up, in half turns.</summary>
    public float orientation;

    /// <summary>These two are only kept for saves.</summary>
    public Vector2 scale;

    public Vector2 move;

    private Camera? camera;
    private SpriteRenderer[] renderers = [];
    private bool inited;
    private (int Pose, float Depth, float Angle)? _shown;

    /// <summary>How much deeper than designed the leaning picture is.</summary>
    private float Size => target == null ? 1 : MathF.Abs(target.LocalScale.y * (target.Parent?.WorldScale.z ?? 1));

    public void Init()
    {
        camera = Camera.Main;
        if (target != null) renderers = [.. target.GetAllBelow<SpriteRenderer>(includeInactive: true)];
        inited = true;
    }

    /// <param name="angle">The turn about z that it keeps.</param>
    public void Update(float angle)
    {
        if (target.OrNull() is not { } picture) return;
        if (!inited || camera == null) Init();

        // A glass that stands still is left alone, and one that has yet to grow has no place.
        var place = CalculatePosition(picture.Position, amount);
        if (_shown == (picture.WorldVersion, place.z, angle) || Size == 0) return;

        picture.EulerAngles = CalculateRotation(orientation, angle);

        // Only the depth is written, or rounding would let it creep out of its glass.
        picture.LocalPosition = picture.LocalPosition with { z = (picture.Parent?.WorldToLocal(place) ?? place).z };
        _shown = (picture.WorldVersion, place.z, angle);
    }

    public void Tint(Color color)
    {
        if (target == null) return;
        if (!inited) Init();

        foreach (var renderer in renderers) renderer.OrNull()?.Color = color;
    }

    public Vector3 CalculateRotation(float orientation, float angle) =>
        new(Tilt * MathF.Cos(orientation * MathF.PI + MathF.PI), Tilt * MathF.Sin(orientation * MathF.PI - MathF.PI), angle);

    public Vector3 CalculatePosition(Vector3 position, float percent)
    {
        if (!inited) Init();

        var nearPlane = camera == null ? 0 : camera.Transform.Position.z + camera.NearPlane;
        return position with { z = nearPlane + Maths.Lerp(-height / 2, height / 2, percent) * Size };
    }
}
