using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>In the hand: following the finger, and taking the view along at its edges.</summary>
public sealed partial class Draggable
{
    private const int OrderInHand = 32000;

    /// <summary>Below this the finger only trembles; small steps add up until they pass it.</summary>
    private const float LeastMovement = 0.02f;

    private const float CameraSmoothing = 0.4f;
    private const float DeltaSmoothing = 0.4f;
    private const float StraightenDuration = 0.1f;

    /// <summary>Inches on the screen for one unit of the offsets in the hand.</summary>
    private const float OffsetInches = 2;

    /// <summary>So near to the edge of the view, in world units, a finger takes it along, by whichever end it holds the item.</summary>
    private const float EdgeWidth = 0.3f;

    /// <summary>What is picked up at the edge leaves the view alone until the finger has come so much nearer to it.</summary>
    private const float EdgeSlip = 0.1f;

    /// <summary>A finger has it that has gone a little way already.</summary>
    private bool _isLeftBehind;

    /// <summary>How far the finger has been from the sides of the view, and from its top and bottom, since it took hold.</summary>
    private Vector2 _awayFromEdge;

    public override void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (!Enabled || !isInHand || pointerID != _finger) return;

        // A save has hung it up as if it had been let go; the finger still has it.
        if (wasDragged && Body is { Simulated: true }) TakeIntoHand();

        _handedOverAt ??= worldPosition;
        HandlePositionLockHold(worldPosition, pointerIndex);
        var delta = worldPosition - lastPointerPosition;
        FollowSpeed(delta);
        if (delta.Length > LeastMovement)
        {
            SendZoneEvents(worldPosition, pointerID, pointerIndex, isDrag: true, delta, this);
            PointerDrag(worldPosition, pointerID, pointerIndex, delta);
            lastPointerPosition = worldPosition;
        }
        else
        {
            SendZoneEvents(worldPosition, pointerID, pointerIndex, isDrag: false, Vector2.Zero, this);
        }

        if (wasDragged && sortingGroup != null && shouldUpdateSortingOrderInHand.AllTrue())
        {
            sortingGroup.SortingOrder = pointerIndex + BonusOrderWhenHeld() + OrderInHand;
        }

        OnPointerHold(worldPosition, pointerIndex);

        // A view that slid away under a resting finger would turn a slow tap into a drag.
        if (wasDragged) CheckCameraMovement();
    }

    public void PointerDrag(Vector2 worldPosition, int pointerID, int pointerIndex, Vector2 delta)
    {
        if (!Enabled) return;

        if (!wasDragged && !Maths.NearlyEqual(delta.Length, 0))
        {
            // Held where it was touched, however quickly the finger has set off.
            var seen = this.GetSeenPlace();
            PointerMoved(lastPointerPosition, pointerID, pointerIndex);
            this.SetNullParent();
            if (sortingGroup != null && shouldUpdateSortingOrderInHand.AllTrue()) sortingGroup.SetDraggableSortingLayer();
            OnPointerMoved(worldPosition, pointerIndex, delta);
            CompleteReceivingTransforms();
            (Transform.LocalRotation, Transform.LocalScale) = (Quaternion.Identity, Vector3.One);
            GlideFrom(seen);
            wasDragged = true;
        }

        OnPointerDrag(worldPosition, pointerIndex, delta);
    }

    /// <summary>The item leaves the ground.</summary>
    public void PointerMoved(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        HandlePositionLockDown(worldPosition, pointerIndex);
        EndFall();
        _ground = null;
        StopBody(simulated: false);
    }

    /// <summary>Takes hold of the item where the finger is now.</summary>
    public void HandlePositionLockDown(Vector2 worldPosition, int pointerIndex)
    {
        pointerDownOffset = (Vector2)Transform.Position - worldPosition;
        pointerHoldOffset = _awayFromEdge = Vector2.Zero;
        _isLeftBehind = true;
        if (yOffsetInHand != 0)
        {
            var bounds = this.GetPhysicsBounds(static collider => collider.GameObject.Layer != GameLayers.ObjectWithSelf);
            pointerHoldOffset.y = Math.Clamp(MathF.Abs(Transform.Position.y - pointerDownOffset.y - bounds.Min.y), 0, 100);
        }

        var screen = Stage.Current.Screen;
        var factor = OffsetInches / (screen.Height / screen.Dpi);
        pointerHoldOffset += new Vector2(xOffsetInHand, yOffsetInHand) * factor;
    }

    /// <summary>Takes the view along when the item, or the finger that has it, is carried to its edge. True when it moved.</summary>
    public bool CheckCameraMovement()
    {
        if (GetCurrentRoom is not { } room || Camera.Main is not { } camera) return false;

        var view = ComponentExtensions.CalculateMainCameraBounds();
        var place = camera.Transform.Position;
        var item = Transform.Position;
        var finger = isInHand ? FindEdge(view) : Vector2.Zero;

        // In a narrow view, what is wide would else have no place to be held in.
        var half = MathF.Min(cameraMovementTriggerOffset, view.width / 4);
        var sideways = finger.x != 0 ? finger.x
            : item.x + half >= view.Max.x ? 1
            : item.x - half <= view.Min.x ? -1
            : 0;
        if (sideways != 0) place.x = Within(place.x + sideways * CameraStep, room.LeftLimit + view.width / 2, room.RightLimit - view.width / 2);
        if (place != camera.Transform.Position)
        {
            camera.Transform.Position = place;
            return true;
        }

        // At the wall it can still go up and down.
        if (!roomManager!.SlidesVertically) return false;

        var upwards = finger.y != 0 ? finger.y : GetHighestPoint >= view.Max.y ? 1 : GetLowestPoint <= view.Min.y ? -1 : 0;
        if (upwards == 0) return false;

        place.y = Within(place.y + upwards * CameraStep, room.LowerLimit + camera.OrthographicSize, room.UpperLimit - camera.OrthographicSize);
        camera.Transform.Position = place;
        return true;
    }

    /// <summary>The edges to which the finger has been carried: 1 for right and top, -1 for left and bottom, 0 for none.</summary>
    private Vector2 FindEdge(Rect view)
    {
        var place = lastPointerPosition - view.Center;
        var gap = new Vector2((view.width / 2) - MathF.Abs(place.x), (view.height / 2) - MathF.Abs(place.y));
        _awayFromEdge = Vector2.Max(_awayFromEdge, gap);
        return new Vector2(SideOf(place.x, gap.x, _awayFromEdge.x), SideOf(place.y, gap.y, _awayFromEdge.y));

        static int SideOf(float place, float gap, float away) => gap < MathF.Min(EdgeWidth, away - EdgeSlip) ? MathF.Sign(place) : 0;
    }

    /// <summary>Somebody has taken the item, so it neither falls nor flies on.</summary>
    internal void ComeToRest()
    {
        EndFall();
        _ground = null;
        if (Body is { } body) StopBody(simulated: body.Simulated);
    }

    private static float CameraStep => cameraSpeed * CameraSmoothing * Time.ReferenceFrames;

    /// <summary>In a room smaller than the view, the middle.</summary>
    private static float Within(float value, float min, float max) => min < max ? Math.Clamp(value, min, max) : (min + max) / 2;

    /// <summary>How fast the finger has been lately, for each frame at the reference rate.</summary>
    private void FollowSpeed(Vector2 delta)
    {
        var frames = Time.ReferenceFrames;
        if (frames > 0) smoothedDelta = Vector2.Lerp(smoothedDelta, delta / frames, 1 - MathF.Pow(1 - DeltaSmoothing, frames));
    }

    private void TakeIntoHand()
    {
        EndFall();
        StopBody(simulated: false);
        this.SetNullParent();
    }

    private void HandlePositionLockHold(Vector2 worldPosition, int pointerIndex)
    {
        if (!wasDragged || !shouldFollowPointer.AllTrue(worldPosition, pointerIndex))
        {
            // Nor does the view go after a finger that pulls at a locked crate.
            (offsetAnimationProgress, _awayFromEdge) = (0, Vector2.Zero);
            return;
        }

        var target = worldPosition + pointerDownOffset;
        if (xOffsetInHand != 0 || yOffsetInHand != 0)
        {
            target += pointerHoldOffset * offsetAnimationProgress;
            offsetAnimationProgress = MathF.Min(offsetAnimationProgress + Time.Delta * 10, 1);
        }

        var before = Transform.Position;
        Transform.Position = target;
        if (!_isLeftBehind) return;

        // What leans towards a socket is seen there, wherever the finger is.
        _isLeftBehind = false;
        if (Get<DraggableSocketHandler>() is not { snapper.IsLocked: true }) GlideFrom(before);
    }

    private void HandlePositionLockUp()
    {
        offsetAnimationProgress = 0;
        pointerDownOffset = Vector2.Zero;
    }

    private void StopBody(bool simulated)
    {
        _roll.Kill();
        if (Body is not { } body) return;

        body.Type = BodyType.Kinematic;
        body.Velocity = Vector2.Zero;
        body.Simulated = simulated;
    }
}
