namespace Framework.Core.Managers;

/// <summary>How far each finger gets, and where that is for the thing it came down on: small hands tremble and slip, and the view may move meanwhile.</summary>
public partial class InputManager
{
    /// <summary>So much faster than the finger the view slides at first.</summary>
    private const float CatchingUp = 1.5f;

    /// <summary>Where the view was in the last frame.</summary>
    private Vector2 _view;

    /// <summary>
    /// A view that glides, or rises, moves nothing out from under a finger that rests on it. But whoever slides it takes along what another
    /// finger holds: that has moved in the room, and rests no longer.
    /// </summary>
    private void FollowView(Camera camera)
    {
        Vector2 view = camera.Transform.Position;
        var way = (view - _view).Length / camera.WorldRect.height;
        _view = view;
        if (way == 0 || !IsSlid()) return;

        for (var i = 0; i < inputData.Count; i++)
        {
            var capture = inputData.GetAt(i).Value;
            if (WayOf(capture) == FingerWay.Rested) inputData.SetAt(i, capture with { Farthest = MathF.Min(capture.Farthest + way, restRadius) });
        }
    }

    /// <summary>A finger has the view, and has moved.</summary>
    private bool IsSlid()
    {
        foreach (var (pointerID, capture) in inputData)
        {
            if (WayOf(capture) != FingerWay.Rested && !TakesHold(capture, pointerID, pointerIndex: 0)) return true;
        }

        return false;
    }

    private static bool TakesHold(in Capture capture, int pointerID, int pointerIndex) =>
        capture.Input.OrNull()?.ShouldIgnoreBackground(capture.Position, pointerID, pointerIndex) == true;

    private Vector2 PlaceOf(Touch touch, in Capture capture, int pointerIndex, Camera camera)
    {
        if (!TakesHold(capture, touch.Id, pointerIndex)) return camera.ScreenToWorld(SlideFrom(capture.Start, touch.Position));
        return WayOf(capture) == FingerWay.Rested && !capture.Input!.HeedsTremble ? capture.Position : camera.ScreenToWorld(touch.Position);
    }

    /// <summary>A finger that leaves its place of rest does not jerk the view: that sets off behind it, and soon catches up.</summary>
    private Vector2 SlideFrom(Vector2? start, Vector2 pixel)
    {
        if (start is not { } rest) return pixel;

        var way = pixel - rest;
        return rest + way.ClampLength(MathF.Max(0, way.Length - restRadius * Stage.Current.Screen.Height) * CatchingUp);
    }

    /// <summary>Notes how far a finger gets. What it came down on hears once that it slides.</summary>
    private Capture Follow(Touch touch)
    {
        if (!inputData.TryGetValue(touch.Id, out var capture) || capture.Start is not { } start) return capture;

        var before = WayOf(capture);
        capture = capture with { Farthest = MathF.Max(capture.Farthest, (touch.Position - start).Length / Stage.Current.Screen.Height) };
        inputData[touch.Id] = capture;
        if (before != FingerWay.Slid && WayOf(capture) == FingerWay.Slid) capture.Input.OrNull()?.PointerSlid(touch.Id);
        return capture;
    }

    private FingerWay? WayOf(in Capture capture) =>
        capture.Start is null ? null
        : CanSlide && capture.Farthest >= slipRadius ? FingerWay.Slid
        : capture.Farthest < restRadius ? FingerWay.Rested
        : restRadius > 0 && CanSlide ? FingerWay.Slipped
        : null;
}

/// <summary>How far a finger has been from where it came down.</summary>
internal enum FingerWay
{
    /// <summary>No farther than small hands tremble.</summary>
    Rested,

    /// <summary>As far as a child's tap slips.</summary>
    Slipped,
    Slid,
}
