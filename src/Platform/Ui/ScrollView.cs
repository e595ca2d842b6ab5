namespace Platform;

/// <summary>
/// A window onto something larger, which fingers pull along, and a mouse's wheel. It shows only what lies within its own rectangle. Controls
/// on the content that need drags themselves hand them on to it.
/// </summary>
[Needs(typeof(RectTransform))]
public sealed class ScrollView : Behaviour, IPointerDrag
{
    /// <summary>Beyond the end the content follows the finger only by this part of the way.</summary>
    private const float GiveAtEnd = 0.35f;

    /// <summary>How quickly it glides back from beyond the end, and how quickly a throw dies away, per second.</summary>
    private const float Pull = 12;
    private const float Friction = 3;

    /// <summary>By this part of the window one notch of the wheel moves the content.</summary>
    private const float Notch = 0.2f;

    private int? _pointer;

    /// <summary>A finger that has come down on it, and pulls at nothing yet.</summary>
    private int? _resting;

    private Vector2 _grip;
    private Vector2 _start;
    private Vector2 _last;
    private Vector2 _speed;

    /// <summary>What is pulled along; the first child when none is set.</summary>
    public RectTransform? Content { get; set; }

    public bool ScrollsHorizontally { get; set; }

    public bool ScrollsVertically { get; set; } = true;

    /// <summary>Where it shows, in the world.</summary>
    internal Rect WorldArea
    {
        get
        {
            var rect = ((RectTransform)Transform).Rect;
            Vector2 a = Transform.LocalToWorld(rect.Min);
            Vector2 b = Transform.LocalToWorld(rect.Max);
            return Rect.FromMinMax(Vector2.Min(a, b), Vector2.Max(a, b));
        }
    }

    private RectTransform? Pulled =>
        Content.OrNull() ?? (Transform.ChildCount > 0 ? Transform.GetChild(0) as RectTransform : null);

    /// <summary>It glides no farther: what a finger comes down on stays under it.</summary>
    internal void Hold(int finger) => (_resting, _speed) = (finger, Vector2.Zero);

    public Vector2 PullOf(Vector2 way) => new(ScrollsHorizontally ? way.x : 0, ScrollsVertically ? way.y : 0);

    public void WhenDragBegan(in PointerEvent pointer)
    {
        if (_pointer is not null || Pulled is not { } content) return;

        (_pointer, _resting) = (pointer.Id, null);
        _grip = ToLocal(pointer.Position);
        _start = _last = content.LocalPosition;
        _speed = Vector2.Zero;
    }

    public void WhenDragged(in PointerEvent pointer)
    {
        if (_pointer != pointer.Id || Pulled is not { } content) return;

        var way = PullOf(ToLocal(pointer.Position) - _grip);
        Place(content, _start + way);
        Place(content, _start + way + WayBack(content) * (1 - GiveAtEnd));
    }

    public void WhenDragEnded(in PointerEvent pointer)
    {
        if (_pointer == pointer.Id) _pointer = null;
    }

    protected internal override void WhenLateFrame()
    {
        var seconds = Stage.Current.Clock.Delta;
        if (Pulled is not { } content || seconds <= 0) return;

        // Whoever handed the drag on may be gone before it ended.
        if (IsLifted(_pointer)) _pointer = null;
        if (IsLifted(_resting)) _resting = null;

        Vector2 place = content.LocalPosition;
        if (_pointer is not null)
        {
            _speed = Vector2.Lerp(_speed, (place - _last) / seconds, 0.5f);
            _last = place;
            return;
        }

        if (_resting is not null) return;

        RollOn();
        var back = WayBack(content);
        if (back.x != 0) _speed.x = 0;
        if (back.y != 0) _speed.y = 0;
        if (_speed.Length < 5) _speed = Vector2.Zero;
        if (back == Vector2.Zero && _speed == Vector2.Zero) return;

        var step = back.Length < 0.5f ? back : back * (1 - MathF.Exp(-Pull * seconds));
        Place(content, place + step + _speed * seconds);
        _speed *= MathF.Exp(-Friction * seconds);
    }

    private protected override void WhenSwitched() => _pointer = _resting = null;

    private static bool IsLifted(int? finger) => finger is { } id && Stage.Current.Input.Find(id) is null or { IsOver: true };

    /// <summary>A wheel throws the content; turned down, it brings what comes later.</summary>
    private void RollOn()
    {
        var input = Stage.Current.Input;
        var window = ((RectTransform)Transform).Rect;
        if (input.Wheel == Vector2.Zero || !window.Contains(ToLocal(input.PointerPosition))) return;

        _speed += Vector2.Scale(PullOf(new Vector2(input.Wheel.y - input.Wheel.x, -input.Wheel.y)), window.Size) * (Notch * Friction);
    }

    private static void Place(RectTransform content, Vector2 place) =>
        content.LocalPosition = new Vector3(place.x, place.y, content.LocalPosition.z);

    private Vector2 ToLocal(Vector2 screenPoint)
    {
        var camera = GameObject.GetAbove<Canvas>()?.Viewer ?? Camera.Main;
        return camera is null ? default : (Vector2)Transform.WorldToLocal(camera.ScreenToWorld(screenPoint));
    }

    /// <summary>How far the content must move so that no gap shows. What is smaller than the window lies at its beginning.</summary>
    private Vector2 WayBack(RectTransform content)
    {
        var window = ((RectTransform)Transform).Rect;
        var inner = content.Rect;
        var min = (Vector2)content.LocalPosition + Vector2.Scale(inner.Min, content.LocalScale);
        var max = (Vector2)content.LocalPosition + Vector2.Scale(inner.Max, content.LocalScale);
        return new Vector2(
            ScrollsHorizontally ? Missing(window.x - min.x, window.Max.x - max.x) : 0,
            ScrollsVertically ? -Missing(max.y - window.Max.y, min.y - window.y) : 0);
    }

    /// <param name="toStart">The way that brings the content's beginning to that of the window.</param>
    /// <param name="toEnd">The same for the ends.</param>
    private static float Missing(float toStart, float toEnd)
    {
        var isSmaller = toStart < toEnd;
        if (isSmaller || toStart < 0) return toStart;
        return toEnd > 0 ? toEnd : 0;
    }
}
