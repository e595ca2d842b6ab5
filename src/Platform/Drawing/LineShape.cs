namespace Platform;

/// <summary>
/// The outline of a line, as cross-sections from its start to its end. Each is a pair of points on the left and right
/// edge; rounded corners and ends are only more of them.
/// </summary>
internal sealed class LineShape
{
    /// <summary>A sharp corner may stick out by this many half widths, then it is cut.</summary>
    private const float LongestMiter = 2.5f;

    private readonly List<Vector3> _points = [];
    private readonly List<float> _ways = [];
    private readonly List<Section> _sections = [];
    private LineTextureMode _textureMode;
    private int _cornerVertices;
    private int _capVertices;
    private float _length;
    private float _width;

    public Bounds Bounds { get; private set; }

    public void Begin(LineTextureMode textureMode, int cornerVertices, int capVertices)
    {
        _textureMode = textureMode;
        _cornerVertices = Math.Clamp(cornerVertices, 0, 32);
        _capVertices = Math.Clamp(capVertices, 0, 32);
        _points.Clear();
        _ways.Clear();
        _sections.Clear();
    }

    /// <summary>Adds a world point; one on the same spot as the last has no direction and is left out.</summary>
    public void Add(Vector3 point)
    {
        if (_points.Count > 0 && Vector2.Distance(_points[^1], point) < 1e-5f) return;

        _points.Add(point);
    }

    public void Build(AnimationCurve width, float multiplier, bool isLoop)
    {
        _width = MathF.Max(multiplier * width.Evaluate(0), 1e-3f);
        isLoop &= _points.Count > 2;
        if (isLoop) Add(_points[0]);
        Bounds = new Bounds(_points.Count > 0 ? _points[0] : Vector3.Zero, Vector3.Zero);
        if (_points.Count < 2) return;

        Measure();
        for (var i = 0; i < _points.Count; i++)
        {
            var half = width.Evaluate(_ways[i] / _length) * multiplier / 2;
            var isFirst = i == 0;
            var isLast = i == _points.Count - 1;
            var before = isFirst ? isLoop ? Way(_points.Count - 2) : Way(0) : Way(i - 1);
            var after = isLast ? isLoop ? Way(0) : Way(i - 1) : Way(i);
            if (isFirst && !isLoop) AddCap(i, after, half, isStart: true);
            AddCorner(i, before, after, half, isDone: isFirst && isLoop);
            if (isLast && !isLoop) AddCap(i, after, half, isStart: false);
        }

        var bounds = Bounds;
        foreach (var section in _sections)
        {
            bounds.Encapsulate(section.Left);
            bounds.Encapsulate(section.Right);
        }

        Bounds = bounds;
    }

    public void Draw(DrawBuffer buffer, Color start, Color end)
    {
        var scale = _textureMode == LineTextureMode.Tile ? buffer.PictureSize.y / buffer.PictureSize.x : 1;
        for (var i = 1; i < _sections.Count; i++)
        {
            var from = _sections[i - 1];
            var to = _sections[i];
            var first = new BandEnd(from.Left, from.Right, from.Picture * scale, Color.Lerp(start, end, from.Way / _length));
            var second = new BandEnd(to.Left, to.Right, to.Picture * scale, Color.Lerp(start, end, to.Way / _length));
            buffer.AddBand(first, second);
            buffer.AddBand(first.Fringe(buffer.PixelSize, isLeft: true), second.Fringe(buffer.PixelSize, isLeft: true));
            buffer.AddBand(first.Fringe(buffer.PixelSize, isLeft: false), second.Fringe(buffer.PixelSize, isLeft: false));
        }
    }

    private void Measure()
    {
        _length = 0;
        _ways.Add(0);
        for (var i = 1; i < _points.Count; i++)
        {
            _length += Vector2.Distance(_points[i - 1], _points[i]);
            _ways.Add(_length);
        }
    }

    /// <summary>The direction of a segment.</summary>
    private Vector2 Way(int segment) => ((Vector2)(_points[segment + 1] - _points[segment])).Normalized;

    /// <param name="point">Which one.</param>
    /// <param name="before">The way to it.</param>
    /// <param name="after">The way from it.</param>
    /// <param name="half">Half the width there.</param>
    /// <param name="isDone">A closed line comes back to this corner and rounds it then.</param>
    private void AddCorner(int point, Vector2 before, Vector2 after, float half, bool isDone)
    {
        var turn = MathF.Atan2(Vector2.Cross(before, after), Vector2.Dot(before, after));
        var middle = Turned(LeftOf(before), turn / 2);
        var stretch = MathF.Min(1 / MathF.Max(MathF.Cos(turn / 2), 0.01f), LongestMiter);
        var steps = MathF.Abs(turn) > 0.05f ? _cornerVertices : 0;
        if (steps == 0)
        {
            AddSection(point, middle * (half * stretch), middle * (-half * stretch), 0);
            return;
        }

        // The inner edge has its one corner, the outer one goes round.
        var isLeftTurn = turn > 0;
        for (var i = isDone ? steps : 0; i <= steps; i++)
        {
            var side = Turned(LeftOf(before), turn * i / steps) * half;
            var inner = middle * (half * stretch);
            if (isLeftTurn) AddSection(point, inner, -side, 0);
            else AddSection(point, side, -inner, 0);
        }
    }

    private void AddCap(int point, Vector2 way, float half, bool isStart)
    {
        for (var i = 0; i < _capVertices; i++)
        {
            var step = (isStart ? i : _capVertices - 1 - i) / (float)_capVertices;
            var (sin, cos) = MathF.SinCos(step * MathF.PI / 2);
            var back = isStart ? -half * cos : half * cos;
            var side = LeftOf(way) * (half * sin);
            AddSection(point, way * back + side, way * back - side, back);
        }
    }

    private void AddSection(int point, Vector2 left, Vector2 right, float along)
    {
        var place = _points[point];
        var way = _ways[point];
        var picture = _textureMode switch
        {
            LineTextureMode.Tile => (way + along) / _width,
            LineTextureMode.Distribute => point / (_points.Count - 1f),
            LineTextureMode.Repeat => point,
            _ => way / _length,
        };
        _sections.Add(new Section(place + (Vector3)left, place + (Vector3)right, way, picture));
    }

    private static Vector2 LeftOf(Vector2 way) => new(-way.y, way.x);

    private static Vector2 Turned(Vector2 way, float radians)
    {
        var (sin, cos) = MathF.SinCos(radians);
        return new Vector2(way.x * cos - way.y * sin, way.x * sin + way.y * cos);
    }

    /// <param name="Left">Seen along the line.</param>
    /// <param name="Right">The other edge.</param>
    /// <param name="Way">Distance from the start, along the points.</param>
    /// <param name="Picture">How many pictures lie before it; when tiled, how many widths.</param>
    private readonly record struct Section(Vector3 Left, Vector3 Right, float Way, float Picture);
}

/// <summary>A cross-section of a band, with how much of the picture lies before it.</summary>
internal readonly record struct BandEnd(Vector3 Left, Vector3 Right, float Picture, Color LeftColor, Color RightColor, float TopOfPicture = 1, float BottomOfPicture = 0)
{
    public BandEnd(Vector3 left, Vector3 right, float picture, Color color) : this(left, right, picture, color, color)
    {
    }

    /// <summary>A pixel's width beside the band, where it fades out: that keeps its edges smooth at any angle.</summary>
    public BandEnd Fringe(float pixel, bool isLeft)
    {
        Vector3 outwards = ((Vector2)(Left - Right)).Normalized * pixel;
        return isLeft
            ? new BandEnd(Left + outwards, Left, Picture, LeftColor.WithAlpha(0), LeftColor, TopOfPicture, TopOfPicture)
            : new BandEnd(Right, Right - outwards, Picture, RightColor, RightColor.WithAlpha(0), BottomOfPicture, BottomOfPicture);
    }
}
