namespace Platform;

/// <summary>Draws a band along points: ropes, hoses, chalk. Widths are world units whatever the object's size.</summary>
public sealed class LineRenderer : Renderer, IHasColor
{
    private readonly LineShape _shape = new();
    private Vector3[] _points = [];
    private AnimationCurve _widthCurve = AnimationCurve.Linear(0, 1, 1, 1);
    private int _seenVersion;
    private bool _isStale = true;

    /// <summary>The points in order; reading gives a copy.</summary>
    public Vector3[] Points
    {
        get => [.. _points];
        set
        {
            _points = value is null ? [] : [.. value];
            _isStale = true;
        }
    }

    /// <summary>Setting it cuts the line off or lengthens it by points at zero.</summary>
    [Derived]
    public int PointCount
    {
        get => _points.Length;
        set
        {
            Array.Resize(ref _points, value);
            _isStale = true;
        }
    }

    /// <summary>Whether the points are world points or go along with the object.</summary>
    public bool IsInWorldSpace { get; set => Set(ref field, value); } = true;

    /// <summary>Whether the last point is joined to the first.</summary>
    public bool IsLoop { get; set => Set(ref field, value); }

    public float WidthMultiplier { get; set => Set(ref field, value); } = 1;

    /// <summary>The width along the line, from 0 at its start to 1 at its end; setting takes a copy.</summary>
    public AnimationCurve WidthCurve
    {
        get => _widthCurve;
        set
        {
            _widthCurve = value is null ? AnimationCurve.Linear(0, 1, 1, 1) : new AnimationCurve(value);
            _isStale = true;
        }
    }

    public float StartWidth
    {
        get => _widthCurve.Evaluate(0) * WidthMultiplier;
        set => SetWidths(value, EndWidth);
    }

    public float EndWidth
    {
        get => _widthCurve.Evaluate(1) * WidthMultiplier;
        set => SetWidths(StartWidth, value);
    }

    public Color StartColor { get; set => Set(ref field, value); } = Color.White;

    public Color EndColor { get; set => Set(ref field, value); } = Color.White;

    /// <summary>One colour for the whole line.</summary>
    [Derived]
    public Color Color
    {
        get => StartColor;
        set => StartColor = EndColor = value;
    }

    /// <summary>How many more points round each corner off.</summary>
    public int CornerVertices { get; set => Set(ref field, value); }

    /// <summary>How many more points round the ends off.</summary>
    public int CapVertices { get; set => Set(ref field, value); }

    /// <summary>Stored; seen from the front both are the same.</summary>
    public LineAlignment Alignment { get; set; }

    public LineTextureMode TextureMode { get; set => Set(ref field, value); }

    /// <summary>Stored; flat lines take their light as a colour.</summary>
    public bool MakesLightingData { get; set; }

    public override Bounds WorldBounds
    {
        get
        {
            UpdateShape();
            return _points.Length == 0 ? new Bounds(Transform.Position, Vector3.Zero) : _shape.Bounds;
        }
    }

    public Vector3 GetPoint(int index) => _points[index];

    public void SetPoint(int index, Vector3 point)
    {
        if (_points[index] == point) return;

        _points[index] = point;
        _isStale = true;
    }

    protected internal override void Draw(DrawBuffer buffer)
    {
        UpdateShape();
        buffer.Use(null, Material);
        _shape.Draw(buffer, StartColor, EndColor);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        _isStale = true;
    }

    private void SetWidths(float start, float end)
    {
        if (start == StartWidth && end == EndWidth) return;

        // A line of no width has no curve to scale back up.
        if (WidthMultiplier == 0) WidthMultiplier = 1;
        WidthCurve = AnimationCurve.Linear(0, start / WidthMultiplier, 1, end / WidthMultiplier);
    }

    private void UpdateShape()
    {
        var version = IsInWorldSpace ? 0 : Transform.WorldVersion;
        if (!_isStale && version == _seenVersion) return;

        _isStale = false;
        _seenVersion = version;
        _shape.Begin(TextureMode, CornerVertices, CapVertices);
        foreach (var point in _points) _shape.Add(IsInWorldSpace ? point : Transform.LocalToWorld(point));
        _shape.Build(_widthCurve, WidthMultiplier, IsLoop);
    }
}

public enum LineAlignment
{
    View = 0,
    OwnZ = 1,
}

/// <summary>How a picture lies along a line.</summary>
public enum LineTextureMode
{
    /// <summary>Once over the whole line.</summary>
    Stretch = 0,

    /// <summary>Again and again, in its own shape.</summary>
    Tile = 1,

    /// <summary>Once over the whole line, the same part for each segment.</summary>
    Distribute = 2,

    /// <summary>Once for each segment.</summary>
    Repeat = 3,
}
