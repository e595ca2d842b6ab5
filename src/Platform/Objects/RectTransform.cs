namespace Platform;

/// <summary>
/// The transform of screen controls: a rectangle that is laid out by anchors within its parent's rectangle. The
/// anchored position is what counts; the local position follows from it when the parent's rectangle changes.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(1, 1);
    private Vector2 _pivot = new(0.5f, 0.5f);

    /// <summary>The size or the place of the rectangle within its parent has changed.</summary>
    public event Action? OnRectChanged;

    /// <summary>Lower left anchor, as fractions of the parent's rectangle.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    /// <summary>Upper right anchor, as fractions of the parent's rectangle.</summary>
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>Where the pivot lies, from the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    [Derived]
    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition.x, _anchoredPosition.y, LocalPosition.z);
        set
        {
            SetLocalPositionSilently(new Vector3(LocalPosition.x, LocalPosition.y, value.z));
            AnchoredPosition = value;
        }
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The point it turns and scales about, as a fraction of its own rectangle.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => Set(ref _pivot, value);
    }

    /// <summary>The lower left corner, from the lower left anchor.</summary>
    [Derived]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - Vector2.Scale(_sizeDelta, _pivot);
        set
        {
            var change = value - OffsetMin;
            _sizeDelta -= change;
            Set(ref _anchoredPosition, _anchoredPosition + Vector2.Scale(change, Vector2.One - _pivot), force: true);
        }
    }

    /// <summary>The upper right corner, from the upper right anchor.</summary>
    [Derived]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + Vector2.Scale(_sizeDelta, Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            _sizeDelta += change;
            Set(ref _anchoredPosition, _anchoredPosition + Vector2.Scale(change, _pivot), force: true);
        }
    }

    /// <summary>The rectangle in its own space: the pivot is at the origin.</summary>
    public Rect Rect
    {
        get
        {
            var size = Vector2.Scale(ParentRect.Size, _anchorMax - _anchorMin) + _sizeDelta;
            return new Rect(-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y);
        }
    }

    /// <summary>Gives the rectangle a size, wherever its anchors are.</summary>
    public void Resize(Vector2 size) => SizeDelta += size - Rect.Size;

    private Rect ParentRect => Parent is RectTransform parent ? parent.Rect : default;

    private protected override void WhenLocalPositionSet() =>
        _anchoredPosition = (Vector2)LocalPosition - AnchorPoint();

    private protected override void WhenParentChanged()
    {
        _anchoredPosition = (Vector2)LocalPosition - AnchorPoint();
        LayOut();
    }

    private void Set(ref Vector2 field, Vector2 value, bool force = false)
    {
        ThrowIfDestroyed();
        if (field == value && !force) return;

        field = value;
        LayOut();
    }

    /// <summary>Where in the parent's space an anchored position of zero lies.</summary>
    private Vector2 AnchorPoint()
    {
        var parent = ParentRect;
        var anchor = _anchorMin + Vector2.Scale(_anchorMax - _anchorMin, _pivot);
        return parent.Min + Vector2.Scale(parent.Size, anchor);
    }

    private void LayOut()
    {
        var place = AnchorPoint() + _anchoredPosition;
        SetLocalPositionSilently(new Vector3(place.x, place.y, LocalPosition.z));
        OnRectChanged?.Invoke();
        foreach (var child in ChildList)
        {
            if (child is RectTransform below) below.LayOut();
        }
    }
}
