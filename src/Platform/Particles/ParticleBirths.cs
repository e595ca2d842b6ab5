/*
 * Picks a random start point and flight direction for each new particle, in the system's space
 * before its scale and frame are applied. The constructor reads the shape settings once, with
 * unset ones as 0. GiveBirth makes one for a batch, and Make calls Next for each particle. Next
 * picks a helper by shape; the helpers roll the system's own dice, so a roll added or removed
 * shifts later draws.
 */
namespace Platform;

/// <summary>Draws places and directions of birth. Depth is left out: on this stage it only orders pictures.</summary>
internal readonly ref struct ParticleBirths(ParticleSystem system, Dice dice)
{
    private readonly float _radius = MathF.Max(ParticleRange.OrZero(system.ShapeRadius), 0);
    /// <summary>
    /// Share of the radius left empty: a thickness of 0.25 gives 0.75, so births lie between 0.75
    /// and 1 of the radius.
    /// </summary>
    private readonly float _hollow = 1 - Math.Clamp(ParticleRange.OrZero(system.ShapeThickness), 0, 1);
    private readonly float _tube = ParticleRange.OrZero(system.ShapeDonutRadius);
    private readonly Vector3 _size = new(ParticleRange.OrZero(system.ShapeSize.x), ParticleRange.OrZero(system.ShapeSize.y));
    private readonly float _arc = ParticleRange.OrZero(system.ShapeArc) * (MathF.PI / 180);
    private readonly float _opening = Math.Clamp(ParticleRange.OrZero(system.ShapeAngle), 0, 90) * (MathF.PI / 180);

    public (Vector3 Place, Vector3 Direction) Next()
    {
        if (!system.ShapeEnabled) return (default, Vector3.Up);

        var (place, direction) = system.Shape switch
        {
            ParticleShape.Sphere => Ball(_hollow),
            ParticleShape.SphereShell => Ball(1),
            ParticleShape.Hemisphere => Upper(Ball(_hollow)),
            ParticleShape.HemisphereShell => Upper(Ball(1)),
            ParticleShape.Cone => Cone(_hollow, 0),
            ParticleShape.ConeShell => Cone(1, 0),
            ParticleShape.ConeVolume => Cone(_hollow, _size.y),
            ParticleShape.ConeVolumeShell => Cone(1, _size.y),
            ParticleShape.Circle => Disc(_hollow),
            ParticleShape.CircleEdge => Disc(1),
            ParticleShape.Edge => (new Vector3(Side() * _radius, 0), Vector3.Up),
            ParticleShape.Box or ParticleShape.Rectangle => (Vector3.Scale(_size, new Vector3(Side() / 2, Side() / 2)), Vector3.Up),
            ParticleShape.BoxShell or ParticleShape.BoxEdge => (Rim(), Vector3.Up),
            ParticleShape.Donut => Donut(),
            _ => OnMesh(),
        };
        // The direction is not normalized again, so a particle that heads mostly into depth flies
        // slower across the stage.
        return (place with { z = 0 }, direction with { z = 0 });
    }

    private float Side() => dice.Float(-1, 1);

    private float ArcAngle() => dice.Float() * _arc;

    /// <summary>So far from the middle that the volume outside the hollow is filled evenly.</summary>
    private float Reach(float hollow, float dimensions)
    {
        // A hollow of 0.5 in 2 dimensions gives 0.25, so a roll of 0.5 yields the root of 0.625,
        // about 0.79. A hollow of 1 yields 1 for any roll, which is how shells stay on the rim.
        var inner = MathF.Pow(hollow, dimensions);
        return MathF.Pow(inner + (1 - inner) * dice.Float(), 1 / dimensions);
    }

    private (Vector3, Vector3) Ball(float hollow)
    {
        // Even steps of depth cover a sphere evenly; even angles would crowd its poles. A depth of
        // 0.6 leaves a ring of 0.8, so the direction has length 1.
        var depth = Side();
        var (sin, cos) = MathF.SinCos(ArcAngle());
        var ring = MathF.Sqrt(1 - depth * depth);
        var direction = new Vector3(cos * ring, sin * ring, depth);
        return (direction * (_radius * Reach(hollow, 3)), direction);
    }

    /// <summary>
    /// Mirrors the lower half upwards, which needs no second draw and keeps the spread even.
    /// </summary>
    private static (Vector3, Vector3) Upper((Vector3 Place, Vector3 Direction) ball) =>
        (ball.Place with { y = MathF.Abs(ball.Place.y) }, ball.Direction with { y = MathF.Abs(ball.Direction.y) });

    private (Vector3, Vector3) Disc(float hollow)
    {
        var (sin, cos) = MathF.SinCos(ArcAngle());
        var direction = new Vector3(cos, sin);
        return (direction * (_radius * Reach(hollow, 2)), direction);
    }

    private (Vector3, Vector3) Cone(float hollow, float length)
    {
        // Its round base is seen from the side.
        var (across, depth) = MathF.SinCos(ArcAngle());
        var reach = Reach(hollow, 2);
        // The same reach sets place and tilt: the middle flies straight up, the rim leans by the
        // full opening, so paths fan out without crossing.
        var (tilt, up) = MathF.SinCos(_opening * reach);
        var direction = new Vector3(across * tilt, up, depth * tilt);
        return (new Vector3(across * reach * _radius, 0) + direction * (length * dice.Float()), direction);
    }

    private (Vector3, Vector3) Donut()
    {
        var (sin, cos) = MathF.SinCos(ArcAngle());
        var (outwards, depth) = MathF.SinCos(dice.Float() * MathF.Tau);
        var tube = _tube * Reach(_hollow, 2);
        var ring = new Vector3(cos, sin);
        // Particles on the inner side of the tube have a negative outwards and fly towards the
        // middle.
        return (ring * (_radius + tube * outwards), (ring * outwards) with { z = depth });
    }

    private Vector3 Rim()
    {
        var (along, end) = (Side() / 2, dice.Bool() ? 0.5f : -0.5f);
        // Longer sides get more.
        var horizontal = dice.Float() * (_size.x + _size.y) < _size.x;
        // With a size of 3 by 1, rolls below 0.75 choose the top or bottom side, the others left
        // or right.
        return Vector3.Scale(_size, horizontal ? new Vector3(along, end) : new Vector3(end, along));
    }

    private (Vector3, Vector3) OnMesh()
    {
        if (system.ShapeMesh.OrNull() is not { } mesh || !mesh.TryPick(system.MeshBirth, dice, out var point)) return (default, Vector3.Up);

        // A flat surface looks at the player; what leaves it spreads from its middle.
        var away = (point - mesh.Centre) with { z = 0 };
        // A point right at the middle has no way to spread, so it goes up.
        return (point, away == Vector3.Zero ? Vector3.Up : away.Normalized);
    }
}
