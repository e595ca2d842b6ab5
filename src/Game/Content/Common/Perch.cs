using Framework.Core;

namespace Content.Common;

/// <summary>
/// Helps people onto a seat. They are carried by the middle, so that their feet would come down before it; whoever is let
/// go with the finger on the zone beside this is set down on the surface.
/// </summary>
[SavedLast, Needs(typeof(Zone))]
public class Perch : Behaviour
{
    private const float Clearance = 0.05f;

    public PlacementCollider? Surface;

    protected override void WhenStarted() =>
        Get<Zone>()!.onDraggableDrop += (_, data) => HelpUp(data.draggable, data.worldPointerPosition);

    private void HelpUp(DraggableBase? rider, Vector2 finger)
    {
        if (rider.OrNull() is not { } person || Surface.OrNull()?.Ground is not { } ground || !Get<Zone>()!.GetCollider()!.Contains(finger)) return;

        var board = ground.WorldBounds;
        var step = board.Max.y + Clearance - person.GetLowestPoint;
        if (step <= 0) return;

        var place = person.Transform.Position;
        person.Transform.Position = new Vector3(Math.Clamp(place.x, board.Min.x, board.Max.x), place.y + step, place.z);
    }
}
