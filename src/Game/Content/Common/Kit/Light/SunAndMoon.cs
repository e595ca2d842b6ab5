namespace Content.Common;

/// <summary>The one sinks behind the hills as the other rises. Both are so far away that they go along with the view.</summary>
[SavedLast]
public class SunAndMoon : DaylightFollower
{
    public Transform? Sun;

    public Transform? Moon;

    /// <summary>From the top of the sky to behind the hills; the moon comes up from the other side.</summary>
    public Vector2 Way = new(1.5f, -4.6f);

    protected override void WhenLateFrame()
    {
        base.WhenLateFrame();
        if (Camera.Main.OrNull() is { } view) Transform.Position = Transform.Position with { x = view.Transform.Position.x };
    }

    protected override void Show(float darkness)
    {
        Sink(Sun, Way, darkness);
        Sink(Moon, Way with { x = -Way.x }, 1 - darkness);
    }

    private static void Sink(Transform? body, Vector2 way, float share)
    {
        body?.LocalPosition = new Vector3(way.x * share, way.y * share * share);
        body?.GameObject.SetActive(share < 1);
    }
}
