using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>One of the small pictures, in the space of its system.</summary>
internal struct Particle
{
    public Vector3 Place;
    public Vector3 Velocity;
    public Color Color;
    public float Age;
    public float Lifetime;
    public float Size;
    public float Gravity;

    /// <summary>All in radians.</summary>
    public float Angle;
    public float Spin;
    public float Tumble;
    public float SwayPhase;
}

/// <summary>How the particles are born, fly and grow old.</summary>
public sealed partial class ParticleSystem
{
    private const float Gravity = 9.81f;
    private const float ToRadians = MathF.PI / 180;

    /// <summary>Radians per second of the drift to and fro.</summary>
    private const float SwayPace = 2.5f;

    private readonly Dice _dice = Stage.Current.Particles.NewDice();
    private Particle[] _particles = [];
    private int _count;
    private float _time;
    private float _due;
    private Matrix4x4 _frame = Matrix4x4.Identity;
    private Vector3 _shapeScale = Vector3.One;
    private float _scale = 1;
    private float _drag;
    private float _sway;
    private Vector3 _lastPlace;
    private bool _hasLastPlace;

    /// <summary>Oldest first, so that the order of drawing never changes.</summary>
    internal ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, _count);

    internal Bounds WorldBounds { get; private set; }

    internal bool LivesInRoom => Space != ParticleSpace.Local;

    /// <summary>From the space of the system to the world; particles that live in the room are there already.</summary>
    internal Matrix4x4 ToWorld => LivesInRoom ? Matrix4x4.Identity : _frame;

    /// <summary>How much larger the scale makes each particle that lives with the object.</summary>
    internal float DrawnScale => LivesInRoom ? 1 : _scale;

    /// <summary>Looks up, once a frame, what counts for all particles.</summary>
    private void ReadSettings()
    {
        _drag = ParticleRange.OrZero(Drag);
        _sway = ParticleRange.OrZero(Sway);
        var transform = Transform;
        _shapeScale = Vector3.One;
        if (Scaling == ParticleScaling.Hierarchy)
        {
            _frame = transform.World;
        }
        else
        {
            var rotation = transform.Rotation;
            _frame = Matrix4x4.CreateFromQuaternion(new System.Numerics.Quaternion(rotation.x, rotation.y, rotation.z, rotation.w));
            if (Scaling == ParticleScaling.Local) _frame = Matrix4x4.CreateScale(transform.LocalScale) * _frame;
            else _shapeScale = transform.WorldScale;
            _frame.Translation = transform.Position;
        }

        // A mirrored effect is as large as its original.
        _scale = MathF.Sqrt(MathF.Abs(_frame.M11 * _frame.M22 - _frame.M12 * _frame.M21));
    }

    private void MoveParticles(float time)
    {
        var down = Down();
        var slower = Slowed(time);
        var to = 0;
        var particles = _particles;
        for (var i = 0; i < _count; i++)
        {
            ref var particle = ref particles[i];
            particle.Age += time;
            if (particle.Age >= particle.Lifetime) continue;

            Move(ref particle, time, down, slower);
            if (to != i) particles[to] = particle;
            to++;
        }

        _count = to;
    }

    private void Move(ref Particle particle, float time, Vector3 down, float slower)
    {
        particle.Velocity = (particle.Velocity + down * (particle.Gravity * time)) * slower;
        particle.Place += particle.Velocity * time;
        particle.Angle += particle.Spin * time;
        if (_sway != 0) particle.Place.x += MathF.Cos(particle.SwayPhase + particle.Age * SwayPace) * _sway * time;
    }

    /// <summary>The share of its speed that drag leaves after so long.</summary>
    private float Slowed(float time) => _drag > 0 ? MathF.Exp(-_drag * time) : 1;

    /// <summary>The pull of gravity in the space of the particles, however the object is turned.</summary>
    private Vector3 Down()
    {
        if (LivesInRoom) return new Vector3(0, -Gravity * _scale);

        var across = new Vector2(_frame.M11, _frame.M12).Normalized;
        var up = new Vector2(_frame.M21, _frame.M22).Normalized;
        return new Vector3(-Gravity * across.y, -Gravity * up.y);
    }

    private void GiveBirth(float time)
    {
        var open = TimeForBirths(time);
        var births = CountBirths(open);
        var place = Transform.Position;
        var way = _hasLastPlace && LivesInRoom ? _lastPlace - place : default;
        _lastPlace = place;
        _hasLastPlace = true;
        if (births == 0) return;

        _owesStop = true;
        Reserve(Math.Min(_count + births, MaxCount));
        var down = Down();
        var source = new ParticleBirths(this, _dice);
        for (var i = 0; i < births && _count < MaxCount; i++)
        {
            // Spread over the frame, so that a stream has no lumps and a trail no gaps.
            var share = 1 - (i + _dice.Float()) / births;
            ref var particle = ref _particles[_count];
            Make(ref particle, source, way * share);
            particle.Age = time - open + share * open;
            if (particle.Age >= particle.Lifetime) continue;

            Move(ref particle, particle.Age, down, Slowed(particle.Age));
            _count++;
        }
    }

    /// <summary>One that does not loop gives birth up to its duration, not to the end of the frame.</summary>
    private float TimeForBirths(float time)
    {
        var left = (Duration > 0 ? Duration : 0) - _time;
        _time += time;
        if (Loops || left > time) return time;

        IsEmitting = false;
        _owesStop = true;
        return MathF.Max(left, 0);
    }

    private int CountBirths(float time)
    {
        _due += MathF.Max(EmissionRate.Draw(_dice), 0) * time;
        // Sums of frames miss whole numbers by a hair.
        var due = MathF.Floor(_due + 0.001f);
        _due -= due;
        return (int)MathF.Min(due, Math.Max(MaxCount, 0));
    }

    private void Make(ref Particle particle, in ParticleBirths source, Vector3 offset)
    {
        var (place, direction) = source.Next();
        place = Vector3.Scale(place, _shapeScale);
        var speed = StartSpeed.Draw(_dice);
        var size = StartSize.Draw(_dice);
        if (LivesInRoom)
        {
            place = offset + (Vector3)System.Numerics.Vector3.Transform(place, _frame);
            direction = System.Numerics.Vector3.TransformNormal(direction, _frame);
            size *= _scale;
        }

        particle.Place = place;
        particle.Velocity = direction * speed;
        particle.Size = size;
        particle.Color = StartColor.Draw(_dice);
        particle.Lifetime = StartLifetime.Draw(_dice);
        particle.Gravity = GravityModifier.Draw(_dice);
        particle.Angle = StartRotation.Draw(_dice) * ToRadians;
        particle.Spin = Spin.Draw(_dice) * ToRadians;
        particle.Tumble = Tumble.Draw(_dice) * ToRadians;
        particle.SwayPhase = _dice.Float() * MathF.Tau;
    }

    private void Reserve(int count)
    {
        if (count > _particles.Length) Array.Resize(ref _particles, Math.Max(count, Math.Min(_particles.Length * 2, MaxCount)));
    }

    private void UpdateBounds()
    {
        if (_count == 0)
        {
            WorldBounds = new Bounds(Transform.Position, default);
            return;
        }

        var (min, max, largest) = (_particles[0].Place, _particles[0].Place, 0f);
        foreach (ref readonly var particle in Particles)
        {
            min = Vector3.Min(min, particle.Place);
            max = Vector3.Max(max, particle.Place);
            largest = MathF.Max(largest, particle.Size);
        }

        var toWorld = ToWorld;
        var bounds = new Bounds(System.Numerics.Vector3.Transform(min, toWorld), default);
        bounds.Encapsulate(System.Numerics.Vector3.Transform(max, toWorld));
        bounds.Encapsulate(System.Numerics.Vector3.Transform(new Vector3(min.x, max.y, min.z), toWorld));
        bounds.Encapsulate(System.Numerics.Vector3.Transform(new Vector3(max.x, min.y, max.z), toWorld));
        // Room for turned corners and for what stretches along its way.
        var margin = largest * DrawnScale * 2;
        bounds.Size += new Vector3(margin, margin);
        WorldBounds = bounds;
    }
}
