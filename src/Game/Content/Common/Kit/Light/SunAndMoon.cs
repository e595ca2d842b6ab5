namespace Content.Common;

/// <summary>The one sinks behind the hills as the other rises. Both are so far away that they go along with the view.</summary>
[SavedLast]
public class SunAndMoon : DaylightFollower
{
    private const float Radius = 0.85f;

    public Transform? Sun;

    public Transform? Moon;

    /// <summary>From the top of the sky to behind the hills; the moon comes up from the other side.</summary>
    public Vector2 Way = new(1.5f, -4.6f);

    /// <summary>Where tall houses leave the sky open, more than a view apart. With any, they keep to the nearest instead.</summary>
    public float[] Clearings = [];

    /// <summary>How far to the right of the view's middle they are seen at the top of the sky. A narrow window has them nearer.</summary>
    private float Reach => Sun.OrNull()?.Parent is { } top ? top.LocalPosition.x + Radius * top.LocalScale.x : 0;

    protected override void WhenLateFrame()
    {
        base.WhenLateFrame();
        if (Camera.Main.OrNull() is { } view) Transform.Position = Transform.Position with { x = PlaceFor(view) };
    }

    protected override void Show(float darkness)
    {
        Sink(Sun, Way, darkness);
        Sink(Moon, Way with { x = -Way.x }, 1 - darkness);
    }

    private float PlaceFor(Camera view)
    {
        var middle = view.Transform.Position.x;
        if (Clearings.Length == 0) return middle - MathF.Max(0, Reach - view.WorldRect.width / 2);

        var place = Clearings[0];
        foreach (var clearing in Clearings)
        {
            if (MathF.Abs(clearing - middle) < MathF.Abs(place - middle)) place = clearing;
        }

        return place;
    }

    private static void Sink(Transform? body, Vector2 way, float share)
    {
        body?.LocalPosition = new Vector3(way.x * share, way.y * share * share);
        body?.GameObject.SetActive(share < 1);
    }
}
