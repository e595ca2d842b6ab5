using Framework.Core.Managers;

namespace Content.Common;

/// <summary>A place that is worth a look: listeners of designers take the view there.</summary>
[SavedLast]
public class Lookout : Component
{
    public float Seconds = 1.1f;

    public void Show()
    {
        Vector2 place = Transform.Position;
        ManagerRunner.FindManager<RoomManager>()?.TweenCamera(place.x, place.y, duration: Seconds).Ease(Ease.InOutQuad);
    }
}
