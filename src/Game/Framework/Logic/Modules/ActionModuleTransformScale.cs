using Framework.Utility;

namespace Framework.ActionModules;

/// <summary>Makes a thing larger or smaller, by a factor or to a size in the room, and back.</summary>
[Serializable]
public class ActionModuleTransformScale : ActionModuleTransformChannel
{
    public ScaleType scaleType;

    /// <summary>Holds for sizes in the room that keep the thing's shape.</summary>
    public SizingType sizeType;

    public DynamicType dynamicType;
    public AnimateType animationType;
    public Vector3 scale = Vector3.One;

    /// <summary>The scale a revert leads to.</summary>
    public Vector3 origin = Vector3.One;

    public Vector3 difference;

    /// <summary>Width and height in the room at scale 1, by its pictures.</summary>
    public Vector3 OriginalSize(Transform target)
    {
        using (target.AtNaturalSize())
        {
            var area = target.GameObject.CalculateBoundsFromRenderers();
            return new Vector3(area.width, area.height, 1);
        }
    }

    /// <summary>Whether the thing may get from one scale to the other.</summary>
    public bool Valid(float oldValue, float newValue) =>
        !(oldValue < newValue && sizeType == SizingType.ShrinkOnly) && !(newValue < oldValue && sizeType == SizingType.StretchOnly);

    /// <summary>For callers that let the sizes grow themselves; commands leave them as they are.</summary>
    public void UpdateByAnimateType(int multiplier)
    {
        if (animationType != AnimateType.Simple) scale = (scale + difference * multiplier) with { z = 1 };
        if (animationType == AnimateType.Shifting) origin = (origin + difference * multiplier) with { z = 1 };
    }

    protected override Tween StartTween(Transform target, ActionBasicProperty property, bool executes)
    {
        // Things are flat, but a depth of 0 would leave them without an inside.
        if (!executes) return target.TweenScale(origin with { z = 1 }, property.duration).Delay(property.outDelay).Ease(property.GetOutEase());

        scale.z = 1;
        return FindScale(target) is { } to ? target.TweenScale(to, property.duration).Delay(property.inDelay).Ease(property.GetInEase()) : default;
    }

    private Vector3? FindScale(Transform target)
    {
        switch (scaleType)
        {
            case ScaleType.UniformScale:
                return new Vector3(scale.x, scale.x, scale.x);
            case ScaleType.FreeScale:
                return scale;
            case ScaleType.DynamicSize:
                return null;
        }

        var size = OriginalSize(target);
        if (size.x <= 0 || size.y <= 0) return null;

        return scaleType switch
        {
            ScaleType.UniformWidthSize => Uniform(scale.x / size.x),
            ScaleType.UniformHeightSize => Uniform(scale.y / size.y),
            ScaleType.FixedSize => new Vector3(scale.x / size.x, scale.y / size.y, 1),
            _ => null,
        };

        Vector3? Uniform(float factor) => Valid(1, factor) ? new Vector3(factor, factor, factor) : null;
    }
}
