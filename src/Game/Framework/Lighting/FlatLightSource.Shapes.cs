namespace Framework.Core.FlatLight;

/// <summary>How much light arrives where: in a circle, a cone or a rectangle.</summary>
public partial class FlatLightSource
{
    /// <summary>1 for what lies within the cone of a spot, otherwise 0.</summary>
    public float IsBetweenAngles(Transform t) => IsInCone(t.Position - Transform.Position) ? 1 : 0;

    /// <summary>Null for one that is out of reach.</summary>
    private float? WeightOn(FlatLightBase receiver)
    {
        if (type == LightType.RectangleArea) return InRectangle(receiver.Place - position) is { } way ? Weight(way, 1) : null;

        var isSquared = manager!.optiDistance == OptiDistance.SquareRoot;
        var squared = (receiver.Place + receiver.pivotOffset - position).LengthSquared;
        if (!(radius > 0) || squared > radius * radius) return null;

        var distance = isSquared ? squared : MathF.Sqrt(squared);
        if (distance < bias || (type == LightType.SpotLight && !IsInCone(receiver.Place - position))) return null;

        return Weight(distance, isSquared ? radius * radius : radius);
    }

    private float Weight(float distance, float limit)
    {
        var raised = fadeType switch
        {
            AreaFadeType.Squared => distance * distance,
            AreaFadeType.Cubed => distance * distance * distance,
            _ => distance,
        };
        return falloff.Evaluate(raised / limit) * intensity;
    }

    private bool IsInCone(Vector2 direction)
    {
        var angle = direction.Degrees;
        if (angle < 0) angle += 360;

        // A cone that begins below 0 wraps round.
        return IsBetween(angle) || IsBetween(angle - 360);

        bool IsBetween(float degrees) => angles.x < degrees && degrees < angles.y;
    }

    /// <summary>How far a point lies in the soft border, from 0 to 1; null outside of it and in the hole.</summary>
    private float? InRectangle(Vector2 point)
    {
        var isSoft = fadeType != AreaFadeType.None;
        var half = area / 2;
        var outer = isSoft ? half + fadeArea / 2 : half;
        var middle = isSoft ? fadeOffset : Vector2.Zero;
        if (MathF.Abs(point.x - middle.x) > outer.x || MathF.Abs(point.y - middle.y) > outer.y) return null;
        if (MathF.Abs(point.x) < biasArea.x / 2 && MathF.Abs(point.y) < biasArea.y / 2) return null;

        var x = Share(point.x, half.x, middle.x, outer.x);
        var y = Share(point.y, half.y, middle.y, outer.y);
        // Right on an outer edge the other axis alone counts.
        return 1 - (x == 0 || y == 0 ? x + y : x * y);
    }

    /// <summary>Along one axis: 1 within the inner rectangle, 0 at the edge of the outer one.</summary>
    private static float Share(float at, float half, float middle, float outer) =>
        at > half ? 1 - Maths.InverseLerp(half, middle + outer, at)
        : at < -half ? 1 - Maths.InverseLerp(-half, middle - outer, at)
        : 1;
}
