using static Platform.InputEvent;

namespace Platform;

/// <summary>
/// What the player's fingers, mouse and keys are doing in this frame. It holds still while the frame runs.
/// <para>
/// A touch shows one phase a frame: when more has happened to it, the rest waits for the next frames. So a click shorter
/// than a frame still begins, and then ends.
/// </para>
/// </summary>
public sealed class InputState
{
    private readonly List<Touch> _touches = [];
    private readonly List<int> _settled = [];
    private readonly Dictionary<int, double> _moments = [];
    private List<InputEvent> _events = [];
    private List<InputEvent> _later = [];
    private int? _primary;

    internal InputState()
    {
    }

    /// <summary>All touches, the oldest first; resting ones too.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>The back key went down in this frame.</summary>
    public bool BackPressed { get; private set; }

    /// <summary>The space key went down in this frame.</summary>
    public bool SpacePressed { get; private set; }

    /// <summary>The developers' key went down in this frame.</summary>
    public bool OptionsPressed { get; private set; }

    /// <summary>By how many notches the mouse's wheel has turned since the last frame; up and to the right count more than 0.</summary>
    public Vector2 Wheel { get; private set; }

    public bool IsSpaceDown { get; private set; }

    /// <summary>The primary pointer is the mouse or, of several fingers, the one that came first.</summary>
    public bool IsPointerDown { get; private set; }

    public bool PointerWentDown { get; private set; }

    public bool PointerWentUp { get; private set; }

    /// <summary>Where the primary pointer is or was last; a mouse also without its button.</summary>
    public Vector2 PointerPosition
    {
        get;
        private set => (field, HasSeenPointer) = (value, true);
    }

    /// <summary>Until then the pointer's position means nothing.</summary>
    public bool HasSeenPointer { get; private set; }

    /// <summary>The touch of that id, or null when there is none in this frame.</summary>
    public Touch? Find(int id) => IndexOf(id) is >= 0 and var index ? _touches[index] : null;

    /// <summary>
    /// Of a touch that begins or ends in this frame: the last frame before the finger really came down or lifted, in seconds of the stage's
    /// clock. Slow games show it well after that, and later still when quick taps wait for each other.
    /// </summary>
    public double? MomentOf(int id) => _moments.TryGetValue(id, out var moment) ? moment : null;

    /// <summary>The only way in. What is posted counts from the next frame on.</summary>
    public void Post(in InputEvent input) => _events.Add(input with { Since = Stage.Current.Clock.Seconds });

    /// <summary>For a lost window: all touches end as cancelled, and no key stays down.</summary>
    public void CancelAll()
    {
        foreach (var touch in _touches)
        {
            if (!touch.IsOver) Post(Cancel(touch.Id));
        }

        // Touches that are still waiting for their first frame.
        for (int i = 0, count = _events.Count; i < count; i++)
        {
            if (_events[i].Kind == InputKind.Down) Post(Cancel(_events[i].Touch));
        }

        if (IsSpaceDown) Post(SpaceUp);
    }

    /// <summary>Turns what was reported since the last frame into this frame's state.</summary>
    internal void Settle()
    {
        BackPressed = SpacePressed = OptionsPressed = PointerWentDown = PointerWentUp = false;
        Wheel = Vector2.Zero;
        _touches.RemoveAll(static touch => touch.IsOver);
        for (var i = 0; i < _touches.Count; i++) _touches[i] = _touches[i] with { Phase = TouchPhase.Stationary };

        _settled.Clear();
        _moments.Clear();
        (_events, _later) = (_later, _events);
        foreach (var input in _later) Apply(input);
        _later.Clear();

        FollowPrimaryPointer();
    }

    private void Apply(in InputEvent input)
    {
        if (input.ConcernsTouch)
        {
            if (!_settled.Contains(input.Touch) && ApplyToTouch(input)) return;

            // What follows for this touch waits as well, so that the order stays.
            _settled.Add(input.Touch);
            _events.Add(input);
            return;
        }

        switch (input.Kind)
        {
            case InputKind.Back:
                BackPressed = true;
                break;
            case InputKind.Options:
                OptionsPressed = true;
                break;
            case InputKind.Wheel:
                Wheel += input.Position;
                break;
            case InputKind.SpaceDown:
                SpacePressed |= !IsSpaceDown;
                IsSpaceDown = true;
                break;
            case InputKind.SpaceUp:
                IsSpaceDown = false;
                break;
        }
    }

    /// <summary>False when the touch has already had its phase of this frame.</summary>
    private bool ApplyToTouch(in InputEvent input)
    {
        var index = IndexOf(input.Touch);
        if (index < 0)
        {
            ApplyToNewcomer(input);
            return true;
        }

        var touch = _touches[index];
        switch (input.Kind)
        {
            case InputKind.Move:
                // Reports of no movement are common, and a resting finger is to look resting.
                if (touch.Position != input.Position) _touches[index] = touch with { Position = input.Position, Phase = TouchPhase.Moved };
                return true;
            case InputKind.Up:
                if (touch.Phase != TouchPhase.Stationary) return false;

                End(index, touch with { Position = input.Position, Phase = TouchPhase.Ended }, input.Since);
                return true;
            case InputKind.Cancel:
                End(index, touch with { Phase = TouchPhase.Cancelled }, input.Since);
                return true;
            default:
                // Down twice: the device lost the release in between.
                End(index, touch with { Phase = TouchPhase.Cancelled }, input.Since);
                return false;
        }
    }

    private void ApplyToNewcomer(in InputEvent input)
    {
        switch (input.Kind)
        {
            case InputKind.Down:
                _touches.Add(new Touch(input.Touch, input.Position, TouchPhase.Began));
                _settled.Add(input.Touch);
                _moments[input.Touch] = input.Since;
                break;
            case InputKind.Move when input.Touch == Touch.Mouse && _primary is null:
                PointerPosition = input.Position;
                break;
        }
    }

    private void End(int index, in Touch touch, double moment)
    {
        _touches[index] = touch;
        _settled.Add(touch.Id);
        _moments[touch.Id] = moment;
    }

    private void FollowPrimaryPointer()
    {
        if (_primary is null && _touches.Count > 0 && _touches[0].Phase == TouchPhase.Began)
        {
            _primary = _touches[0].Id;
            PointerWentDown = IsPointerDown = true;
        }

        if (_primary is not { } id) return;

        var touch = _touches[IndexOf(id)];
        PointerPosition = touch.Position;
        if (!touch.IsOver) return;

        _primary = null;
        IsPointerDown = false;
        PointerWentUp = true;
    }

    private int IndexOf(int id)
    {
        for (var i = 0; i < _touches.Count; i++)
        {
            if (_touches[i].Id == id) return i;
        }

        return -1;
    }
}
