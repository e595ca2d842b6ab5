namespace Platform;

/// <summary>One finger on a control, from its coming down to its lifting.</summary>
internal sealed class UiPointer(int id)
{
    /// <summary>A child's finger slips: lifted this far beside a button, in canvas units, it still has tapped it.</summary>
    private const float TapSlip = 20;

    /// <summary>It drags once it has moved by this part of the screen's height: farther than a tap slips.</summary>
    private const float DragSlip = 1 / 30f;

    private GameObject? _pressed;
    private GameObject? _clicked;
    private GameObject? _dragged;
    private Graphic? _touched;
    private Vector2 _start;
    private bool _isDragging;
    private bool _hasDragged;

    private delegate void Hook<T>(T target, in PointerEvent pointer);

    public int Id => id;

    /// <summary>The control it lay on when the frame began, maybe gone by now; a true null for none.</summary>
    public Graphic? Under { get; set; }

    /// <summary>Nothing hears of it, neither here nor in the room behind.</summary>
    public bool IsIgnored { get; set; }

    /// <summary>It has not dragged anything.</summary>
    public bool IsTap => !IsIgnored && !_hasDragged;

    /// <summary>What a tap on a graphic is for; itself, where nobody hears of taps.</summary>
    public static GameObject? MeaningOf(Graphic? graphic) => graphic is null ? null : FindTarget<IPointerClick>(graphic) ?? graphic.GameObject;

    public void Follow(in Touch touch)
    {
        if (IsIgnored) return;

        LeaveHidden(touch.Position);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                if (Under.OrNull() is { } graphic) Begin(graphic, touch.Position);
                break;
            case TouchPhase.Moved:
                Drag(touch.Position);
                break;
            case TouchPhase.Ended:
                End(touch.Position);
                break;
            case TouchPhase.Cancelled:
                Release(touch.Position, isCancelled: true);
                EndDrag(touch.Position, isCancelled: true);
                break;
        }
    }

    /// <summary>The object, on the way up from a graphic, that has a part for this kind of event.</summary>
    private static GameObject? FindTarget<T>(Graphic graphic) where T : class
    {
        for (var at = graphic.Transform; at is not null; at = at.Parent)
        {
            foreach (var component in at.GameObject.ComponentList)
            {
                if (component is T && component.IsActiveAndEnabled) return at.GameObject;
            }
        }

        return null;
    }

    private void Begin(Graphic graphic, Vector2 position)
    {
        (_touched, _start) = (graphic, position);
        _pressed = FindTarget<IPointerPress>(graphic);
        _clicked = FindTarget<IPointerClick>(graphic);
        _dragged = FindTarget<IPointerDrag>(graphic);
        graphic.GetAbove<ScrollView>()?.Hold(id);
        Tell<IPointerPress>(_pressed, position, static (IPointerPress target, in PointerEvent pointer) => target.WhenPointerDown(pointer));
    }

    /// <summary>What was hidden, covered or destroyed under the finger lets go of it.</summary>
    private void LeaveHidden(Vector2 position)
    {
        if (!IsShown(_pressed) || IsCovered(_pressed!)) Release(position, isCancelled: true);
        if (!IsShown(_clicked) || IsCovered(_clicked!)) _clicked = null;
        if (IsShown(_dragged)) return;

        EndDrag(position, isCancelled: true);
        _dragged = null;
    }

    private static bool IsShown(GameObject? target) =>
        target.OrNull() is { IsActiveInHierarchy: true } shown && !Surroundings.Of(shown.Transform).IsHidden;

    /// <summary>
    /// It folds away, or something else has come to lie where the finger came down. A finger that has slipped off it, or onto its neighbour,
    /// still holds it.
    /// </summary>
    private bool IsCovered(GameObject control)
    {
        if (IsPartOf(control, Under) || _touched.OrNull() is not { IsActiveAndEnabled: true } touched) return false;

        return !touched.IsTouchable || (touched.IsUnder(_start) && !IsPartOf(control, Stage.Current.Ui.Find(_start)));
    }

    private static bool IsPartOf(GameObject control, Graphic? graphic) => graphic.OrNull()?.Transform.IsChildOf(control.Transform) == true;

    private void Drag(Vector2 position)
    {
        if (_dragged is null) return;

        if (!_isDragging)
        {
            if (PullOn(_dragged, position - _start) < Stage.Current.Screen.Height * DragSlip) return;

            _isDragging = _hasDragged = true;
            // A finger that pulls a list along has not tapped the button where it began.
            if (_pressed != _dragged) Release(position, isCancelled: true);
            if (_clicked != _dragged) _clicked = null;
            Tell<IPointerDrag>(_dragged, _start, static (IPointerDrag target, in PointerEvent pointer) => target.WhenDragBegan(pointer));
        }

        Tell<IPointerDrag>(_dragged, position, static (IPointerDrag target, in PointerEvent pointer) => target.WhenDragged(pointer));
    }

    private static float PullOn(GameObject target, Vector2 way)
    {
        var length = 0f;
        foreach (var component in target.ComponentList)
        {
            if (component is IPointerDrag part) length = MathF.Max(length, part.PullOf(way).Length);
        }

        return length;
    }

    private void End(Vector2 position)
    {
        Release(position, isCancelled: false);
        if (_clicked is not null && IsOn(_clicked, position))
        {
            Tell<IPointerClick>(_clicked, position, static (IPointerClick target, in PointerEvent pointer) => target.WhenPointerClicked(pointer));
        }

        EndDrag(position, isCancelled: false);
    }

    /// <summary>A finger may come down on the words of a button, and be lifted beside them.</summary>
    private static bool IsOn(GameObject control, Vector2 position) =>
        control.GetAllBelow<Graphic>().Exists(graphic => graphic.TakesHits && graphic.IsUnder(position, TapSlip) && FindTarget<IPointerClick>(graphic) == control);

    private void Release(Vector2 position, bool isCancelled)
    {
        var pressed = _pressed;
        _pressed = null;
        Tell<IPointerPress>(pressed, position, static (IPointerPress target, in PointerEvent pointer) => target.WhenPointerUp(pointer), isCancelled);
    }

    private void EndDrag(Vector2 position, bool isCancelled)
    {
        if (!_isDragging) return;

        _isDragging = false;
        Tell<IPointerDrag>(_dragged, position, static (IPointerDrag target, in PointerEvent pointer) => target.WhenDragEnded(pointer), isCancelled);
    }

    private void Tell<T>(GameObject? target, Vector2 position, Hook<T> hook, bool isCancelled = false) where T : class
    {
        if (target.IsGone()) return;

        foreach (var component in target.ComponentList)
        {
            // One part may remove others, or the whole control.
            if (component is not T part || component.IsDestroyed) continue;

            try
            {
                hook(part, new PointerEvent(id, position, isCancelled));
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
    }
}
