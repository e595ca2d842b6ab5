using Framework.Utility;

namespace Framework.Extensions;

/// <summary>What designers set and saves keep. A pair of numbers is a range that each particle draws from.</summary>
public sealed partial class ParticleSystemEntity : IStoreHooks, IReadsAhead
{
    private const ParticleRenderMode UnsetMode = (ParticleRenderMode)int.MinValue;
    private const float Unset = float.MinValue;

    public FrameworkEvent Created = new();

    /// <summary>Only kept for saves.</summary>
    public FrameworkEvent Destroyed = new();

    /// <summary>The effect to start from. In world files its numbers are the entity's first ones.</summary>
    public ParticleSystem? template;

    public bool autoCreate = true;
    public Vector2 lifetime = new(0, 1);
    public Vector2 speed = new(0, 1);
    public Vector2 size = new(0, 1);
    public Vector2 gravity = Vector2.One;
    public ParticleSpace space;
    public float simulationSpeed = 1;

    /// <summary>Null keeps that of the template.</summary>
    public Material? material;

    public Texture2D? image;
    public Color color1 = Color.Red;
    public Color color2 = Color.Blue;

    /// <summary>Whether the systems below the main one get the colours too.</summary>
    public bool recursiveColors;

    public Vector2 rate = new(50, 50);
    public ParticleShape shape;
    public float shapeRadius = 1;
    public float shapeRadiusThickness = 1;
    public float shapeRadiusDonut = 0.5f;
    public float shapeArc = 360;
    public float shapeAngle;

    /// <summary>Plays once it is built, and whenever it is shown.</summary>
    public bool start = true;

    public bool loop = true;
    public float duration = 1;
    public ParticleScaling scaleMode;
    public ParticleRenderMode mode = UnsetMode;

    /// <summary>How stretched particles grow: with the camera's speed, with their own, and at rest.</summary>
    public float mode1 = Unset;

    public float mode2 = Unset;
    public float mode3 = Unset;
    public ParticleStopAction stop;

    /// <summary>Its own object goes when its system has destroyed itself.</summary>
    public bool destroyEntityToo;

    public void SetMain()
    {
        var system = particleSystem;
        (system.StartLifetime, system.StartSpeed, system.StartSize) = (RangeOf(lifetime), RangeOf(speed), RangeOf(size));
        (system.GravityModifier, system.Space, system.SimulationSpeed) = (RangeOf(gravity), space, simulationSpeed);
        if (recursiveColors) ChangeColorRecursive(color1, color2);
        else ChangeColor(color1, color2);

        var renderer = system.Get<ParticleRenderer>()!;
        if (material != null) renderer.Material = material;
        if (image == null) return;

        // A sprite of the template would be shown in its place.
        renderer.Sprite = null;
        renderer.TakeOwnMaterial().MainTexture = image;
    }

    /// <summary>Its particles become like those of another entity. Where and how fast they are born stays its own affair.</summary>
    public void TakeLookOf(ParticleSystemEntity other)
    {
        (lifetime, speed, size, gravity) = (other.lifetime, other.speed, other.size, other.gravity);
        (material, image, color1, color2) = (other.material, other.image, other.color1, other.color2);
        SetMain();
        if (image == null && other.template.OrNull()?.Get<ParticleRenderer>() is { } look) particleSystem.Get<ParticleRenderer>()!.Sprite = look.Sprite;
    }

    public void SetEmissionAndShape()
    {
        var system = particleSystem;
        (system.EmissionRate, system.Shape, system.ShapeRadius, system.ShapeThickness) = (RangeOf(rate), shape, shapeRadius, shapeRadiusThickness);
        (system.ShapeDonutRadius, system.ShapeArc, system.ShapeAngle) = (shapeRadiusDonut, shapeArc, shapeAngle);
    }

    public void SetProperties()
    {
        var system = particleSystem;
        (system.PlaysWhenEnabled, system.Duration, system.Loops, system.Scaling, system.StopAction) = (start, duration, loop, scaleMode, stop);
        var renderer = system.Get<ParticleRenderer>()!;
        (renderer.Mode, renderer.CameraVelocityScale, renderer.VelocityScale, renderer.LengthScale) = (mode, mode1, mode2, mode3);
    }

    /// <summary>What was never set is as in the template.</summary>
    public void OnBeforeSerialize()
    {
        if (template.OrNull()?.Get<ParticleRenderer>() is not { } renderer) return;

        if (mode == UnsetMode) mode = renderer.Mode;
        if (mode1 == Unset) mode1 = renderer.CameraVelocityScale;
        if (mode2 == Unset) mode2 = renderer.VelocityScale;
        if (mode3 == Unset) mode3 = renderer.LengthScale;
    }

    public void OnAfterDeserialize()
    {
    }

    /// <summary>So each effect is described once, and an entity says only what is different about it.</summary>
    void IReadsAhead.ReadAhead(WorldNode members, ValueReader reader)
    {
        if (members[nameof(template)] is not { } named || reader.Read<ParticleSystem>(named) is not { } from) return;

        template = from;
        (lifetime, speed, size, gravity) = (PairOf(from.StartLifetime), PairOf(from.StartSpeed), PairOf(from.StartSize), PairOf(from.GravityModifier));
        (space, simulationSpeed, color1, color2) = (from.Space, from.SimulationSpeed, from.StartColor.min, from.StartColor.max);
        (rate, shape, shapeRadius, shapeRadiusThickness) = (PairOf(from.EmissionRate), from.Shape, from.ShapeRadius, from.ShapeThickness);
        (shapeRadiusDonut, shapeArc, shapeAngle) = (from.ShapeDonutRadius, from.ShapeArc, from.ShapeAngle);
        (start, duration, loop, scaleMode, stop) = (from.PlaysWhenEnabled, from.Duration, from.Loops, from.Scaling, from.StopAction);
        (mode, mode1, mode2, mode3) = (UnsetMode, Unset, Unset, Unset);
        OnBeforeSerialize();
    }

    private static ParticleRange RangeOf(Vector2 pair) => new(pair.x, pair.y);

    private static Vector2 PairOf(ParticleRange range) => new(range.min, range.max);
}
