using System.Collections;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Content.Common;

/// <summary>For a room of two storeys: the view goes down with whoever is let go and falls out of it.</summary>
[NotSaved]
public class FollowsFall : Behaviour
{
    private const float Seconds = 0.6f;

    private InputManager? _input;

    protected override void WhenStarted()
    {
        _input = ManagerRunner.FindManager<InputManager>();
        _input?.pointerUp += Follow;
    }

    protected override void WhenDestroyed() => _input?.pointerUp -= Follow;

    private void Follow(Vector2 position, int pointerID, int pointerIndex) => StartRoutine(Follow());

    private IEnumerator Follow()
    {
        // Whoever was let go on a ladder does not fall.
        yield return null;
        if (_input!.InputsCount > 0 || ManagerRunner.FindManager<RoomManager>() is not { IsChangingRoom: false, CurrentRoom.SaveScene: { } scene } rooms) yield break;

        var view = ComponentExtensions.CalculateMainCameraBounds();
        if (!scene.GetAll<Draggable>().Exists(thing => thing.IsFalling && FallsOut(thing, view.y))) yield break;

        rooms.TweenCamera(view.Center.x, 0, duration: Seconds).Ease(Ease.InOutQuad);
    }

    /// <summary>What still tumbles about below, while the player looks upstairs again, has fallen out long ago.</summary>
    private static bool FallsOut(Draggable thing, float edge) =>
        thing.GetHighestPoint > edge && thing.GetAbove<PlacementCollider>()?.Ground is { } ground && ground.WorldBounds.Max.y < edge;
}
