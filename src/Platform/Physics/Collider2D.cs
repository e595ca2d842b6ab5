namespace Platform;

/// <summary>
/// The shape by which an object is touched, found and held up. It follows the object within the same call, through every
/// scale, and can be measured and cast while it is switched off or its body is held.
/// </summary>
public abstract class Collider2D : Behaviour
{
    private readonly Outline _outline = new();
    private Transform? _placedBy;
    private int _placedVersion;
    private bool _isReshaped = true;
    private Rigidbody2D? _body;
    private int _bodyStamp = -1;
    private bool _wasPresent;
    // Null on a template.
    private PhysicsWorld? _physics;

    public PhysicsMaterial2D? Material { get; set; }

    /// <summary>Whether it only notices what overlaps it, instead of being solid.</summary>
    public bool IsTrigger { get; set => Reshape(ref field, value); }

    /// <summary>Whether an effector on the same object acts through this collider.</summary>
    public bool UsedByEffector { get; set; }

    /// <summary>Where its middle lies, in the object's own units.</summary>
    public Vector2 Offset { get; set => Reshape(ref field, value); }

    /// <summary>The body that carries it: on its own object or the nearest one above.</summary>
    public Rigidbody2D? Body
    {
        get
        {
            Place();
            return _body.OrNull();
        }
    }

    /// <summary>
    /// The upright box around it, also while it is inactive. The soft edge of boxes and edges is left out, so that things
    /// can be set down on the top.
    /// </summary>
    public Bounds WorldBounds
    {
        get
        {
            Place();
            var area = HasSoftEdge || _outline.Area.IsEmpty ? _outline.Core : _outline.Area;
            if (area.IsEmpty) area = area.With(PlaneMap.Of(Transform.World).Point(Offset));
            var z = Transform.Position.z;
            return Bounds.FromMinMax(new Vector3(area.MinX, area.MinY, z), new Vector3(area.MaxX, area.MaxY, z));
        }
    }

    /// <summary>Switched on, on the stage, and not held: what queries find.</summary>
    internal bool IsPresent => IsRaised && (_body is null || _body.Simulated);

    /// <summary>On the stage, be it held or not.</summary>
    internal bool IsOnStage => !IsDestroyed && IsRaised;

    internal Outline Outline
    {
        get
        {
            Place();
            return _outline;
        }
    }

    /// <summary>Its number in the list of all colliders.</summary>
    internal int Slot { get; set; } = -1;

    /// <summary>Grows whenever it lies somewhere else or looks different.</summary>
    internal int PlaceStamp { get; private set; }

    /// <summary>Grows whenever a setting of the shape changes.</summary>
    internal int ShapeStamp { get; private set; }

    /// <summary>The last <see cref="PlaceStamp"/> for which overlaps were looked for.</summary>
    internal int SearchedStamp { get; set; } = -1;

    /// <summary>The number of the step that follows its last switching on.</summary>
    internal int SwitchedOnFor { get; private set; } = -1;

    internal SolidPart? Solid { get; set; }

    private protected virtual bool HasSoftEdge => false;

    public bool Contains(Vector2 point)
    {
        var outline = Outline;
        var dot = new Convex([point], 0);
        for (var i = 0; i < outline.Count; i++)
        {
            if (outline.AreaOf(i).Overlaps(new Area(point.x, point.y, point.x, point.y)) && Convex.GapBetween(outline[i], dot).Distance <= 0) return true;
        }

        return false;
    }

    /// <summary>Whether the two overlap or rest against each other right now.</summary>
    public bool Touches(Collider2D other) => GapTo(other).Distance <= PhysicsWorld.Reach;

    /// <summary>How far the other one is away, or how deep they overlap, and where.</summary>
    public Gap GapTo(Collider2D other) => Shapes.GapBetween(Outline, other.Outline);

    /// <summary>All it is in contact with, solid ones and triggers: also what it rests on since long ago.</summary>
    public void GetContacts(List<Collider2D> found) => _physics?.Touching.GetPartners(this, found);

    /// <summary>Brings the shape up to date with its object, and the box by which queries find it.</summary>
    internal void Place()
    {
        var transform = OwnerOrNull!.Transform;
        var version = transform.WorldVersion;
        var bodyStamp = _physics?.BodyStamp ?? 0;
        var isElsewhere = version != _placedVersion || _isReshaped || !ReferenceEquals(transform, _placedBy);
        if (!isElsewhere && bodyStamp == _bodyStamp) return;

        var (oldBody, wasPresent) = (_body, _wasPresent);
        _bodyStamp = bodyStamp;
        _body = FindBody();
        _wasPresent = IsPresent;
        if (!isElsewhere && _wasPresent == wasPresent && ReferenceEquals(_body, oldBody)) return;

        (_placedBy, _placedVersion, _isReshaped) = (transform, version, false);
        PlaceStamp++;
        var map = PlaneMap.Of(transform.World);
        BuildOutline(map, _outline);
        _physics?.Publish(this, _wasPresent ? _outline.Area : Area.Empty);

        // What is only shrinking away is nobody's mistake.
        if (_outline.Count == 0 && map.ScaleX * map.ScaleY > 0.01f) Log.WarningOnce($"The {GetType().Name} of {Name} has no size, so nothing can touch it.", this);
    }

    /// <summary>Has the shape worked out again before it is next used.</summary>
    internal void Displace() => _isReshaped = true;

    /// <summary>Fills in the shape as it looks in the space that the map leads to.</summary>
    internal void BuildOutline(in PlaneMap map, Outline outline)
    {
        outline.Clear();
        Build(map, outline);
    }

    protected internal override void WhenEnabled()
    {
        SwitchedOnFor = _physics!.StepCount + 1;
        _physics.NoticeChange(this);
        Body?.WakeUp();
    }

    protected internal override void WhenDisabled() => _physics!.NoticeChange(this);

    private protected abstract void Build(in PlaneMap map, Outline outline);

    /// <summary>For settings that the shape depends on.</summary>
    private protected void Reshape<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value)) return;

        setting = value;
        Reshape();
    }

    private protected void Reshape()
    {
        _isReshaped = true;
        ShapeStamp++;
        _physics?.NoticeChange(this);
    }

    private protected override void WhenAttached()
    {
        _physics = Stage.Current.Physics;
        _physics.Add(this);
    }

    private protected override void WhenDetached() => _physics?.Remove(this);

    private Rigidbody2D? FindBody()
    {
        for (var at = OwnerOrNull; at is not null; at = at.Transform.Parent?.OwnerOrNull)
        {
            if (at.Get<Rigidbody2D>() is { IsDestroyed: false } body) return body;
        }

        return null;
    }
}
