using Framework.Utility;

namespace Content.Common;

/// <summary>The name of a game: where a tall window shows much sky, it fills that in two lines.</summary>
[NotSaved]
public class TwoLines : Behaviour
{
    private const float ShareOfWidth = 0.92f;

    [RequiredField]
    public GameObject? Upper, Lower;

    /// <summary>The sky begins so far above the room's floor, and ends so far below the upper edge of the view.</summary>
    public float Begins = 6.6f, Ends = 1.6f;

    private Rect _view, _upper, _lower;

    protected override void WhenStarted() => (_upper, _lower) = (Measure(Upper!), Measure(Lower!));

    protected override void WhenFrame()
    {
        if (Camera.Main?.WorldRect is not { } view || view == _view) return;

        _view = view;
        var (sky, width, height) = (view.Max.y - Ends - Begins, MathF.Max(_upper.width, _lower.width), MathF.Max(_upper.height, _lower.height));
        var size = MathF.Max(MathF.Min(sky / 2 / height, view.width * ShareOfWidth / width), 1);
        var middle = new Vector2(view.x + (view.width / 2), Begins + (sky / 2));
        Place(Upper!.Transform, size, middle + new Vector2(0, size * height / 2), _upper);
        Place(Lower!.Transform, size, middle - new Vector2(0, size * height / 2), _lower);
    }

    /// <summary>How large it is, and where its middle is from its own place.</summary>
    private static Rect Measure(GameObject line)
    {
        var (area, place) = (line.CalculateBoundsFromRenderers(), line.Transform.Position);
        return new Rect(area.x - place.x, area.y - place.y, area.width, area.height);
    }

    private static void Place(Transform line, float size, Vector2 middle, Rect area)
    {
        line.LocalScale = new Vector3(size, size, 1);
        if (size > 1) line.Position = new Vector3(middle.x - (size * area.x), middle.y - (size * area.y), line.Position.z);
        else line.LocalPosition = Vector3.Zero;
    }
}
