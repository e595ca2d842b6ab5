using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Turns a particle into the four corners and the colour that are drawn.</summary>
/// <param name="system">The system it belongs to.</param>
/// <param name="pixels">The part of the picture that each particle shows.</param>
/// <param name="stretch">For particles drawn out along their way.</param>
internal readonly ref struct ParticleLook(ParticleSystem system, Rect pixels, ParticleStretch? stretch)
{
    private readonly Matrix4x4 _toWorld = system.ToWorld;
    private readonly float _half = system.DrawnScale / 2;
    private readonly float _height = pixels.width > 0 ? pixels.height / pixels.width : 1;
    private readonly AnimationCurve? _sizes = system.SizeOverLife is { Count: > 0 } sizes ? sizes : null;
    private readonly Gradient? _colors = system.ColorOverLife;
    private readonly float _fadeIn = MathF.Max(ParticleRange.OrZero(system.FadeIn), 1e-4f);
    private readonly float _fadeOut = MathF.Max(ParticleRange.OrZero(system.FadeOut), 1e-4f);

    public void Draw(in Particle particle, DrawBuffer buffer)
    {
        var life = particle.Age / particle.Lifetime;
        var color = _colors is null ? particle.Color : particle.Color * _colors.Evaluate(life);
        color.a *= MathF.Min(1, MathF.Min(life / _fadeIn, (1 - life) / _fadeOut));
        var half = particle.Size * _half * (_sizes?.Evaluate(life) ?? 1);
        if (color.a <= 0 || half == 0) return;

        Vector3 place = System.Numerics.Vector3.Transform(particle.Place, _toWorld);
        var (right, up) = stretch is { } drawnOut ? Stretched(particle, half, drawnOut) : Turned(particle, half);
        buffer.AddQuad(place - right - up, place - right + up, place + right + up, place + right - up, pixels, color);
    }

    private (Vector3 Right, Vector3 Up) Turned(in Particle particle, float half)
    {
        var (sin, cos) = MathF.SinCos(particle.Angle);
        // Paper that turns over gets narrow and wide again.
        var width = particle.Tumble == 0 ? half : half * MathF.Cos(particle.SwayPhase + particle.Age * particle.Tumble);
        var height = half * _height;
        return (new Vector3(cos * width, sin * width), new Vector3(-sin * height, cos * height));
    }

    private (Vector3 Right, Vector3 Up) Stretched(in Particle particle, float half, ParticleStretch drawnOut)
    {
        Vector3 velocity = System.Numerics.Vector3.TransformNormal(particle.Velocity, _toWorld);
        var speed = velocity.Length;
        var way = speed > 1e-5f ? velocity / speed : Vector3.Up;
        return (new Vector3(way.y, -way.x) * half, way * (half * drawnOut.Length + speed * drawnOut.PerSpeed / 2));
    }
}

/// <summary>How long a stretched particle is: so many widths, and more for each unit a second.</summary>
internal readonly record struct ParticleStretch(float Length, float PerSpeed);
