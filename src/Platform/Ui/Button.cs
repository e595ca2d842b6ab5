using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>
/// Does something when it is tapped. It gives way under the finger at once, with everything on it, and springs back.
/// Everything shown on its object and below belongs to it. While a finger presses it, others do not.
/// </summary>
[Needs(typeof(RectTransform))]
public sealed class Button : Behaviour, IPointerPress, IPointerClick
{
    private const float Depth = 0.1f;
    private const float SecondsToGiveWay = 0.06f;
    private const float SecondsToSpringBack = 0.45f;

    private bool _isPressed;

    /// <summary>The last one that has pressed it.</summary>
    private int? _finger;

    private double _since = double.NegativeInfinity;

    /// <summary>Calls its listeners in the order of their coming.</summary>
    public event Action? OnClicked;

    /// <summary>Otherwise it is pale and answers no finger.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>What being pressed does to the looks of everything on it; null while it rests.</summary>
    internal Matrix4x4? Squash
    {
        get
        {
            var depth = DepthAt((float)(Stage.Current.Clock.Seconds - _since));
            if (depth == 0 || Transform is not RectTransform own || !Matrix4x4.Invert(own.World, out var toOwn)) return null;

            // Flatter and a little wider, around its middle.
            var middle = own.Rect.Center;
            var squeeze = Matrix4x4.CreateScale(1 + depth * 0.3f, 1 - depth, 1, new System.Numerics.Vector3(middle.x, middle.y, 0));
            return toOwn * squeeze * own.World;
        }
    }

    /// <summary>Does what a tap does.</summary>
    public void Click()
    {
        if (IsInteractable && IsActiveAndEnabled) OnClicked?.Invoke();
    }

    public void RemoveAllListeners() => OnClicked = null;

    void IPointerPress.WhenPointerDown(in PointerEvent pointer)
    {
        if (_isPressed) return;

        _finger = pointer.Id;
        if (IsInteractable) Move(isPressed: true);
    }

    void IPointerPress.WhenPointerUp(in PointerEvent pointer)
    {
        if (_isPressed && pointer.Id == _finger) Move(isPressed: false);
    }

    void IPointerClick.WhenPointerClicked(in PointerEvent pointer)
    {
        if (pointer.Id == _finger) Click();
    }

    private void Move(bool isPressed)
    {
        _isPressed = isPressed;
        _since = Stage.Current.Clock.Seconds;
    }

    private float DepthAt(float seconds)
    {
        // The first picture after the touch already shows it.
        if (_isPressed) return Depth * MathF.Min(0.5f + seconds / SecondsToGiveWay, 1);
        if (seconds >= SecondsToSpringBack) return 0;

        return Depth * MathF.Cos(seconds * 25) * (1 - seconds / SecondsToSpringBack);
    }
}
