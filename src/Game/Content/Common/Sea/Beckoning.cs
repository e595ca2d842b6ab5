using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Calls from the edge of the view while its place is out of sight, so that a child slides there.</summary>
[SavedLast]
public class Beckoning : KeptInView
{
    /// <summary>So far off, a place cannot be seen.</summary>
    private const float OutOfSight = 1;

    private const float SecondsToLead = 1.1f;

    /// <summary>Points down by itself, and towards the place while that is out of sight.</summary>
    public GameObject? Guide;

    /// <summary>Takes the view there.</summary>
    public void Lead()
    {
        Vector2 place = Transform.Parent!.LocalToWorld(Home);
        ManagerRunner.FindManager<RoomManager>()?.TweenCamera(place.x, place.y, duration: SecondsToLead).Ease(Ease.InOutQuad);
    }

    protected override void WhenFrame()
    {
        FindRoom();
        if (Guide == null) return;

        var way = Home.x - Transform.LocalPosition.x;
        Guide!.SetActive(MathF.Abs(way) > OutOfSight);
        Guide.Transform.LocalRotation = Quaternion.AboutZ(way < 0 ? -90 : 90);
    }
}
