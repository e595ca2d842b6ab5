namespace Content.Common;

/// <summary>The one sinks behind the hills as the other rises. Both are so far away that they go along with the view.</summary>
[SavedLast]
public class SunAndMoon : DaylightFollower
{
    public Transform? Sun;

    public Transform? Moon;

    /// <summary>From the top of the sky to behind the hills; the moon comes up from the other side.</summary>
    public Vector2 Way = new(1.5f, -4.6f);

    /// <summary>Where tall houses leave the sky open, more than a view apart. With any, they keep to the nearest instead.</summary>
    public float[] Clearings = [];

    protected override void WhenLateFrame()
    {
        base.WhenLateFrame();
        if (Camera.Main.OrNull() is { } view) Transform.Position = Transform.Position with { x = PlaceFor(view.Transform.Position.x) };
    }

    protected override void Show(float darkness)
    {
        Sink(Sun, Way, darkness);
        Sink(Moon, Way with { x = -Way.x }, 1 - darkness);
    }

    private float PlaceFor(float view)
    {
        var place = Clearings.Length > 0 ? Clearings[0] : view;
        foreach (var clearing in Clearings)
        {
            if (MathF.Abs(clearing - view) < MathF.Abs(place - view)) place = clearing;
        }

        return place;
    }

    private static void Sink(Transform? body, Vector2 way, float share)
    {
        body?.LocalPosition = new Vector3(way.x * share, way.y * share * share);
        body?.GameObject.SetActive(share < 1);
    }
}
