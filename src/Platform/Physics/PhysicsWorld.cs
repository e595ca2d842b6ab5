namespace Platform;

/// <summary>
/// Bodies, what they touch, and what is where. The stage lets it catch up with game time in steps of equal length;
/// questions are answered at any time and never wait for a step.
/// </summary>
public sealed partial class PhysicsWorld
{
    public const float StepLength = 0.02f;

    /// <summary>Things with less room than this between them touch; a contact ends beyond it.</summary>
    internal const float Reach = 0.02f;

    /// <summary>No place, size or speed beyond this takes part in a step: sums and products of such numbers are none.</summary>
    private const float Farthest = 1e7f;

    private readonly ColliderList _colliders = new();
    private readonly HashSet<ulong> _ignored = [];
    private readonly Stepper _stepper;
    private double _unspent;
    private int _seenMoves;
    private bool _isChanged;

    internal PhysicsWorld() => _stepper = new Stepper(this);

    public Vector2 Gravity { get; set; } = new(0, -9.81f);

    public LayerMatrix Layers { get; } = new();

    internal TouchTable Touching { get; } = new();

    /// <summary>The number of the present or last step.</summary>
    internal int StepCount { get; private set; }

    /// <summary>Grows when a body comes or goes, so that colliders look for theirs again.</summary>
    internal int BodyStamp { get; private set; }

    internal ReadOnlySpan<Collider2D?> Colliders => _colliders.Items;

    /// <summary>Lets two colliders pass through each other, or no longer.</summary>
    public void Ignore(Collider2D a, Collider2D b, bool ignore = true)
    {
        var key = TouchTable.KeyOf(a, b);
        if (!(ignore ? _ignored.Add(key) : _ignored.Remove(key))) return;

        // What rests on the other one has to notice, and overlapping ones have to find each other.
        a.Body?.WakeUp();
        b.Body?.WakeUp();
        a.SearchedStamp = b.SearchedStamp = -1;
    }

    public bool IsIgnored(Collider2D a, Collider2D b) => _ignored.Count > 0 && _ignored.Contains(TouchTable.KeyOf(a, b));

    internal void Advance(float seconds)
    {
        _unspent += seconds;
        if (_unspent >= StepLength - Clock.Tolerance)
        {
            _stepper.EndGlide();
            do
            {
                _unspent = Math.Max(_unspent - StepLength, 0);
                Stage.Current.Hooks.PhysicsStep();
                Step();
            }
            while (_unspent >= StepLength - Clock.Tolerance);
        }

        _stepper.Glide((float)(_unspent / StepLength));
    }

    internal static bool CanHold(float number) => MathF.Abs(number) <= Farthest;

    internal static bool CanHold(Vector2 pair) => CanHold(pair.x) && CanHold(pair.y);

    /// <summary>Whether two solid colliders stop each other, or a trigger notices the other one.</summary>
    internal bool CanMeet(Collider2D a, Collider2D b) => Layers[a.GameObject.Layer, b.GameObject.Layer] && !IsIgnored(a, b);

    /// <summary>Brings all boxes up to date; next to nothing to do when nothing has moved.</summary>
    internal void Sync()
    {
        if (!_isChanged && _seenMoves == Stage.MoveCount) return;

        _isChanged = false;
        foreach (var collider in _colliders.Items)
        {
            if (collider is { IsOnStage: true }) collider.Place();
        }

        _seenMoves = Stage.MoveCount;
    }

    /// <summary>Adds all colliders, triggers too, whose boxes overlap the area as of the last <see cref="Sync"/>.</summary>
    internal void FindNear(in Area area, List<Collider2D> found) => _colliders.Find(area, found);

    /// <summary>Makes a collider known by its new box.</summary>
    internal void Publish(Collider2D collider, in Area area)
    {
        if (collider.Slot >= 0) _colliders.SetArea(collider.Slot, area);
    }

    internal void NoticeChange(Collider2D collider)
    {
        _isChanged = true;
        if (collider.IsOnStage) collider.Displace();
        else Publish(collider, Area.Empty);
    }

    internal void NoticeBodyChange()
    {
        _isChanged = true;
        BodyStamp++;
    }

    internal void Add(Collider2D collider) => _colliders.Add(collider);

    internal void Remove(Collider2D collider)
    {
        _colliders.Remove(collider);
        _stepper.Remove(collider);
        if (_ignored.Count > 0) _ignored.RemoveWhere(key => (uint)key == (uint)collider.InstanceId || (uint)(key >> 32) == (uint)collider.InstanceId);
    }

    internal void Add(Rigidbody2D body)
    {
        _stepper.Add(body);
        NoticeBodyChange();
    }

    internal void Remove(Rigidbody2D body)
    {
        _stepper.Remove(body);
        NoticeBodyChange();
    }

    internal void Add(Joint2D joint) => _stepper.Add(joint);

    internal void Remove(Joint2D joint) => _stepper.Remove(joint);

    private void Step()
    {
        StepCount++;
        Sync();
        _stepper.Step();
        Sync();
        FindOverlaps();
        Touching.Review();
        Touching.Report();
    }

    /// <summary>Looks around everything that lies somewhere new for triggers it has come into.</summary>
    private void FindOverlaps()
    {
        foreach (var collider in _colliders.Items)
        {
            if (collider is not { IsOnStage: true, IsPresent: true } || collider.SearchedStamp == collider.PlaceStamp) continue;

            collider.SearchedStamp = collider.PlaceStamp;
            _near.Clear();
            _colliders.Find(collider.Outline.Area, _near);
            foreach (var other in _near)
            {
                if (!collider.IsTrigger && !other.IsTrigger || AreOfOneBody(collider, other)) continue;
                // Scenery stands where it stands: one of the two must be a thing that moves.
                if (collider.Body is null && other.Body is null) continue;
                if (!CanMeet(collider, other) || Touching.Contains(collider, other)) continue;

                if (Shapes.Overlap(collider.Outline, other.Outline)) Touching.Begin(new TouchPair(collider, other, isTrigger: true));
            }
        }
    }
}
